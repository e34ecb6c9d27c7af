namespace Fenwaith.Content;

/// <summary>The parts of the battle screen. Information sits at the edges; the middle belongs to the aim.</summary>
public static class BattleFrames
{
    private const float Left = -800 + 25, Top = 450 - 25;

    /// <summary>Dims the sky behind the upper row.</summary>
    public static Node UpperShade() => new("UpperShade", at: new(0, 405, 0), size: new(1600, 90))
    {
        new Plate { Radius = 0, Color = ((Color)0x0C142A).Fade(0.42f), Bottom = ((Color)0x0C142A).Fade(0) },
    };

    /// <summary>Time in the middle, and for each side its vehicles: one plate each, empty when it is out.</summary>
    public static Node Score(string time, int friends, int enemies, int each = 6)
    {
        var score = new Node("Score", at: new(0, 400, 0), size: new(145, 52)) { Frames.Panel(12), Frames.Number(time, Theme.Title) };
        foreach (var (side, alive, color) in new[] { (-1, friends, Theme.Friend), (1, enemies, Theme.Enemy) })
        {
            score.Add(new Node("Alive", at: new(side * 105, 0, 0), size: new(50, 40)) { Shaded(Frames.Text(alive.ToString(CultureInfo.InvariantCulture), Theme.Head, color, weight: FontWeight.Bold)) });
            for (var i = 0; i < each; i++)
                score.Add(new Node("Plate", at: new(side * (148 + i * 24), 0, 0), size: new(24, 24)) { new Sign { Sketch = i < alive ? _plate : _emptyPlate, Color = color.Fade(i < alive ? 1 : 0.55f) } });
        }
        return score;
    }

    private static readonly Sketch _plate = new(new SketchPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0));
    private static readonly Sketch _emptyPlate = new(new SketchPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0, Light: -0.75f));

    private static readonly Sketch _marker = new(
        new SketchPart([new(2, 3), new(22, 3), new(12, 22)], Width: 0, Light: -0.85f), new SketchPart([new(5, 5), new(19, 5), new(12, 18.5f)], Width: 0));

    /// <summary>The triangle over a vehicle.</summary>
    public static Node Marker(Vector3 pixel, Color color) => new("Marker", size: new(22, 22)) { new Sign { Sketch = _marker, Color = color }, new StaysAt { Pixel = pixel } };

    /// <summary>Name and health of the vehicle that the camera looks at.</summary>
    public static Node Tag(Vector3 pixel, string name, float health, Color color) => new("Tag", size: new(135, 46))
    {
        new StaysAt { Pixel = pixel + new Vector3(0, 50, 0) }, new Plate { Radius = 10, Color = ((Color)0x0C1220).Fade(0.6f) },
        new Node("Name", at: new(0, 8, 0), size: new(130, 24)) { Frames.Text(name, Theme.Small, weight: FontWeight.SemiBold) },
        Frames.Bar(new(115, 7), health, color, new(0, -12, 0), health + 0.14f, Theme.Text),
    };

    /// <summary>The aim with the distance and the reload, the same value as on the fire button.</summary>
    public static Node Aim(Vector3 pixel, int metres, float reload)
    {
        var aim = new Node("Aim", size: new(76, 76)) { new StaysAt { Pixel = pixel } };
        for (var i = 0; i < 4; i++)
        {
            aim.Add(new Arc { Width = 5, From = i * 0.25f + 0.055f, To = i * 0.25f + 0.195f, Color = ((Color)0x080C14).Fade(0.45f) });
            aim.Add(new Arc { Width = 2.5f, From = i * 0.25f + 0.06f, To = i * 0.25f + 0.19f, Color = Theme.Text });
        }
        aim.Add(new Node("Dot", size: new(6, 6)) { new Plate { Radius = 3, Color = Theme.Text } });
        aim.Add(new Node("Reload", size: new(98, 98)) { new Arc { Width = 4, From = 0.06f, To = 0.06f + 0.38f * reload, Color = Theme.Action } });
        aim.Add(new Node("Distance", at: new(92, -32, 0), size: new(70, 24)) { Shaded(Frames.Number($"{metres} m", Theme.Small)) });
        return aim;
    }

    /// <summary>The map with its frame; dots are added by place, 0 to 1.</summary>
    public static Node Minimap(Picture picture, params (Vector2 At, Color Color)[] dots)
    {
        const float side = 185;
        var map = new Node("Minimap", at: new(Left + side / 2, Top - side / 2, 0), size: new(side, side))
        {
            new Node("Frame", size: new(side + 10, side + 10)) { Frames.Panel() }, new Node("Land", size: new(side, side)) { new Image { Picture = picture } },
        };
        foreach (var (at, color) in dots)
            map.Add(new Node("Dot", at: new((at - new Vector2(0.5f)) * side, 0), size: new(11, 11)) { new Plate { Radius = 6, Color = color, Line = ((Color)0x080C14).Fade(0.75f), LineWidth = 2 } });
        return map;
    }

    /// <summary>Lines that just came in, on a veil that ends softly.</summary>
    public static Node Chat(params (string Name, string Text)[] lines)
    {
        var chat = new Node("Chat", at: new(-800 + 240, -225, 0), size: new(480, 96)) { new Image { Picture = _veil } };
        for (var i = 0; i < lines.Length; i++)
            chat.Add(new Node("Line", at: new(25, 28 - i * 27.5f, 0), size: new(480, 26)) { Shaded(Frames.Text($"<b><color=#80A2FF>{lines[i].Name}</color></b>  {lines[i].Text}", Theme.Small, side: -1)) });
        return chat;
    }

    /// <summary>Dark on the left, clear on the right.</summary>
    private static readonly Picture _veil = new("veil", 64, 1, [.. Enumerable.Range(0, 64).SelectMany(static x => new byte[] { 12, 20, 42, (byte)(150 * (63 - x) / 63) })]);

    /// <summary>The player's own vehicle.</summary>
    public static Node Status(string name, int tier, int speed, int health, int fullHealth, float lost) => new("Status", at: new(Left + 201, -364, 0), size: new(402, 122))
    {
        Frames.Panel(15), Frames.Tier(tier, new(-162, 31, 0)),
        new Node("Name", at: new(22, 31, 0), size: new(310, 30)) { Spaced(Frames.Text(name, Theme.Lead, side: -1, weight: FontWeight.SemiBold)) },
        new Node("Speed", at: new(42, 31, 0), size: new(200, 30)) { Frames.Number(speed.ToString(CultureInfo.InvariantCulture), Theme.Lead, side: 1) },
        new Node("Unit", at: new(163, 29, 0), size: new(40, 30)) { Frames.Text("km/h", Theme.Tiny, Theme.Soft, side: -1) },
        Frames.Bar(new(362, 17), (float)health / fullHealth, Theme.Good, new(0, -5, 0), (float)health / fullHealth + lost, Theme.Bad),
        new Node("Health", at: new(0, -38, 0), size: new(362, 26)) { Frames.Text($"<b>{Theme.Thousands(health)}</b> <color=#B4C0D0>/ {Theme.Thousands(fullHealth)}</color>", Theme.Small, side: -1) },
    };

    private static Label Shaded(Label label)
    {
        label.HasShade = true;
        return label;
    }

    private static Label Spaced(Label label)
    {
        label.Spacing = 0.8f;
        return label;
    }
}

/// <summary>Keeps a widget at a pixel of the screen, on whole units so that it does not shiver.</summary>
public sealed class StaysAt : Component
{
    public Vector3 Pixel { get; set; }

    public override void Created() => Place();
    public override void LateFrame() => Place();
    private void Place() => Node.Position = new(MathF.Round(Pixel.X), MathF.Round(Pixel.Y), 0);
}
