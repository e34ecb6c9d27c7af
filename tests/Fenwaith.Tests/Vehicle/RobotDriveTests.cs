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
    public void Robot_reaches_its_top_speed_stops_reverses_and_turns_equally_both_ways(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId));
        battlefield.BeginBattle(robot);
        battlefield.Drive(4, accel: 1);
        Assert.InRange(MeasureDistance(0.5) / 0.5f * 3.6f / robot.Stats.MaxSpeed, 0.9f, 1.1f);

        battlefield.Drive(5, accel: 0);
        Assert.Equal(0, MeasureDistance(0.5), tolerance: 0.01f);
        battlefield.Drive(3, accel: -1);
        Assert.InRange(-MeasureDistance(0.5) / 0.5f * 3.6f / robot.Stats.MaxReverseSpeed, 0.9f, 1.1f);

        battlefield.Drive(5, accel: 0);
        var (rightTurnDegrees, leftTurnDegrees) = (MeasureTurn(1), MeasureTurn(-1));
        Assert.InRange(rightTurnDegrees, 25, 130);
        Assert.Equal(rightTurnDegrees, -leftTurnDegrees, tolerance: 2f);

        float MeasureDistance(double seconds)
        {
            var (startPosition, forward) = (robot.Node.Position, robot.Node.Forward);
            battlefield.Advance(seconds);
            return Vector3.Dot(robot.Node.Position - startPosition, forward);
        }

        float MeasureTurn(int direction)
        {
            var previousYaw = robot.Node.Angles.Y;
            battlefield.Drive(1, accel: 1, steer: direction);
            battlefield.Drive(0, accel: 0);
            var turnedDegrees = Angles.ToSigned(robot.Node.Angles.Y - previousYaw);
            battlefield.Advance(4);
            return turnedDegrees;
        }
    }

    [Theory]
    [InlineData(10105)]
    [InlineData(10106)]
    public void Robot_climbs_equally_fast_at_a_low_frame_rate(int tankId)
    {
        Assert.Equal(DriveUphill(framesPerSecond: 60), DriveUphill(framesPerSecond: 20), tolerance: 1f);

        float DriveUphill(int framesPerSecond)
        {
            using var battlefield = new Battlefield(TestObjects.CreateRampFunction(30));
            var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), z: 195);
            battlefield.BeginBattle(robot);
            battlefield.SetKey(Key.W, isDown: true);
            battlefield.Advance(8, 1.0 / framesPerSecond);
            return robot.Node.Position.Z;
        }
    }

    [Theory]
    [MemberData(nameof(RobotIds))]
    public void Bot_robot_follows_its_course_without_oscillating(int tankId)
    {
        using var battlefield = new Battlefield();
        var (bot, tracks) = SendBotAhead(battlefield, tankId);
        for (var i = 0; i < 100; i++)
        {
            var (previousYaw, courseAngle) = (bot.Node.Angles.Y, i * 0.003f);
            tracks.DesiredDirection = new(MathF.Sin(courseAngle), MathF.Cos(courseAngle));
            battlefield.Advance(Battlefield.StepSeconds);
            Assert.InRange(Angles.ToSigned(bot.Node.Angles.Y - previousYaw), -0.1f, 1.3f);
        }
    }

    [Fact]
    public void Bot_robot_turns_round_at_its_maximum_turning_speed()
    {
        using var battlefield = new Battlefield();
        var (bot, tracks) = SendBotAhead(battlefield, 10104);
        tracks.DesiredDirection = new(0.02f, 1); // a small course correction
        battlefield.Advance(Battlefield.StepSeconds);
        for (var i = 0; i < 10; i++)
        {
            // The bot's path leads straight ahead and keeps resetting the direction, so it has to be set again in each step.
            tracks.DesiredDirection = new(0, -1);
            battlefield.Advance(Battlefield.StepSeconds);
        }
        Assert.InRange(bot.Node.Angles.Y, 20, 25);
    }

    private static (VehicleController Bot, AITracksController Tracks) SendBotAhead(Battlefield battlefield, int tankId)
    {
        var bot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), isMine: false);
        Battlefield.EquipWeapons(bot, isAI: true);
        battlefield.BeginBattle(bot);
        var tracks = bot.Node.Get<AITracksController>()!;
        tracks.FollowNewPath([bot.Node.Position, bot.Node.Position + new Vector3(0, 0, 400)]);
        return (bot, tracks);
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Robot_slides_along_a_wall_hit_at_a_small_angle(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId));
        TestObjects.AddBox(new(520, 9, 300), new(2, 12, 400), "wall");
        battlefield.BeginBattle(robot);
        robot.Node.Rotation = Rotations.FromAngles(new(0, 18, 0));
        battlefield.Drive(9, accel: 1);
        Assert.True(robot.Node.Position.Z > 220, $"The robot is at {robot.Node.Position}.");
        Assert.InRange(robot.Node.Position.X, 510, 519);
    }

    [Theory]
    [InlineData(10204, "Wheel1", true)]
    [InlineData(10204, "Wheel2", false)]
    [InlineData(10209, "Ball1", true)]
    [InlineData(10209, "Ball1", false)]
    public void Wheels_and_balls_of_robots_turn_at_ground_speed(int tankId, string partName, bool isMine)
    {
        using var battlefield = new Battlefield(static (x, z) => 5 + 0.4f * MathF.Sin(x / 5) * MathF.Sin(z / 9));
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), isMine: isMine);
        var wheel = robot.IntactModel!.Find(partName)!;
        var radius = wheel.Position.Y - robot.Node.Position.Y;
        battlefield.BeginBattle(robot);
        if (isMine) battlefield.Drive(3, accel: 1);
        else robot.Node.Add(new RemoteMover { Drive = robot.ParametersController! });
        battlefield.Advance(1);
        for (var i = 0; i < 60; i++)
        {
            var (position, previousRotation) = (wheel.Position, wheel.LocalRotation);
            battlefield.Advance(Battlefield.StepSeconds);
            var turnedAngle = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(previousRotation, wheel.LocalRotation))));
            Assert.InRange(turnedAngle * radius / Vector3.Distance(position, wheel.Position), 0.9f, 1.1f);
            Assert.Equal(battlefield.Ground.HeightAt(wheel.Position) + radius, wheel.Position.Y, tolerance: 0.12f);
        }
    }

    [Fact]
    public void Robots_stay_on_the_ground_on_hills_and_among_rocks()
    {
        using var battlefield = new Battlefield(static (x, z) => 25 + 9 * MathF.Sin(x / 17) * MathF.Cos(z / 23) + 14 * MathF.Sin(x / 90));
        for (var rockIndex = 0; rockIndex < 36; rockIndex++)
            TestObjects.AddBox(GetGroundPosition(380 + rockIndex % 6 * 60, 380 + rockIndex / 6 * 60), new(8, 3, 8), "rock");
        var drivers = _robots
            .Select((model, i) =>
                ScriptedDriver.CreateVehicle(model, GetGroundPosition(410 + i % 5 * 60, 410 + i / 5 * 60), isTeamA: i % 2 == 0))
            .ToArray();
        battlefield.Advance(0.1);
        battlefield.BeginBattle([.. drivers.Select(static driver => driver.Vehicle)]);
        var random = new Random(7);
        for (var second = 0; second < 60; second++)
        {
            foreach (var driver in drivers)
            {
                driver.Throttle = random.Next(-1, 2);
                driver.Steering = random.Next(-1, 2);
            }
            battlefield.Advance(1);
            foreach (var driver in drivers)
            {
                Assert.InRange(driver.Node.Position.Y - battlefield.Ground.HeightAt(driver.Node.Position), -0.7f, 8);
                Assert.True(driver.Node.Up.Y > 0.5f, driver.Node.Name);
            }
        }

        Vector3 GetGroundPosition(float x, float z) => new(x, battlefield.Ground.HeightAt(new(x, 0, z)), z);
    }

    /// <summary>Moves a remote vehicle at 36 km/h, as if network updates were arriving.</summary>
    private sealed class RemoteMover : Component
    {
        public required TrackController Drive { get; init; }

        public override void OnFrame()
        {
            var position = Node.Position + Node.Forward * (10 * Clock.Delta);
            Node.Position = position with { Y = Terrain.Active!.HeightAt(position) };
            Drive.UpdateWheelsVisualOnly(Clock.Delta, 36, 0);
        }
    }
}
