using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the components that move robots, without complete vehicles.</summary>
public sealed class RobotDrivePartTests
{
    [Fact]
    public void Walking_robot_descends_to_the_ground_and_follows_the_keys()
    {
        using var game = GameHost.Start();
        TestObjects.AddTerrain(static (_, _) => 5);
        var legAnimator = new Animator();
        var walkController = new RobotWalkController { MaxSpeed = 4, acceleration = 20, degrees_s = 30 };
        var robotNode = new Node("Robot", position: new(500, 7.7f, 500)) { legAnimator, walkController };
        Scenes.Root.Add(robotNode);
        game.Advance(1);
        Assert.Equal(5 + RobotWalkController.HEIGHT, robotNode.Position.Y, tolerance: 0.01f);
        Assert.Equal(500, robotNode.Position.Z);

        game.Press(Key.W);
        game.Advance(2);
        Assert.Equal((508, 1), (MathF.Round(robotNode.Position.Z), legAnimator.GetParameter("walking")));
        game.Press(Key.S);
        game.Advance(2);
        Assert.Equal((500, -1), (MathF.Round(robotNode.Position.Z), legAnimator.GetParameter("walking")));
        game.Release(Key.W);
        game.Release(Key.S);
        game.Advance(1);
        Assert.Equal((0, 0), (walkController.Momentum, legAnimator.GetParameter("walking")));
        game.Press(Key.D);
        game.Advance(1);
        Assert.InRange(robotNode.Angles.Y, 25, 35);
    }

    [Fact]
    public void Wheeled_robot_drives_brakes_and_stands_still()
    {
        using var game = GameHost.Start();
        TestObjects.AddTerrain(static (_, _) => 5);
        Node[] visibleWheels = [.. GetWheelPositions().Select(static position => new Node("Wheel", position: position))];
        Node[] wheelNodes = [.. GetWheelPositions().Select(static position => new Node("Sprung", position: position) { CreateWheel() })];
        var body = new Body { Mass = 2500, CentreOfMass = new(0, 0.6f, 0), Inertia = Body.GetBoxInertia(new(3, 1.2f, 6)), AngularDrag = 1 };
        var rideController = new RobotRideController
        {
            acceleration = 40,
            wheels = visibleWheels,
            wheelColliders = [.. wheelNodes.Select(static node => node.Get<Wheel>()!)],
        };
        var robotNode = new Node("Robot", position: new(500, 5.2f, 500))
        {
            body,
            rideController,
            new Node("Hull", position: new(0, 1.2f, 0)) { new Collider { Shape = ColliderShape.Box(2, 0.8f, 4) } },
        };
        foreach (var node in visibleWheels.Concat(wheelNodes)) robotNode.Add(node);
        Scenes.Root.Add(robotNode);
        game.Advance(0.5);
        Assert.True(body.IsKinematic);

        game.Press(Key.W);
        game.Advance(4);
        Assert.True(robotNode.Position.Z > 505 && !body.IsKinematic);
        Assert.Equal(5.5f, visibleWheels[0].Position.Y, tolerance: 0.05f);
        game.Press(Key.D);
        game.Advance(1);
        Assert.InRange(robotNode.Angles.Y, 5, 175);
        game.Release(Key.W);
        game.Release(Key.D);
        game.Advance(4);
        Assert.Equal((0, true), (rideController.speed, body.IsKinematic));

        static Wheel CreateWheel() => new() { Radius = 0.5f, Spring = 25000, SideFriction = new(3, 8000, 6, 8000, 1) };

        static IEnumerable<Vector3> GetWheelPositions() =>
            from z in new[] { 1.6f, 0, -1.6f }
            from x in new[] { -1, 1 }
            select new Vector3(x, 0.5f, z);
    }
}
