using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// A scene in which developers can try out the game's debugging tools. One robot drives from point to point and aims at a ball. W, A, S and
/// D move the ball and another robot. The arrow keys turn the camera, 1, 2 and 3 toggle debug displays, X encrypts a text, C counts all
/// nodes, and P shows an image.
/// </summary>
public sealed class WorkbenchScene : SkirmishScene
{
    private const float Radius = 16;

    private readonly SimulatedInput _input = new();
    private readonly WorkbenchKeys _keys = new();

    public override Node Build() => new("Workbench")
    {
        base.Build(),
        _input,
        _keys,
        new Node("Screen") { new ScreenLayer(), _keys.BuildScreen() },
    };

    public override IEnumerator<Wait> Play()
    {
        var driver = ScriptedDriver.CreateVehicle(Tanks.Stinger, GetGroundPosition(-Radius, -Radius), isTeamA: true);
        var corners = new[]
        {
            GetGroundPosition(-Radius, Radius), GetGroundPosition(Radius, Radius),
            GetGroundPosition(Radius, -Radius), GetGroundPosition(-Radius, -Radius),
        };
        driver.Node.Add(new Benchmark { Waypoints = corners, IsRepeating = true, LapCount = 100, IsFiring = true });
        var ball = new Node("Sphere", position: GetGroundPosition(0, 0) + Vector3.UnitY) { CreateBall(0xFFB938, radius: 1) };
        Scenes.Root.Add(ball);
        var robot = AddVehicle(Tanks.Gremlin, 7, -2, heading: -60, isMine: false);
        robot.Node.Add(new RobotWalkController { MaxSpeed = 3, acceleration = 10, degrees_s = 40 });
        AddObjects();
        yield return Wait.ForFrames(2);
        driver.Node.Get<AIController>()!.IsEnabled = false; // otherwise the AI would choose another target for the vehicle
        Battlefield.EquipWeapons(driver.Vehicle, isAI: true);
        StartBattle(driver.Vehicle);
        _keys.SetUp(driver.Vehicle, ball, CameraNode);
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("1-start");
        yield return _input.Press(Key.Digit1);
        yield return _input.Press(Key.X);
        GameHost.Current!.Press(Key.W);
        yield return Wait.ForSeconds(1.3);
        GameHost.Current.Release(Key.W);
        yield return TakeScreenshot("2-rays");
        yield return _input.Press(Key.P);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("3-picture");
        yield return _input.Press(Key.C);
        GameHost.Current.Press(Key.Right);
        yield return Wait.ForSeconds(1.5);
        GameHost.Current.Release(Key.Right);
        yield return TakeScreenshot("4-turned");
        yield return Wait.ForSeconds(8);
        yield return TakeScreenshot("5-later");
    }

    /// <summary>Adds two balls, one of them inside out, and a tilting cup.</summary>
    private static void AddObjects()
    {
        foreach (var (x, isFlipped) in new[] { (-4f, false), (4f, true) })
        {
            var ball = new Node("Ball", position: GetGroundPosition(x, 8) + 2 * Vector3.UnitY) { CreateBall(0x5FD9A4, radius: 2) };
            if (isFlipped) ball.Add(new FlipNormals());
            Scenes.Root.Add(ball);
        }
        Ring[] profile = [new(0, 0), new(0, 1.6f), new(1.4f, 1.8f), new(1.4f, 1.5f), new(0.3f, 1.3f), new(0.3f, 0)];
        var cup = CreateModel(0x7D92AD, mesh => mesh.AddLathe(default, Vector3.UnitY, 8, profile));
        Scenes.Root.Add(new Node("Cup", position: GetGroundPosition(0, -8) + 0.5f * Vector3.UnitY)
        {
            cup,
            new Collider { Shape = new(ShapeKind.Mesh, default, cup.Mesh) },
            new ConvexColliderSwitch(),
            new TiltAnimator(),
        });
        Scenes.Root.Add(new Node("Marble", position: GetGroundPosition(0, -8) + 3 * Vector3.UnitY)
        {
            CreateBall(0xFF7A5A, radius: 0.6f),
            new Collider { Shape = ColliderShape.Ball(0.6f) },
            new Body { Mass = 20 },
        });
    }

    private static Model CreateBall(Color color, float radius) => CreateModel(color, mesh => mesh.AddBall(default, new(radius), detail: 2));

    private static Model CreateModel(Color color, Action<MeshBuilder> addShapes)
    {
        var mesh = new MeshBuilder().UsePaint(color);
        addShapes(mesh);
        return new() { Mesh = mesh.ToMesh(), CastsShadow = true };
    }

    private sealed class TiltAnimator : Component
    {
        private const float MaxTiltDegrees = 25, PeriodSeconds = 12;

        public override void OnFrame()
        {
            var fraction = MathF.Max(0, MathF.Sin((float)Clock.Now * MathF.Tau / PeriodSeconds));
            Node.LocalAngles = new(0, 0, fraction * MaxTiltDegrees);
        }
    }
}
