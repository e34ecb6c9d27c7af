namespace Fenwaith.Content;

/// <summary>Panels, bars and small plates that all screens are made of.</summary>
public static class Frames
{
    /// <summary>The body of a panel: put it first on the panel's node.</summary>
    public static Plate Panel(float radius = Theme.Radius) => new()
    {
        Color = Theme.Panel.Mix(((Color)0x2C384E).Fade(0.85f), 0.35f), Bottom = Theme.Panel, Radius = radius,
        Line = Theme.Rim, LineBottom = Theme.RimBottom, ShadowReach = 20, ShadowStrength = 0.27f, Blocks = true,
    };

    /// <summary>The body of a window over other panels: nothing shines through.</summary>
    public static Plate Window()
    {
        var plate = Panel(radius: 22);
        (plate.Color, plate.Bottom) = (0x1E2839, (Color)0x151C2A);
        return plate;
    }

    /// <summary>A sunken field, such as the ground of a bar or an entry.</summary>
    public static Plate Well(float radius = Theme.SmallRadius) => new() { Color = Theme.Well, Radius = radius };

    /// <summary>As large as what it is put on.</summary>
    public static Node Stretched(string name, Widget seen, bool on = true)
    {
        var node = new Node(name, on: on) { seen };
        node.Area.Stretch();
        return node;
    }

    /// <summary>The backdrop of a screen without a scene behind it.</summary>
    public static Node Ground() => Stretched("Ground", new Plate { Radius = 0, Color = 0x24344F, Bottom = 0x0B101B });

    public static Label Text(string text, int size = Theme.Body, Color? color = null, int side = 0, FontWeight weight = FontWeight.Medium, bool hasShade = false) =>
        new() { Text = text, FontSize = size, Color = color ?? Theme.Text, Side = side, Weight = weight, HasShade = hasShade };

    /// <summary>Lets text take as many lines as it needs in its field.</summary>
    public static Label Wrapped(this Label label)
    {
        label.Fit = TextFit.Wrap;
        return label;
    }

    /// <summary>A number that changes while the player looks.</summary>
    public static Label Number(string text, int size, Color? color = null, int side = 0) =>
        new() { Text = text, FontSize = size, Color = color ?? Theme.Text, Side = side, Weight = FontWeight.SemiBold, HasEvenDigits = true };

    public static Node Sign(Sketch sketch, float size, Vector3 at = default, Color? color = null) => new("Sign", at: at, size: new(size, size)) { new Sign { Sketch = sketch, Color = color ?? Theme.Text } };

    /// <summary>The plate with a vehicle's tier.</summary>
    public static Node Tier(int tier, Vector3 at = default)
    {
        var plate = new Node("Tier", at: at, size: new(38, 25)) { new Plate { Color = Theme.League(tier), Radius = 6 }, new Label { Text = Theme.Roman(tier), FontSize = Theme.Small, Weight = FontWeight.SemiBold, Color = 0x10161F } };
        plate.Area.Fixed = plate.Area.Size;
        return plate;
    }

    /// <summary>The key that does it, as a small cap.</summary>
    public static Node Key(string key, Vector3 at = default)
    {
        var label = Text(key, Theme.Tiny, Theme.Soft);
        var cap = new Node("Key", at: at, size: new(25, 23)) { new Plate { Color = 0x2B3548, Bottom = (Color)0x1A2231, Radius = 6, Line = Color.White.Fade(0.22f), LineBottom = Color.White.Fade(0.06f) }, label };
        cap.Area.Size = new(MathF.Max(25, label.TextSize.X + 15), 23);
        return cap;
    }

    /// <summary>A bar with its value in front and, behind it, what was lost or what comes next.</summary>
    public static Node Bar(Vector2 size, float value, Color color, Vector3 at = default, float other = 0, Color otherColor = default) => new("Bar", at: at, size: size)
    {
        Well(size.Y / 2),
        new Node("Other", size: size) { new Plate { Radius = size.Y / 2, Fill = other, Color = otherColor } },
        new Node("Value", size: size) { new Plate { Radius = size.Y / 2, Fill = value, Color = color.Mix(Color.White, 0.22f), Bottom = color } },
    };

    /// <summary>A round control of the battle screen.</summary>
    /// <param name="ready">Fills while it gets ready.</param>
    public static Node RingButton(string name, float radius, Sketch sign, Color ring, string key, Vector3 at, out Arc ready)
    {
        var around = new Vector2(radius * 2 - 3);
        ready = new Arc { Width = 5, Color = ring };
        return new(name, at: at, size: new(radius * 2))
        {
            new Plate { Color = ((Color)0x1C2536).Fade(0.78f), Radius = radius, ShadowReach = 10, ShadowStrength = 0.4f }, new Button(),
            new Node("Track", size: around) { new Arc { Width = 5, Color = Color.White.Fade(0.12f) } }, new Node("Ring", size: around) { ready },
            Sign(sign, radius * 0.98f), Key(key, new(0, -radius - 1, 0)),
        };
    }
}
