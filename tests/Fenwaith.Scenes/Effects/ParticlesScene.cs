using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows all particle effects at several points in time, six of them side by side.</summary>
public sealed class ParticlesScene : VisualScene
{
    private sealed record Shown(string Name, Func<Node> Make, Vector3 Turn = default);

    private static readonly float[] _moments = [0.03f, 0.12f, 0.3f, 0.6f, 1.1f];

    private static readonly Shown[][] _rows =
    [
        [
            new("muzzle flash", static () => Effects.MuzzleFlash(1.2f), new(0, -60, 0)),
            new("metal", static () => Effects.Hit(1.3f), new(-60, 0, 20)),
            new("ground", static () => Effects.GroundHit(1.3f)),
            new("rock", static () => Effects.StoneHit(1.5f), new(-60, 0, 0)),
            new("water", static () => Effects.WaterHit(1.4f)),
            new("lava", static () => Effects.LavaHit(1.3f)),
        ],
        [
            new("hay", static () => Effects.Splinters(1.2f, 0xE2BE6A, 0xB89A54)),
            new("ricochet", static () => Effects.Ricochet(1), new(-30, 0, 30)),
            new("barrel", static () => Effects.Explosion(1.8f)),
            new("rocket", static () => Effects.Explosion(1.5f)),
            new("arrival", BattleEffects.Arrival),
            new("vehicle", static () => Effects.Explosion(3.2f)),
        ],
    ];

    private readonly Node _camera = new("Camera", at: new(258.4f, 14, 196), turn: new(7, 0, 0))
    {
        new Camera { IsMain = true, FieldOfView = 42 },
    };

    private readonly Node _labels = new("Labels") { new ScreenLayer() };

    public override Node Build() => new("Effects") { new Desert().Build(), _camera, _labels };

    public override IEnumerator<Wait> Play()
    {
        Stand(Effects.WreckSmoke(1), new(246, 0, 240), default);
        Stand(Effects.Bubble(new(1.8f, 1.2f, 2.6f), 0x5FA8FF), new(267, 1.2f, 240), default);
        yield return Wait.Seconds(3.5);
        foreach (var row in _rows)
        {
            for (var i = _labels.ChildCount - 1; i >= 0; i--) _labels.Child(i).Destroy();
            for (var i = 0; i < row.Length; i++)
            {
                var pixel = _camera.Get<Camera>()!.ToScreen(Place(i) + Vector3.UnitY * 4.4f);
                var name = Frames.Text(row[i].Name, Theme.Small, hasShade: true);
                _labels.Add(new Node("Name", size: new(200, 30)) { name, new ScreenAnchor { Pixel = pixel } });
                Stand(row[i].Make(), Place(i), row[i].Turn);
            }
            var passed = 0f;
            foreach (var moment in _moments)
            {
                yield return Wait.Seconds(moment - passed);
                passed = moment;
                yield return Photograph($"{Array.IndexOf(_rows, row) + 1}-{moment * 1000:0000}");
            }
            yield return Wait.Seconds(1);
        }
    }

    private static Vector3 Place(int i)
    {
        var place = new Vector3(243.5f + i * 5.2f, 0, 222);
        return place with { Y = Terrain.Active!.HeightAt(place) + 1.2f };
    }

    private static void Stand(Node effect, Vector3 at, Vector3 turn)
    {
        if (at.Y < 3) at.Y += Terrain.Active!.HeightAt(at);
        effect.Place(at, Rotations.FromAngles(turn));
        Scenes.Root.Add(effect);
    }
}

/// <summary>Keeps a widget at a screen position, rounded to whole units so that it doesn't jitter.</summary>
internal sealed class ScreenAnchor : Component
{
    public Vector3 Pixel { get; set; }

    public override void Created() => Place();
    public override void LateFrame() => Place();
    private void Place() => Node.Position = new(MathF.Round(Pixel.X), MathF.Round(Pixel.Y), 0);
}
