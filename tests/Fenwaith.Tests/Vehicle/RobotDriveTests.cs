using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests driving behaviour that all robots share.</summary>
public sealed class RobotDriveTests
{
    private static readonly Tank[] _robots =
        [.. Tanks.All.Where(static tank => tank.Kind is not (VehicleKind.Tracked or VehicleKind.Wheeled))];

    public static TheoryData<int> RobotIds => [.. _robots.Select(static tank => tank.GetTankID())];

    [Theory]
    [MemberData(nameof(RobotIds))]
    public void Robot_reaches_its_top_speed_stops_reverses_and_turns_equally_both_ways(int id)
    {
        using var field = new Battlefield();
        var robot = field.AddVehicle(WalkingDriveTests.GetTank(id));
        field.Begin(robot);
        field.Drive(4, accel: 1);
        Assert.InRange(MetresIn(0.5) / 0.5f * 3.6f / robot.maxSpeed, 0.9f, 1.1f);

        field.Drive(5, accel: 0);
        Assert.Equal(0, MetresIn(0.5), tolerance: 0.01f);
        field.Drive(3, accel: -1);
        Assert.InRange(-MetresIn(0.5) / 0.5f * 3.6f / robot.maxReverseSpeed, 0.9f, 1.1f);

        field.Drive(5, accel: 0);
        var (right, left) = (Turn(1), Turn(-1));
        Assert.InRange(right, 25, 130);
        Assert.Equal(right, -left, tolerance: 2f);

        float MetresIn(double seconds)
        {
            var (from, ahead) = (robot.Node.Position, robot.Node.Forward);
            field.Advance(seconds);
            return Vector3.Dot(robot.Node.Position - from, ahead);
        }

        float Turn(int side)
        {
            var before = robot.Node.Angles.Y;
            field.Drive(1, accel: 1, steer: side);
            field.Drive(0, accel: 0);
            var turned = MathUtils.ClampAngleWithin180(robot.Node.Angles.Y - before);
            field.Advance(4);
            return turned;
        }
    }

    [Theory]
    [InlineData(10105)]
    [InlineData(10106)]
    public void Robot_climbs_equally_fast_at_a_low_frame_rate(int id)
    {
        Assert.Equal(WayUp(framesPerSecond: 60), WayUp(framesPerSecond: 20), tolerance: 1f);

        float WayUp(int framesPerSecond)
        {
            using var field = new Battlefield(TestObjects.RampHeight(30));
            var robot = field.AddVehicle(WalkingDriveTests.GetTank(id), z: 195);
            field.Begin(robot);
            field.SetKey(Key.W, isDown: true);
            field.Advance(8, 1.0 / framesPerSecond);
            return robot.Node.Position.Z;
        }
    }

    [Theory]
    [MemberData(nameof(RobotIds))]
    public void Bot_robot_follows_its_course_without_oscillating(int id)
    {
        using var field = new Battlefield();
        var (bot, driver) = SendAhead(field, id);
        for (var i = 0; i < 100; i++)
        {
            var (before, bend) = (bot.Node.Angles.Y, i * 0.003f);
            driver.Course = new(MathF.Sin(bend), MathF.Cos(bend));
            field.Advance(Battlefield.Step);
            Assert.InRange(MathUtils.ClampAngleWithin180(bot.Node.Angles.Y - before), -0.1f, 1.3f);
        }
    }

    [Fact]
    public void Bot_robot_turns_round_at_its_maximum_turning_speed()
    {
        using var field = new Battlefield();
        var (bot, driver) = SendAhead(field, 10104);
        driver.Course = new(0.02f, 1); // a small course correction
        field.Advance(Battlefield.Step);
        for (var i = 0; i < 10; i++)
        {
            driver.Course = new(0, -1); // set in each step, because the bot's path leads straight ahead
            field.Advance(Battlefield.Step);
        }
        Assert.InRange(bot.Node.Angles.Y, 20, 25);
    }

    private static (VehicleController Bot, AITracksController Driver) SendAhead(Battlefield field, int id)
    {
        var bot = field.AddVehicle(WalkingDriveTests.GetTank(id), isMine: false);
        Battlefield.Arm(bot, isAI: true);
        field.Begin(bot);
        var driver = bot.Node.Get<AITracksController>()!;
        driver.FollowNewPath([bot.Node.Position, bot.Node.Position + new Vector3(0, 0, 400)]);
        return (bot, driver);
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Robot_slides_along_a_wall_hit_at_a_small_angle(int id)
    {
        using var field = new Battlefield();
        var robot = field.AddVehicle(WalkingDriveTests.GetTank(id));
        TestObjects.Box(new(520, 9, 300), new(2, 12, 400), "wall");
        field.Begin(robot);
        robot.Node.Rotation = Rotations.FromAngles(new(0, 18, 0));
        field.Drive(9, accel: 1);
        Assert.True(robot.Node.Position.Z > 220, $"The robot is at {robot.Node.Position}.");
        Assert.InRange(robot.Node.Position.X, 510, 519);
    }

    [Theory]
    [InlineData(10204, "Wheel1", true)]
    [InlineData(10204, "Wheel2", false)]
    [InlineData(10209, "Ball1", true)]
    [InlineData(10209, "Ball1", false)]
    public void Wheels_and_balls_of_robots_turn_at_ground_speed(int id, string part, bool isMine)
    {
        using var field = new Battlefield(static (x, z) => 5 + 0.4f * MathF.Sin(x / 5) * MathF.Sin(z / 9));
        var robot = field.AddVehicle(WalkingDriveTests.GetTank(id), isMine: isMine);
        var wheel = robot.lod0_tank!.Find(part)!;
        var radius = wheel.Position.Y - robot.Node.Position.Y;
        field.Begin(robot);
        if (isMine) field.Drive(3, accel: 1);
        else robot.Node.Add(new Network { Drive = robot.ParametersController! });
        field.Advance(1);
        for (var i = 0; i < 60; i++)
        {
            var (place, before) = (wheel.Position, wheel.LocalRotation);
            field.Advance(Battlefield.Step);
            var turned = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(before, wheel.LocalRotation))));
            Assert.InRange(turned * radius / Vector3.Distance(place, wheel.Position), 0.9f, 1.1f);
            Assert.Equal(field.Ground.HeightAt(wheel.Position) + radius, wheel.Position.Y, tolerance: 0.12f);
        }
    }

    [Fact]
    public void Robots_stay_on_the_ground_on_hills_and_among_rocks()
    {
        using var field = new Battlefield(static (x, z) => 25 + 9 * MathF.Sin(x / 17) * MathF.Cos(z / 23) + 14 * MathF.Sin(x / 90));
        for (var place = 0; place < 36; place++)
            TestObjects.Box(GetGroundPosition(380 + place % 6 * 60, 380 + place / 6 * 60), new(8, 3, 8), "rock");
        var drivers = _robots
            .Select((model, i) => ScriptedDriver.Make(model, GetGroundPosition(410 + i % 5 * 60, 410 + i / 5 * 60), isTeamA: i % 2 == 0))
            .ToArray();
        field.Advance(0.1);
        field.Begin([.. drivers.Select(static driver => driver.Vehicle)]);
        var dice = new Random(7);
        for (var second = 0; second < 60; second++)
        {
            foreach (var driver in drivers)
            {
                driver.Accel = dice.Next(-1, 2);
                driver.Steer = dice.Next(-1, 2);
            }
            field.Advance(1);
            foreach (var driver in drivers)
            {
                Assert.InRange(driver.Node.Position.Y - field.Ground.HeightAt(driver.Node.Position), -0.7f, 8);
                Assert.True(driver.Node.Up.Y > 0.5f, driver.Node.Name);
            }
        }

        Vector3 GetGroundPosition(float x, float z) => new(x, field.Ground.HeightAt(new(x, 0, z)), z);
    }

    /// <summary>Moves a remote vehicle at 36 km/h, as if network updates were arriving.</summary>
    private sealed class Network : Component
    {
        public required TrackController Drive { get; init; }

        public override void Frame()
        {
            var place = Node.Position + Node.Forward * (10 * Clock.Delta);
            Node.Position = place with { Y = Terrain.Active!.HeightAt(place) };
            Drive.UpdateWheelsVisualOnly(Clock.Delta, 36, 0);
        }
    }
}
