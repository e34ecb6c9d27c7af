using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the drives of robots on their own, without complete vehicles.</summary>
public sealed class RobotDrivePartTests
{
    [Fact]
    public void Walking_robot_descends_to_the_ground_and_follows_the_keys()
    {
        using var game = GameHost.Start();
        TestObjects.Ground(static (_, _) => 5);
        var legs = new Animator();
        var walker = new RobotWalkController { MaxSpeed = 4, acceleration = 20, degrees_s = 30 };
        var robot = new Node("Robot", at: new(500, 7.7f, 500)) { legs, walker };
        Scenes.Root.Add(robot);
        game.Advance(1);
        Assert.Equal(5 + RobotWalkController.HEIGHT, robot.Position.Y, tolerance: 0.01f);
        Assert.Equal(500, robot.Position.Z);

        game.Press(Key.W);
        game.Advance(2);
        Assert.Equal((508, 1), (MathF.Round(robot.Position.Z), legs.Get("walking")));
        game.Press(Key.S);
        game.Advance(2);
        Assert.Equal((500, -1), (MathF.Round(robot.Position.Z), legs.Get("walking")));
        game.Release(Key.W);
        game.Release(Key.S);
        game.Advance(1);
        Assert.Equal((0, 0), (walker.speed, legs.Get("walking")));
        game.Press(Key.D);
        game.Advance(1);
        Assert.InRange(robot.Angles.Y, 25, 35);
    }

    [Fact]
    public void Wheeled_robot_drives_brakes_and_stands_still()
    {
        using var game = GameHost.Start();
        TestObjects.Ground(static (_, _) => 5);
        Node[] shown = [.. Places().Select(static at => new Node("Wheel", at: at))];
        Node[] sprung = [.. Places().Select(static at => new Node("Sprung", at: at) { Spring() })];
        var body = new Body { Mass = 2500, CentreOfMass = new(0, 0.6f, 0), Inertia = Body.InertiaOfBox(new(3, 1.2f, 6)), AngularDrag = 1 };
        var rider = new RobotRideController
        {
            acceleration = 40,
            wheels = shown,
            wheelColliders = [.. sprung.Select(static node => node.Get<Wheel>()!)],
        };
        var robot = new Node("Robot", at: new(500, 5.2f, 500))
        {
            body,
            rider,
            new Node("Hull", at: new(0, 1.2f, 0)) { new Collider { Shape = ColliderShape.Box(2, 0.8f, 4) } },
        };
        foreach (var node in shown.Concat(sprung)) robot.Add(node);
        Scenes.Root.Add(robot);
        game.Advance(0.5);
        Assert.True(body.IsKinematic);

        game.Press(Key.W);
        game.Advance(4);
        Assert.True(robot.Position.Z > 505 && !body.IsKinematic);
        Assert.Equal(5.5f, shown[0].Position.Y, tolerance: 0.05f);
        game.Press(Key.D);
        game.Advance(1);
        Assert.InRange(robot.Angles.Y, 5, 175);
        game.Release(Key.W);
        game.Release(Key.D);
        game.Advance(4);
        Assert.Equal((0, true), (rider.speed, body.IsKinematic));

        static Wheel Spring() => new() { Radius = 0.5f, Spring = 25000, SideFriction = new(3, 8000, 6, 8000, 1) };

        static IEnumerable<Vector3> Places() =>
            from z in new[] { 1.6f, 0, -1.6f }
            from x in new[] { -1, 1 }
            select new Vector3(x, 0.5f, z);
    }
}
