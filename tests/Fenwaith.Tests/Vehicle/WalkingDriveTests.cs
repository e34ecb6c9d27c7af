using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class WalkingDriveTests
{
    public static TheoryData<int> WalkingRobotIds => [10104, 10194, 10110, 10207, 10304];

    [Theory]
    [MemberData(nameof(WalkingRobotIds))]
    public void Walking_robot_reaches_its_top_speed_without_sliding_feet_stops_reverses_and_turns(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        battlefield.Drive(3, accel: 1);
        Assert.Equal(robot.Stats.MaxSpeed, robot.CurrentSpeed, tolerance: 0.1f);
        Assert.Equal(500, robot.Node.Position.X, tolerance: 0.1f);
        Assert.Equal(5, robot.Node.Position.Y, tolerance: 0.05f);

        // While a foot is on the ground, it must move much less than the robot.
        var feet = new[] { robot.Node.Find("Foot1")!, robot.Node.Find("Foot2")! };
        var (slideDistance, walkedDistance) = (0f, 0f);
        for (var i = 0; i < 100; i++)
        {
            var previousPosition = robot.Node.Position;
            var previousPositions = feet.Select(static foot => foot.Position).ToArray();
            battlefield.Advance(Battlefield.StepSeconds);
            walkedDistance += Vector3.Distance(previousPosition, robot.Node.Position);
            slideDistance += feet.Select((foot, index) => Vector3.Distance(previousPositions[index], foot.Position)).Min();
            Assert.InRange(feet.Min(static foot => foot.Position.Y) - 5, 0.15f, 0.55f);
        }
        Assert.InRange(slideDistance / walkedDistance, 0, 0.12f);

        battlefield.Drive(4, accel: 0);
        Assert.Equal(0, robot.CurrentSpeed);
        battlefield.Drive(3, accel: -1);
        Assert.True(robot.isMovingBackward());
        Assert.Equal(robot.Stats.MaxReverseSpeed, robot.CurrentSpeed, tolerance: 0.1f);
        battlefield.Drive(3, accel: 0);
        var startYaw = robot.Node.Angles.Y;
        battlefield.Drive(0.7, accel: 0, steer: 1);
        Assert.InRange(Angles.ToSigned(robot.Node.Angles.Y - startYaw), 50, 100);
        Assert.True(robot.CurrentSpeed > 0, "The robot can't turn on the spot.");
    }

    [Theory]
    [MemberData(nameof(WalkingRobotIds))]
    public void Feet_do_not_slide_while_starting_turning_and_stopping(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        var footSoles = new[] { "Foot1", "Foot2" }.Select(foot => robot.Node.Find(foot)!.Find("Sole")!).ToArray();
        var slideDistance = 0f;
        for (var i = 0; i < 250; i++)
        {
            var previousPositions = footSoles.Select(static footSole => footSole.Position).ToArray();
            battlefield.Drive(Battlefield.StepSeconds, accel: i < 50 ? 1 : 0, steer: i is >= 50 and < 100 ? 1 : 0);
            slideDistance += footSoles.Select((footSole, foot) => GetSlideDistance(previousPositions[foot], footSole.Position)).Sum();
        }
        Assert.Equal(0, robot.CurrentSpeed);
        Assert.InRange(slideDistance, 0, 0.3f);

        static float GetSlideDistance(Vector3 startPosition, Vector3 endPosition) =>
            startPosition.Y < 5.01f && endPosition.Y < 5.01f ? Vector3.Distance(startPosition, endPosition) : 0;
    }

    [Fact]
    public void Walking_robot_that_stops_in_the_air_beyond_an_edge_still_falls()
    {
        using var battlefield = new Battlefield(static (x, _) => x < 480 ? 5 : 17);
        var robot = battlefield.AddVehicle(GetTank(10104));
        battlefield.BeginBattle(robot);
        battlefield.SetKey(Key.Q, isDown: true);
        while (robot.Node.Position.X > 477) battlefield.Advance(Battlefield.StepSeconds);
        battlefield.SetKey(Key.Q, isDown: false);
        Assert.InRange(robot.Node.Position.Y, 10, 17);
        battlefield.Advance(2);
        Assert.Equal(5, robot.Node.Position.Y, tolerance: 0.1f);
    }

    [Theory]
    [InlineData(10104, Key.E, 1)]
    [InlineData(10104, Key.Q, -1)]
    [InlineData(10103, Key.E, 1)]
    [InlineData(10106, Key.Q, -1)]
    public void Robot_strafes_relative_to_its_original_heading(int tankId, Key key, int direction)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        battlefield.SetKey(key, isDown: true);
        battlefield.Advance(3);
        Assert.InRange(direction * (robot.Node.Position.X - 500), 10, 60);
        Assert.Equal(direction * 90, Angles.ToSigned(robot.Node.Angles.Y), tolerance: 4f);
        battlefield.SetKey(key, isDown: false);
        var releasePosition = robot.Node.Position;
        battlefield.Advance(2);
        Assert.Equal(0, robot.CurrentSpeed);
        Assert.InRange(Vector3.Distance(releasePosition, robot.Node.Position), 0, 1.5f);
    }

    /// <summary>Pressing the strafe key and the forward key together must neither speed the robot up nor stop it.</summary>
    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10106)]
    public void Robot_walks_ahead_while_a_strafe_key_is_held(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        battlefield.SetKey(Key.E, isDown: true);
        battlefield.Drive(4, accel: 1);
        var startPosition = robot.Node.Position;
        battlefield.Advance(1);
        Assert.Equal(robot.Stats.MaxSpeed / 3.6f, robot.Node.Position.Z - startPosition.Z, tolerance: 1f);
        Assert.Equal(startPosition.X, robot.Node.Position.X, tolerance: 0.1f);
        battlefield.SetKey(Key.E, isDown: false);
        battlefield.Advance(0.1);
        Assert.Equal(robot.Stats.MaxSpeed, robot.CurrentSpeed, tolerance: 1f);
    }

    [Fact]
    public void Wall_does_not_turn_a_robot()
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(10110));
        TestObjects.AddBox(new(500, 9, 190), new(80, 14, 2), "wall").LocalAngles = new(0, 25, 0);
        battlefield.BeginBattle(robot);
        battlefield.Battle.PlayerControls.Setup(robot);
        battlefield.Battle.PlayerControls.EnableAndReleaseVehicle(); // releases the vehicle, which can't move before the battle starts
        battlefield.Drive(5, accel: 1);
        Assert.Equal(0, Angles.ToSigned(robot.Node.Angles.Y), tolerance: 0.1f);
    }

    [Theory]
    [InlineData(10103)]
    [InlineData(10104)]
    [InlineData(10209)]
    public void Robot_leaning_against_a_wall_stays_there_when_the_battle_ends(int tankId)
    {
        using var battlefield = new Battlefield((x, z) => 5 + 0.3f * MathF.Sin(x) * MathF.Sin(z));
        var robot = battlefield.AddVehicle(GetTank(tankId));
        TestObjects.AddBox(new(500, 7, 164), new(30, 20, 6), "wall");
        battlefield.BeginBattle(robot);
        battlefield.Battle.PlayerControls.Setup(robot);
        battlefield.Drive(3, accel: 1);
        var startPosition = robot.Node.Position;
        battlefield.Battle.PlayerControls.DisableAndHoldVehicle();
        battlefield.Drive(3, accel: 0);
        Assert.InRange(Vector3.Distance(startPosition, robot.Node.Position), 0, 0.5f);
    }

    [Fact]
    public void Robot_on_a_slope_leans_with_the_ground_and_keeps_its_feet_on_it()
    {
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(20));
        var robot = battlefield.AddVehicle(GetTank(10110), z: 195);
        battlefield.BeginBattle(robot);
        battlefield.Drive(4, accel: 1);
        Assert.Equal(70, Rotations.DegreesBetween(robot.Node.Forward, Vector3.UnitY), tolerance: 2f);
        Assert.Equal(battlefield.Ground.HeightAt(robot.Node.Position), robot.Node.Position.Y, tolerance: 0.35f);
        battlefield.Drive(3, accel: 0);
        Assert.Equal(battlefield.Ground.HeightAt(robot.Node.Position), robot.Node.Position.Y, tolerance: 0.05f);
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10108)]
    public void Wall_stops_a_robot_until_it_backs_off(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        TestObjects.AddBox(new(500, 9, 180), new(40, 12, 2), "wall");
        battlefield.BeginBattle(robot);
        battlefield.Drive(6, accel: 1);
        var stopZ = robot.Node.Position.Z;
        Assert.InRange(stopZ, 170, 179);
        Assert.False(robot.Node.Get<Body>()!.IsKinematic);
        battlefield.Drive(2, accel: 1);
        Assert.Equal(stopZ, robot.Node.Position.Z, tolerance: 0.3f);
        battlefield.Drive(4, accel: -1);
        Assert.True(robot.Node.Position.Z < stopZ - 3);
        Assert.True(robot.Node.Get<Body>()!.IsKinematic);
    }

    /// <summary>A robot that can't slide along walls gets trapped between rocks, where the way out is hardly ever straight ahead.</summary>
    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10105)]
    public void Robot_moves_slowly_along_a_slanting_wall(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        TestObjects.AddBox(new(500, 9, 180), new(60, 14, 2), "wall").LocalAngles = new(0, 45, 0);
        battlefield.BeginBattle(robot);
        battlefield.Drive(4, accel: 1);
        var startPosition = robot.Node.Position;
        battlefield.Drive(4, accel: 1);
        Assert.InRange(Vector3.Distance(startPosition, robot.Node.Position), 2, 8);
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10105)]
    public void Robot_stuck_in_a_corner_shows_no_speed(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        foreach (var direction in new[] { -1, 1 })
            TestObjects.AddBox(new(500 + 20 * direction, 9, 160), new(60, 14, 2)).LocalAngles = new(0, 45 * direction, 0);
        battlefield.BeginBattle(robot);
        battlefield.Drive(4, accel: 1);
        var startPosition = robot.Node.Position;
        battlefield.Drive(1, accel: 1);
        Assert.InRange(Vector3.Distance(startPosition, robot.Node.Position), 0, 0.1f);
        Assert.InRange(robot.CurrentSpeed, 0, 0.9f); // displayed as 0, because the screen shows whole km/h
    }

    [Fact]
    public void Thin_wall_stops_a_strafing_robot()
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(10104));
        TestObjects.AddBox(new(520, 6, 150), new(0.6f, 3, 120), "wall");
        battlefield.BeginBattle(robot);
        battlefield.SetKey(Key.E, isDown: true);
        battlefield.Advance(6);
        Assert.InRange(robot.Node.Position.X, 510, 520);
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    public void Robot_cannot_strafe_after_the_end_of_the_battle(int tankId)
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        battlefield.Battle.End.Finish(GameResultEnum.Victory);
        var startPosition = robot.Node.Position;
        battlefield.SetKey(Key.E, isDown: true);
        battlefield.Advance(4);
        Assert.InRange(Vector3.Distance(startPosition, robot.Node.Position), 0, 0.1f);
    }

    [Theory]
    [InlineData(10104, true, 0, 270)]
    [InlineData(10108, true, 0, 270)]
    [InlineData(10103, true, 1, 225)]
    [InlineData(10106, true, 1, 225)]
    [InlineData(10108, true, 1, 225)]
    [InlineData(10104, false, 0, 0)] // the profile was used on a tablet before, but now the player has a keyboard
    public void Analog_joystick_steers_a_robot_relative_to_the_camera(int tankId, bool isTouch, float steer, float heading)
    {
        using var battlefield = new Battlefield();
        UserSettings.Instance.Options.JoyType = JoyTypeEnum.Analog;
        Scenes.Root.Add(new Node("Camera", position: new(0, 50, 0), rotation: new(30, 90, 0)) { new Camera { IsMain = true } });
        var robot = battlefield.AddVehicle(GetTank(tankId));
        battlefield.BeginBattle(robot);
        Device.UsesTouch = isTouch; // only now, so that the keys simulate the joystick
        Assert.IsAssignableFrom<RobotParameters>(robot.ParametersController).ApplyJoystickSetting();
        battlefield.Drive(6, accel: -1, steer);
        Assert.True(robot.CurrentSpeed > 20);
        Assert.Equal(heading, robot.Node.Angles.Y, tolerance: 5f);
    }

    [Fact]
    public void Robot_turns_towards_its_aim_as_soon_as_the_analog_joystick_is_selected()
    {
        using var battlefield = new Battlefield();
        Device.UsesTouch = true;
        UserSettings.Instance.Options.JoyType = JoyTypeEnum.Digital;
        var (robot, optionsPanel) = (battlefield.AddVehicle(GetTank(10104)), new PanelOptionsuUI());
        battlefield.BeginBattle(robot);
        Scenes.Root.Add(new Node("Options") { optionsPanel });
        foreach (var isAnalog in new[] { true, false })
        {
            optionsPanel.Switch(SwitchOption.AnalogJoystick, isAnalog);
            Assert.Equal(isAnalog, robot.ParametersController!.HullFollowing!.IsEnabled);
        }
    }

    internal static Tank GetTank(int tankId) => Tanks.All.First(tank => tank.GetTankID() == tankId);
}
