using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A bare half-track: ten wheels under the tracks, two steered ones in front.</summary>
public sealed class FrontAxleTests
{
    private readonly PlayerFirstWheelController _axle;
    private readonly TankTracksController _drive;
    private readonly Node _vehicle;
    private readonly Body _body = new() { Mass = 2500, CentreOfMass = new(0, 0.6f, 0), Inertia = Body.InertiaOfBox(new(3, 1.2f, 6)), Drag = 0.02f, TurnDrag = 1 };

    public FrontAxleTests()
    {
        var (left, right) = (FrontWheel(-1), FrontWheel(1));
        _axle = new() { firstLeftWheel = new Node("Left", at: new(-1, 0.4f, 2.4f)), firstRightWheel = new Node("Right", at: new(1, 0.4f, 2.4f)), leftCollider = left.Get<Wheel>()!, rightCollider = right.Get<Wheel>()! };
        var pattern = new Wheel { Mass = 800, Spring = 25000, Centre = new(0, 0.2f, 0), SideGrip = new(3, 2500, 6, 2500, 1) };
        var (leftTrack, rightTrack) = (Track(-0.9f), Track(0.9f));
        _drive = new() { wheelCollider = new Node("Wheel", on: false) { pattern }, leftTrackWheels = leftTrack, rightTrackWheels = rightTrack };
        _vehicle = new Node("HalfTrack", at: new(500, 5, 500)) { _body, left, right, _axle.firstLeftWheel, _axle.firstRightWheel, _drive.wheelCollider };
        foreach (var wheel in leftTrack.Concat(rightTrack)) _vehicle.Add(wheel);
        _vehicle.Add(_axle);
        _vehicle.Add(_drive);
        _vehicle.Add(new Node("Hull", layer: Layers.Number("Vehicle")) { new Collider { Form = Form.Box(2, 1, 5), Centre = new(0, 1.2f, 0) } });

        static Node FrontWheel(float x) => new("Front", at: new(x, 0.4f, 2.4f)) { new Wheel { Spring = 25000, Centre = new(0, 0.2f, 0), SideGrip = new(3, 8000, 6, 8000, 1) } };
        static Node[] Track(float x) => [.. Enumerable.Range(0, 5).Select(i => new Node("Road", at: new(x, 0.4f, 0.8f - i * 0.8f)))];
    }

    [Fact]
    public void Front_wheels_lead_the_hull_round_both_ways_whoever_drives()
    {
        using var game = GameHost.Start();
        Yard.Ground(static (_, _) => 5);
        Scenes.Root.Add(_vehicle);
        _drive.SetUp(new VehicleController(), maxSpeed: 40, maxReverseSpeed: 10, isAI: true);
        var driver = new Driver { Drive = _drive };
        _vehicle.Add(driver);

        (driver.Accel, driver.Steer) = (1, 1);
        game.Advance(1);
        Assert.Equal(10, _axle.leftCollider.Steer, tolerance: 0.3f);
        game.Advance(4);
        Assert.Equal(20, _axle.leftCollider.Steer);
        var right = Turned(game);
        driver.Steer = -1;
        game.Advance(5);
        var left = Turned(game);
        Assert.InRange(right, 20, 60);
        Assert.InRange(-left / right, 0.9f, 1.1f);

        // Throttle against the way brakes; it backs up only once it stands.
        (driver.Accel, driver.Steer) = (-1, 0);
        game.Advance(0.1);
        Assert.True(_axle.leftCollider.Brake > 0);
        game.Advance(10);
        Assert.True(Vector3.Dot(_body.Velocity, _vehicle.Forward) < -1);
        Assert.True(_axle.leftCollider is { Brake: 0, Motor: < 0 });
    }

    /// <summary>Degrees in a second.</summary>
    private float Turned(GameHost game)
    {
        var yaw = _vehicle.Angles.Y;
        game.Advance(1);
        return MathUtils.ClampAngleWithin180(_vehicle.Angles.Y - yaw);
    }

    private sealed class Driver : Component
    {
        public float Accel { get; set; }
        public float Steer { get; set; }
        public required TrackController Drive { get; init; }
        public override void PhysicsStep() => Drive.UpdateWheels(Accel, Steer);
    }
}
