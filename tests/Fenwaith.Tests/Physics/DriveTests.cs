namespace Fenwaith.Tests;

public sealed class DriveTests
{
    private const double StepSeconds = 0.02;

    private static Vector3 On(Terrain ground, float x, float z) => new(x, ground.HeightAt(new(x, 0, z)), z);

    [Fact]
    public void Tank_stands_still_reaches_its_top_speed_and_stops()
    {
        using var game = GameHost.Start();
        var ground = TestObjects.Ground(static (_, _) => 5);
        var tank = TrackedTestDrive.Make(On(ground, 500, 300));
        game.Advance(2, StepSeconds);
        var place = tank.Node.Position;
        game.Advance(20, 0.1);
        Assert.True(Vector3.Distance(place, tank.Node.Position) < 0.001f);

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
        Assert.True(tank.MovesBackward);
    }

    [Fact]
    public void Tank_turns_equally_to_both_sides_and_stays_upright()
    {
        using var game = GameHost.Start();
        var ground = TestObjects.Ground(static (_, _) => 5);
        var left = TrackedTestDrive.Make(On(ground, 300, 500));
        var right = TrackedTestDrive.Make(On(ground, 700, 500));
        var fast = TrackedTestDrive.Make(On(ground, 500, 100), maxSpeed: 60);
        left.Steering = -1;
        right.Steering = 1;
        fast.Throttle = 1;
        game.Advance(4, StepSeconds);
        var (toLeft, toRight) = (360 - left.Node.Angles.Y, right.Node.Angles.Y);
        Assert.InRange(toRight / toLeft, 0.99f, 1.01f);
        Assert.InRange(toRight, 150, 240);
        fast.Steering = 1;
        var lowest = 1f;
        for (var i = 0; i < 200; i++)
        {
            game.Advance(StepSeconds, StepSeconds);
            lowest = MathF.Min(lowest, fast.Node.Up.Y);
        }
        Assert.InRange(lowest, 0.95f, 1);
    }

    [Fact]
    public void Wheels_have_no_ground_contact_while_their_body_is_off()
    {
        using var game = GameHost.Start();
        var tank = TrackedTestDrive.Make(On(TestObjects.Ground(static (_, _) => 5), 500, 500));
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
    public void Tank_holds_climbs_or_slides_depending_on_the_slope(float degrees, float throttle, float least, float most)
    {
        using var game = GameHost.Start();
        var ground = TestObjects.Ground(TestObjects.RampHeight(degrees));
        var tank = TrackedTestDrive.Make(On(ground, 500, 230) + Vector3.UnitY * 0.1f);
        tank.Node.Angles = new(-degrees, 0, 0);
        game.Advance(2, StepSeconds);
        var start = tank.Node.Position.Z;
        tank.Throttle = throttle;
        game.Advance(6, StepSeconds);
        Assert.InRange(tank.Node.Position.Z - start, least, most);
    }

    [Fact]
    public void Car_keeps_to_its_top_speed_turns_equally_to_both_sides_and_holds_on_a_slope()
    {
        using var game = GameHost.Start();
        var ground = TestObjects.Ground(TestObjects.RampHeight(25));
        var car = WheeledTestDrive.Make(On(ground, 500, 20));
        var parked = WheeledTestDrive.Make(On(ground, 400, 230) + Vector3.UnitY * 0.2f);
        parked.Node.Angles = new(-25, 0, 0);
        var left = WheeledTestDrive.Make(On(ground, 300, 100));
        var right = WheeledTestDrive.Make(On(ground, 700, 100));
        left.Steering = -1;
        right.Steering = 1;
        car.Throttle = 1;
        game.Advance(2, StepSeconds);
        var place = parked.Node.Position;
        game.Advance(4, StepSeconds);
        Assert.InRange(car.Speed, 37, 43);
        Assert.InRange(right.Node.Angles.Y / (360 - left.Node.Angles.Y), 0.97f, 1.03f);
        Assert.True(Vector3.Distance(place, parked.Node.Position) < 0.01f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(120)]
    public void Robot_stops_at_a_wall(int framesPerSecond)
    {
        using var game = GameHost.Start();
        TestObjects.Box(new(0, 2, 41), new(40, 6, 2), "wall");
        var robot = TestRobot.Make(default);
        robot.Throttle = 1;
        var (deepest, frame) = (0f, 1.0 / framesPerSecond);
        for (var i = 0; i < 8 * framesPerSecond; i++)
        {
            game.Advance(frame, frame);
            deepest = MathF.Max(deepest, robot.Node.Position.Z + 1.5f - 40);
        }
        Assert.InRange(deepest, 0, 0.3f);
        Assert.InRange(robot.Node.Position.Z + 1.5f - 40, -0.05f, 0.05f);
        var before = robot.TouchCount;
        game.Advance(1, frame);
        Assert.InRange(robot.TouchCount - before, 48, 51);
        robot.Throttle = -1;
        game.Advance(3, frame);
        Assert.Equal((0, true), (robot.NearbyCount, robot.Body.IsKinematic));
    }

    [Fact]
    public void Colliding_tanks_stay_level()
    {
        using var game = GameHost.Start();
        var ground = TestObjects.Ground(static (_, _) => 5);
        var one = TrackedTestDrive.Make(On(ground, 500, 480));
        var two = TrackedTestDrive.Make(On(ground, 501, 520), heading: 180);
        one.Throttle = 1;
        two.Throttle = 1;
        var closest = 99f;
        for (var i = 0; i < 400; i++)
        {
            game.Advance(StepSeconds, StepSeconds);
            closest = MathF.Min(closest, two.Node.Position.Z - one.Node.Position.Z);
        }
        Assert.InRange(closest, 5.5f, 6.3f);
        Assert.InRange(MathF.Max(one.Node.Position.Y, two.Node.Position.Y), 4.9f, 5.1f);

        var crowd = Enumerable.Range(0, 12).Select(InTheRing).ToArray();
        foreach (var tank in crowd) tank.Throttle = 1;
        game.Advance(12, StepSeconds);
        Assert.All(crowd, static tank => Assert.True(tank.Node.Up.Y > 0.9f));

        TrackedTestDrive InTheRing(int i)
        {
            var turn = i * MathF.Tau / 12;
            var place = On(ground, 500 + 60 * MathF.Sin(turn), 200 + 60 * MathF.Cos(turn));
            return TrackedTestDrive.Make(place, heading: i * 30 + 180);
        }
    }

    [Fact]
    public void Driving_distance_hardly_depends_on_the_frame_rate()
    {
        var ends = new[] { 30, 60, 120 }.Select(static framesPerSecond =>
        {
            using var game = GameHost.Start();
            var ground = TestObjects.Ground(static (_, _) => 5);
            var tank = TrackedTestDrive.Make(On(ground, 500, 100));
            var frame = 1.0 / framesPerSecond;
            tank.Throttle = 1;
            game.Advance(3, frame);
            tank.Steering = 1;
            game.Advance(2, frame);
            tank.Steering = 0;
            game.Advance(3, frame);
            return tank.Node.Position;
        }).ToArray();
        Assert.True(
            Vector3.Distance(ends[0], ends[1]) < 1 && Vector3.Distance(ends[2], ends[1]) < 1,
            string.Join(' ', ends));
    }
}
