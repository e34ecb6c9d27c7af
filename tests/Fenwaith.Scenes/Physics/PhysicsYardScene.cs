using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// A tank drives over kerbs, through a gate with breakable joints and a trigger volume, and into a heap of crates, while a rotating ray
/// sweeps over everything.
/// </summary>
public sealed class PhysicsYardScene : VisualScene
{
    private static readonly Color _steelColor = 0x7D92AD, _woodColor = 0xC9A266, _volumeColor = 0x5FD9A4, _rayColor = 0xFF7A5A;
    private readonly Node _camera = new("Camera", position: new(158, 17, 167), rotation: new(22, -24, 0))
    {
        new Camera { IsMain = true, FieldOfView = 50 },
    };

    private TrackedTestDrive _testDrive = null!;
    private Label _speedLabel = null!;

    public override Node Build()
    {
        _speedLabel = Labels.CreateNumberLabel("", Theme.TitleFontSize);
        return new Node("Yard")
        {
            new Desert().BuildMap(),
            _camera,
            new Node("Screen")
            {
                new ScreenLayer(),
                new Node("Speed", position: new(0, -390, 0), size: new(260, 60))
                {
                    Frames.CreatePanel(),
                    _speedLabel,
                    new SpeedDisplay { Label = _speedLabel, Scene = this },
                },
            },
        };
    }

    private sealed class SpeedDisplay : Component
    {
        public required Label Label { get; init; }
        public required PhysicsYardScene Scene { get; init; }
        private int _shownSpeed = -1;

        public override void OnFrame()
        {
            var speed = (int)(Scene._testDrive.OrNull()?.Speed ?? 0);
            if (speed == _shownSpeed) return; // the label only changes when the displayed speed does
            _shownSpeed = speed;
            Label.Text = $"{speed} km/h";
        }
    }

    private static Vector3 GetGroundPosition(float x, float z, float height = 0) =>
        new(x, Terrain.Active!.HeightAt(new(x, 0, z)) + height, z);

    private void AddObjects()
    {
        _testDrive = TrackedTestDrive.CreateTank(GetGroundPosition(144, 171));
        _testDrive.Node.Add(DebugShapes.CreateBox(new(2.2f, 0.9f, 5.8f), _steelColor, position: new(0, 1.1f, 0)));
        _testDrive.Node.Add(DebugShapes.CreateBox(new(1.7f, 0.6f, 2.2f), _steelColor.Shade(0.85f), position: new(0, 1.85f, -0.4f)));
        List<Wheel> wheels = [];
        _testDrive.Node.GetBelow(wheels);
        foreach (var wheel in wheels)
        {
            var tyre = DebugShapes.CreateWheel(wheel.Radius, 0.5f, _steelColor);
            wheel.Node.Add(tyre);
            wheel.Node.Add(new TyreAnimator { Wheel = wheel, Tyre = tyre });
        }
        for (var i = 0; i < 4; i++)
            AddSolidBox(GetGroundPosition(144, 181 + i * 3.5f, 0.1f), new(7, 0.3f + 0.12f * i, 0.8f), _woodColor.Shade(0.8f));
        for (var i = 0; i < 14; i++) AddCrate(GetGroundPosition(141.6f + i % 4 * 1.25f, 218, 0.62f + i / 4 * 1.21f));
        AddGate(GetGroundPosition(144, 199));
        AddTriggerVolume(GetGroundPosition(144, 208, 1.5f));
        AddSweepingRay(GetGroundPosition(134, 193, 1.2f));
    }

    private static Node AddSolidBox(Vector3 position, Vector3 size, Color color, Body? body = null)
    {
        var node = TestObjects.AddBox(position, size, body: body);
        node.Add(DebugShapes.CreateBox(size, color));
        return node;
    }

    private static void AddCrate(Vector3 position) => AddSolidBox(position, new(1.2f, 1.2f, 1.2f), _woodColor, new Body { Mass = 60 });

    /// <summary>Adds a plank between two posts. It is held by joints that break when a tank drives through.</summary>
    private static void AddGate(Vector3 position)
    {
        foreach (var side in new[] { -1, 1 }) AddSolidBox(position + new Vector3(side * 3, 1, 0), new(0.4f, 2, 0.4f), _steelColor);
        var plank = AddSolidBox(position + new Vector3(0, 1.4f, 0), new(5.4f, 0.3f, 0.2f), _rayColor, new Body { Mass = 40 });
        plank.Add(new Joint { BreakForce = 4000 });
    }

    private static void AddTriggerVolume(Vector3 position)
    {
        Vector3 size = new(10, 3, 6);
        var idleOutline = DebugShapes.CreateBox(size, _volumeColor.Shade(0.6f), isOutline: true);
        var activeOutline = DebugShapes.CreateBox(size, _volumeColor, isOutline: true);
        var volume = TestObjects.AddBox(position, size, "Field", layer: 2, isVolume: true);
        volume.Add(idleOutline);
        volume.Add(activeOutline);
        volume.Add(new VolumeIndicator { IdleOutline = idleOutline, ActiveOutline = activeOutline });
    }

    private static void AddSweepingRay(Vector3 position)
    {
        var (line, hitMarker) = (DebugShapes.CreateRay(_rayColor), DebugShapes.CreateBox(new(0.35f), _rayColor));
        Scenes.Root.Add(new Node("Lamp", position: position) { new SweepingRay { RayLine = line, HitMarker = hitMarker }, line });
        Scenes.Root.Add(hitMarker);
    }

    public override IEnumerator<Wait> Play()
    {
        AddObjects();
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("before");
        _testDrive.Throttle = 1;
        foreach (var (name, z) in new[] { ("kerbs", 187f), ("gate", 200), ("volume", 209), ("crates", 219) })
        {
            while (_testDrive.Node.Position.Z < z) yield return Wait.ForFrames(1);
            yield return TakeScreenshot(name);
        }
    }
}
