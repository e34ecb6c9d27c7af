namespace Fenwaith.Tests;

public sealed class DriveTests
{
    private const double StepSeconds = 0.02;

    private static Vector3 GetGroundPosition(Terrain terrain, float x, float z) => new(x, terrain.HeightAt(new(x, 0, z)), z);

    [Fact]
    public void Tank_stands_still_reaches_its_top_speed_and_stops()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(static (_, _) => 5);
        var tank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 500, 300));
        game.Advance(2, StepSeconds);
        var restPosition = tank.Node.Position;
        game.Advance(20, 0.1);
        Assert.True(Vector3.Distance(restPosition, tank.Node.Position) < 0.001f);

        tank.Throttle = 1;
        game.Advance(4, StepSeconds);
        Assert.InRange(tank.Speed, 36, 46);
        Assert.Equal(500, tank.Node.Position.X, tolerance: 0.3f); // the tank drives straight ahead
        tank.Throttle = 0;
        game.Advance(4, StepSeconds);
        Assert.Equal(0, tank.Speed, tolerance: 0.05f);
        tank.Throttle = -1;
        game.Advance(5, StepSeconds);
        Assert.InRange(tank.Speed, 8, 12);
        Assert.True(tank.IsMovingBackward);
    }

    [Fact]
    public void Tank_turns_equally_to_both_sides_and_stays_upright()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(static (_, _) => 5);
        var leftTank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 300, 500));
        var rightTank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 700, 500));
        var fastTank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 500, 100), maxSpeed: 60);
        leftTank.Steering = -1;
        rightTank.Steering = 1;
        fastTank.Throttle = 1;
        game.Advance(4, StepSeconds);
        var (leftAngle, rightAngle) = (360 - leftTank.Node.Angles.Y, rightTank.Node.Angles.Y);
        Assert.InRange(rightAngle / leftAngle, 0.99f, 1.01f);
        Assert.InRange(rightAngle, 150, 240);
        fastTank.Steering = 1;
        var minUpY = 1f;
        for (var i = 0; i < 200; i++)
        {
            game.Advance(StepSeconds, StepSeconds);
            minUpY = MathF.Min(minUpY, fastTank.Node.Up.Y);
        }
        Assert.InRange(minUpY, 0.95f, 1);
    }

    [Fact]
    public void Wheels_have_no_ground_contact_while_their_body_is_off()
    {
        using var game = GameHost.Start();
        var tank = TrackedTestDrive.CreateTank(GetGroundPosition(TestObjects.AddTerrain(static (_, _) => 5), 500, 500));
        var wheel = tank.Node.Find("Wheel")!.Get<Wheel>()!;
        game.Advance(1, StepSeconds);
        Assert.True(wheel.IsOnGround(out _));
        tank.Body.IsEnabled = tank.IsEnabled = false;
        game.Advance(StepSeconds, StepSeconds);
        Assert.False(wheel.IsOnGround(out _));
        tank.Body.IsEnabled = true;
        game.Advance(1, StepSeconds);
        Assert.True(wheel.IsOnGround(out _));
    }

    [Theory]
    [InlineData(20, 0, -0.01f, 0.01f)] // the brake holds the tank
    [InlineData(25, 1, 30, 200)] // the tank climbs easily
    [InlineData(40, 1, 2, 60)] // the tank climbs very slowly
    [InlineData(51, 1, -40, -10)] // too steep: the tank slides back
    public void Tank_holds_climbs_or_slides_depending_on_the_slope(float degrees, float throttle, float minDistance, float maxDistance)
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(TestObjects.CreateRampFunction(degrees));
        var tank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 500, 230) + Vector3.UnitY * 0.1f);
        tank.Node.Angles = new(-degrees, 0, 0);
        game.Advance(2, StepSeconds);
        var startZ = tank.Node.Position.Z;
        tank.Throttle = throttle;
        game.Advance(6, StepSeconds);
        Assert.InRange(tank.Node.Position.Z - startZ, minDistance, maxDistance);
    }

    [Fact]
    public void Car_keeps_to_its_top_speed_turns_equally_to_both_sides_and_holds_on_a_slope()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(TestObjects.CreateRampFunction(25));
        var car = WheeledTestDrive.CreateCar(GetGroundPosition(terrain, 500, 20));
        var parkedCar = WheeledTestDrive.CreateCar(GetGroundPosition(terrain, 400, 230) + Vector3.UnitY * 0.2f);
        parkedCar.Node.Angles = new(-25, 0, 0);
        var leftTank = WheeledTestDrive.CreateCar(GetGroundPosition(terrain, 300, 100));
        var rightTank = WheeledTestDrive.CreateCar(GetGroundPosition(terrain, 700, 100));
        leftTank.Steering = -1;
        rightTank.Steering = 1;
        car.Throttle = 1;
        game.Advance(2, StepSeconds);
        var restPosition = parkedCar.Node.Position;
        game.Advance(4, StepSeconds);
        Assert.InRange(car.Speed, 37, 43);
        Assert.InRange(rightTank.Node.Angles.Y / (360 - leftTank.Node.Angles.Y), 0.97f, 1.03f);
        Assert.True(Vector3.Distance(restPosition, parkedCar.Node.Position) < 0.01f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(120)]
    public void Robot_stops_at_a_wall(int framesPerSecond)
    {
        using var game = GameHost.Start();
        TestObjects.AddBox(new(0, 2, 41), new(40, 6, 2), "wall");
        var robot = TestRobot.CreateRobot(default);
        robot.Throttle = 1;
        var (maxPenetration, frameSeconds) = (0f, 1.0 / framesPerSecond);
        for (var i = 0; i < 8 * framesPerSecond; i++)
        {
            game.Advance(frameSeconds, frameSeconds);
            maxPenetration = MathF.Max(maxPenetration, robot.Node.Position.Z + 1.5f - 40);
        }
        Assert.InRange(maxPenetration, 0, 0.3f);
        Assert.InRange(robot.Node.Position.Z + 1.5f - 40, -0.05f, 0.05f);
        var previousTouchCount = robot.TouchCount;
        game.Advance(1, frameSeconds);
        Assert.InRange(robot.TouchCount - previousTouchCount, 48, 51);
        robot.Throttle = -1;
        game.Advance(3, frameSeconds);
        Assert.Equal((0, true), (robot.NearbyColliderCount, robot.Body.IsKinematic));
    }

    [Fact]
    public void Colliding_tanks_stay_level()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(static (_, _) => 5);
        var tank1 = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 500, 480));
        var tank2 = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 501, 520), heading: 180);
        tank1.Throttle = 1;
        tank2.Throttle = 1;
        var minGap = 99f;
        for (var i = 0; i < 400; i++)
        {
            game.Advance(StepSeconds, StepSeconds);
            minGap = MathF.Min(minGap, tank2.Node.Position.Z - tank1.Node.Position.Z);
        }
        Assert.InRange(minGap, 5.5f, 6.3f);
        Assert.InRange(MathF.Max(tank1.Node.Position.Y, tank2.Node.Position.Y), 4.9f, 5.1f);

        var tanks = Enumerable.Range(0, 12).Select(AddTankToCircle).ToArray();
        foreach (var tank in tanks) tank.Throttle = 1;
        game.Advance(12, StepSeconds);
        Assert.All(tanks, static tank => Assert.True(tank.Node.Up.Y > 0.9f));

        TrackedTestDrive AddTankToCircle(int i)
        {
            var angle = i * MathF.Tau / 12;
            var restPosition = GetGroundPosition(terrain, 500 + 60 * MathF.Sin(angle), 200 + 60 * MathF.Cos(angle));
            return TrackedTestDrive.CreateTank(restPosition, heading: i * 30 + 180);
        }
    }

    [Fact]
    public void Driving_distance_hardly_depends_on_the_frame_rate()
    {
        var endPositions = new[] { 30, 60, 120 }.Select(static framesPerSecond =>
        {
            using var game = GameHost.Start();
            var terrain = TestObjects.AddTerrain(static (_, _) => 5);
            var tank = TrackedTestDrive.CreateTank(GetGroundPosition(terrain, 500, 100));
            var frameSeconds = 1.0 / framesPerSecond;
            tank.Throttle = 1;
            game.Advance(3, frameSeconds);
            tank.Steering = 1;
            game.Advance(2, frameSeconds);
            tank.Steering = 0;
            game.Advance(3, frameSeconds);
            return tank.Node.Position;
        }).ToArray();
        Assert.True(
            Vector3.Distance(endPositions[0], endPositions[1]) < 1 && Vector3.Distance(endPositions[2], endPositions[1]) < 1,
            string.Join(' ', endPositions));
    }
}
