using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>All effects side by side, at several moments of their lives.</summary>
public sealed class ParticlesScene : VisualScene
{
    private static readonly Color _dust = new Desert().Dust;
    private static readonly float[] _moments = [0.03f, 0.12f, 0.3f, 0.6f, 1.1f];

    private readonly Node _camera = new("Camera", at: new(258.4f, 14, 196), turn: new(7, 0, 0)) { new Camera { IsMain = true, FieldOfView = 42 } };

    public override Node Build() => new("Effects") { new Desert().Build(), _camera, new Node("Labels") { new ScreenLayer() } };

    public override IEnumerator<Wait> Play()
    {
        (string Name, Func<Node> Make, Vector3 Turn)[] effects =
        [
            ("muzzle flash", static () => Effects.MuzzleFlash(1.2f, _dust), new(0, -60, 0)), ("hit", static () => Effects.Hit(1.3f, _dust), new(-60, 0, 20)),
            ("ground", static () => Effects.GroundHit(1.1f, _dust), default), ("water", static () => Effects.WaterHit(1.1f), default),
            ("ricochet", static () => Effects.Ricochet(1), new(-30, 0, 30)), ("explosion", static () => Effects.Explosion(2.4f, _dust), default),
        ];
        var camera = _camera.Get<Camera>()!;
        for (var i = 0; i < effects.Length; i++)
        {
            var pixel = camera.ToScreen(Place(i) + Vector3.UnitY * 4.4f);
            Scenes.Find("Labels")!.Add(new Node("Name", size: new(200, 30)) { Frames.Text(effects[i].Name, Theme.Small, hasShade: true), new StaysAt { Pixel = pixel } });
        }
        Stand(Effects.WreckSmoke(1), new(246, 0, 240), default);
        Stand(Effects.Bubble(new(2.6f), 0x5FA8FF), new(267, 1.5f, 240), default);
        yield return Wait.Seconds(3.5);
        foreach (var (_, make, turn, i) in effects.Select(static (effect, i) => (effect.Name, effect.Make, effect.Turn, i))) Stand(make(), Place(i), turn);
        var passed = 0f;
        foreach (var moment in _moments)
        {
            yield return Wait.Seconds(moment - passed);
            passed = moment;
            yield return Photograph($"{moment * 1000:0000}");
        }
    }

    private static Vector3 Place(int i) => new(243.5f + i * 5.2f, Terrain.Active!.HeightAt(new(243.5f + i * 5.2f, 0, 222)) + 1.2f, 222);

    private static void Stand(Node effect, Vector3 at, Vector3 turn)
    {
        if (at.Y < 3) at.Y += Terrain.Active!.HeightAt(at);
        effect.Place(at, Turns.FromAngles(turn));
        Scenes.Root.Add(effect);
    }
}
