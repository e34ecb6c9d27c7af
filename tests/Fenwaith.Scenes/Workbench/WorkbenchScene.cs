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

    private readonly Hand _hand = new();
    private readonly WorkbenchKeys _keys = new();

    public override Node Build() => new("Workbench")
    {
        base.Build(),
        _hand,
        _keys,
        new Node("Screen") { new ScreenLayer(), _keys.BuildScreen() },
    };

    public override IEnumerator<Wait> Play()
    {
        var driver = ScriptedDriver.Make(Tanks.Stinger, Place(-Radius, -Radius), isTeamA: true);
        var corners = new[] { Place(-Radius, Radius), Place(Radius, Radius), Place(Radius, -Radius), Place(-Radius, -Radius) };
        driver.Node.Add(new Benchmark { points = corners, loop = true, numberLoops = 100, fire = true });
        var ball = new Node("Sphere", at: Place(0, 0) + Vector3.UnitY) { Ball(0xFFB938, radius: 1) };
        Scenes.Root.Add(ball);
        var robot = AddVehicle(Tanks.Gremlin, 7, -2, heading: -60, isMine: false);
        robot.Node.Add(new RobotWalkController { MaxSpeed = 3, acceleration = 10, degrees_s = 40 });
        Furnish();
        yield return Wait.Frames(2);
        driver.Node.Get<AIController>()!.IsEnabled = false; // otherwise the bot would choose another target
        Battlefield.Arm(driver.Vehicle, isAI: true);
        Begin(driver.Vehicle);
        _keys.Begin(driver.Vehicle, ball, Eye);
        yield return Wait.Seconds(2);
        yield return Photograph("1-start");
        yield return _hand.Press(Key.Digit1);
        yield return _hand.Press(Key.X);
        GameHost.Running!.Press(Key.W);
        yield return Wait.Seconds(1.3);
        GameHost.Running.Release(Key.W);
        yield return Photograph("2-rays");
        yield return _hand.Press(Key.P);
        yield return Wait.Seconds(0.5);
        yield return Photograph("3-picture");
        yield return _hand.Press(Key.C);
        GameHost.Running.Press(Key.Right);
        yield return Wait.Seconds(1.5);
        GameHost.Running.Release(Key.Right);
        yield return Photograph("4-turned");
        yield return Wait.Seconds(8);
        yield return Photograph("5-later");
    }

    /// <summary>Adds two balls, one of them inside out, and a tilting cup.</summary>
    private static void Furnish()
    {
        foreach (var (x, isFlipped) in new[] { (-4f, false), (4f, true) })
        {
            var ball = new Node("Ball", at: Place(x, 8) + 2 * Vector3.UnitY) { Ball(0x5FD9A4, radius: 2) };
            if (isFlipped) ball.Add(new FlipNormals());
            Scenes.Root.Add(ball);
        }
        Vector2[] profile = [new(0, 0), new(0, 1.6f), new(1.4f, 1.8f), new(1.4f, 1.5f), new(0.3f, 1.3f), new(0.3f, 0)];
        var cup = Shown(0x7D92AD, mesh => mesh.Lathe(default, Vector3.UnitY, 8, profile));
        Scenes.Root.Add(new Node("Cup", at: Place(0, -8) + 0.5f * Vector3.UnitY)
        {
            cup,
            new Collider { Shape = new(FormKind.Mesh, default, cup.Mesh) },
            new ConvexSwitch(),
            new Tilting(),
        });
        Scenes.Root.Add(new Node("Marble", at: Place(0, -8) + 3 * Vector3.UnitY)
        {
            Ball(0xFF7A5A, radius: 0.6f),
            new Collider { Shape = ColliderShape.Ball(0.6f) },
            new Body { Mass = 20 },
        });
    }

    private static Model Ball(Color color, float radius) => Shown(color, mesh => mesh.Ball(default, new(radius), detail: 2));

    private static Model Shown(Color color, Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder().Use(color);
        build(mesh);
        return new() { Mesh = mesh.ToMesh(), CastsShadow = true };
    }

    private sealed class Tilting : Component
    {
        private const float Degrees = 25, Seconds = 12;

        public override void Frame()
        {
            var share = MathF.Max(0, MathF.Sin((float)Clock.Now * MathF.Tau / Seconds));
            Node.LocalAngles = new(0, 0, share * Degrees);
        }
    }
}
