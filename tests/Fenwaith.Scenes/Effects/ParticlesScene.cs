using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows all particle effects at several points in time, six of them side by side.</summary>
public sealed class ParticlesScene : VisualScene
{
    private sealed record EffectSample(string Name, Func<Node> CreateEffect, Vector3 Angles = default);

    private static readonly float[] _screenshotTimes = [0.03f, 0.12f, 0.3f, 0.6f, 1.1f];

    private static readonly EffectSample[][] _sampleRows =
    [
        [
            new("muzzle flash", static () => MuzzleFlashes.Create(1.2f), new(0, -60, 0)),
            new("metal", static () => SurfaceHits.CreateMetalHit(1.3f), new(-60, 0, 20)),
            new("ground", static () => SurfaceHits.CreateGroundHit(1.3f)),
            new("rock", static () => SurfaceHits.CreateStoneHit(1.5f), new(-60, 0, 0)),
            new("water", static () => SurfaceHits.CreateWaterHit(1.4f)),
            new("lava", static () => SurfaceHits.CreateLavaHit(1.3f)),
        ],
        [
            new("hay", static () => Explosions.CreateSplinters(1.2f, 0xE2BE6A, 0xB89A54)),
            new("ricochet", static () => SurfaceHits.CreateRicochet(1), new(-30, 0, 30)),
            new("barrel", static () => Explosions.Create(1.8f)),
            new("rocket", static () => Explosions.Create(1.5f)),
            new("arrival", VehicleEffects.CreateArrival),
            new("vehicle", static () => Explosions.Create(3.2f)),
        ],
    ];

    private readonly Node _camera = new("Camera", position: new(258.4f, 14, 196), rotation: new(7, 0, 0))
    {
        new Camera { IsMain = true, FieldOfView = 42 },
    };

    private readonly Node _labels = new("Labels") { new ScreenLayer() };

    public override Node Build() => new("Effects") { new Desert().BuildMap(), _camera, _labels };

    public override IEnumerator<Wait> Play()
    {
        AddEffect(FireEffects.CreateWreckSmoke(1), new(246, 0, 240), default);
        AddEffect(ShieldVisuals.CreateBubble(new(1.8f, 1.2f, 2.6f), 0x5FA8FF), new(267, 1.2f, 240), default);
        yield return Wait.ForSeconds(3.5);
        foreach (var row in _sampleRows)
        {
            for (var i = _labels.ChildCount - 1; i >= 0; i--) _labels.Child(i).Destroy();
            for (var i = 0; i < row.Length; i++)
            {
                var screenPosition = _camera.Get<Camera>()!.ToScreen(GetGroundPosition(i) + Vector3.UnitY * 4.4f);
                var name = Labels.CreateLabel(row[i].Name, Theme.SmallFontSize, hasOutline: true);
                _labels.Add(new Node("Name", size: new(200, 30)) { name, new ScreenAnchor { ScreenPosition = screenPosition } });
                AddEffect(row[i].CreateEffect(), GetGroundPosition(i), row[i].Angles);
            }
            var elapsed = 0f;
            foreach (var time in _screenshotTimes)
            {
                yield return Wait.ForSeconds(time - elapsed);
                elapsed = time;
                yield return TakeScreenshot($"{Array.IndexOf(_sampleRows, row) + 1}-{time * 1000:0000}");
            }
            yield return Wait.ForSeconds(1);
        }
    }

    private static Vector3 GetGroundPosition(int index)
    {
        var position = new Vector3(243.5f + index * 5.2f, 0, 222);
        return position with { Y = Terrain.Active!.HeightAt(position) + 1.2f };
    }

    private static void AddEffect(Node effect, Vector3 position, Vector3 angles)
    {
        if (position.Y < 3) position.Y += Terrain.Active!.HeightAt(position);
        effect.Place(position, Rotations.FromAngles(angles));
        Scenes.Root.Add(effect);
    }
}

/// <summary>Keeps a widget at a screen position, rounded to whole units so that it doesn't jitter.</summary>
internal sealed class ScreenAnchor : Component
{
    public Vector3 ScreenPosition { get; set; }

    public override void OnCreated() => UpdatePosition();
    public override void OnLateFrame() => UpdatePosition();
    private void UpdatePosition() => Node.Position = new(MathF.Round(ScreenPosition.X), MathF.Round(ScreenPosition.Y), 0);
}
