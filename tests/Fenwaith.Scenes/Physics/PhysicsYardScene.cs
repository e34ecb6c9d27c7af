using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// A tank drives over kerbs, through a gate with breakable joints and a trigger volume, and into a heap of crates, while a rotating ray
/// sweeps over everything.
/// </summary>
public sealed class PhysicsYardScene : VisualScene
{
    private static readonly Color _steel = 0x7D92AD, _wood = 0xC9A266, _volume = 0x5FD9A4, _ray = 0xFF7A5A;
    private readonly Node _camera = new("Camera", position: new(158, 17, 167), rotation: new(22, -24, 0))
    {
        new Camera { IsMain = true, FieldOfView = 50 },
    };

    private TrackedTestDrive _tank = null!;
    private Label _speedLabel = null!;

    public override Node Build()
    {
        _speedLabel = Frames.Number("", Theme.Title);
        return new Node("Yard")
        {
            new Desert().BuildMap(),
            _camera,
            new Node("Screen")
            {
                new ScreenLayer(),
                new Node("Speed", position: new(0, -390, 0), size: new(260, 60))
                {
                    Frames.Panel(),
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
            var speed = (int)(Scene._tank.OrNull()?.Speed ?? 0);
            if (speed == _shownSpeed) return; // the label only changes when the displayed speed does
            _shownSpeed = speed;
            Label.Text = $"{speed} km/h";
        }
    }

    private static Vector3 GetGroundPosition(float x, float z, float height = 0) =>
        new(x, Terrain.Active!.HeightAt(new(x, 0, z)) + height, z);

    private void AddObjects()
    {
        _tank = TrackedTestDrive.CreateTank(GetGroundPosition(144, 171));
        _tank.Node.Add(DebugShapes.CreateBox(new(2.2f, 0.9f, 5.8f), _steel, position: new(0, 1.1f, 0)));
        _tank.Node.Add(DebugShapes.CreateBox(new(1.7f, 0.6f, 2.2f), _steel.Shade(0.85f), position: new(0, 1.85f, -0.4f)));
        List<Wheel> wheels = [];
        _tank.Node.GetBelow(wheels);
        foreach (var wheel in wheels)
        {
            var tyre = DebugShapes.CreateWheel(wheel.Radius, 0.5f, _steel);
            wheel.Node.Add(tyre);
            wheel.Node.Add(new TyreAnimator { Wheel = wheel, Tyre = tyre });
        }
        for (var i = 0; i < 4; i++)
            AddSolid(GetGroundPosition(144, 181 + i * 3.5f, 0.1f), new(7, 0.3f + 0.12f * i, 0.8f), _wood.Shade(0.8f));
        for (var i = 0; i < 14; i++) AddCrate(GetGroundPosition(141.6f + i % 4 * 1.25f, 218, 0.62f + i / 4 * 1.21f));
        AddGate(GetGroundPosition(144, 199));
        AddTriggerVolume(GetGroundPosition(144, 208, 1.5f));
        AddSweepingRay(GetGroundPosition(134, 193, 1.2f));
    }

    private static Node AddSolid(Vector3 position, Vector3 size, Color color, Body? body = null)
    {
        var node = TestObjects.AddBox(position, size, body: body);
        node.Add(DebugShapes.CreateBox(size, color));
        return node;
    }

    private static void AddCrate(Vector3 position) => AddSolid(position, new(1.2f, 1.2f, 1.2f), _wood, new Body { Mass = 60 });

    /// <summary>Adds a plank between two posts. It is held by joints that break when a tank drives through.</summary>
    private static void AddGate(Vector3 position)
    {
        foreach (var side in new[] { -1, 1 }) AddSolid(position + new Vector3(side * 3, 1, 0), new(0.4f, 2, 0.4f), _steel);
        var plank = AddSolid(position + new Vector3(0, 1.4f, 0), new(5.4f, 0.3f, 0.2f), _ray, new Body { Mass = 40 });
        plank.Add(new Joint { BreakForce = 4000 });
    }

    private static void AddTriggerVolume(Vector3 position)
    {
        Vector3 size = new(10, 3, 6);
        var idleOutline = DebugShapes.CreateBox(size, _volume.Shade(0.6f), isOutline: true);
        var activeOutline = DebugShapes.CreateBox(size, _volume, isOutline: true);
        var volume = TestObjects.AddBox(position, size, "Field", layer: 2, isVolume: true);
        volume.Add(idleOutline);
        volume.Add(activeOutline);
        volume.Add(new VolumeIndicator { IdleOutline = idleOutline, ActiveOutline = activeOutline });
    }

    private static void AddSweepingRay(Vector3 position)
    {
        var (line, hitMarker) = (DebugShapes.CreateRay(_ray), DebugShapes.CreateBox(new(0.35f), _ray));
        Scenes.Root.Add(new Node("Lamp", position: position) { new SweepingRay { Line = line, HitMarker = hitMarker }, line });
        Scenes.Root.Add(hitMarker);
    }

    public override IEnumerator<Wait> Play()
    {
        AddObjects();
        yield return Wait.Seconds(1.5);
        yield return TakeScreenshot("before");
        _tank.Throttle = 1;
        foreach (var (name, z) in new[] { ("kerbs", 187f), ("gate", 200), ("volume", 209), ("crates", 219) })
        {
            while (_tank.Node.Position.Z < z) yield return Wait.Frames(1);
            yield return TakeScreenshot(name);
        }
    }
}
