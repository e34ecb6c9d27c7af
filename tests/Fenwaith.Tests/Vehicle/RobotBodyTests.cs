using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RobotBodyTests
{
    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Visible_gun_of_a_robot_points_at_its_target_even_on_remote_vehicles(int tankId)
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), isMine: false);
        var remoteVehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), x: 540, isMine: false);
        battlefield.BeginBattle(bot, remoteVehicle);
        var target = new Vector3(560, 12, 160);
        bot.IsAI = true;
        bot.Aiming.Bot.IsInControl = true;
        bot.Aiming.Bot.IsFollowingTarget = true;
        bot.Aiming.Bot.Target = target;
        battlefield.Advance(12);
        var gunNode = GetGunNode(bot);
        Assert.InRange(Rotations.DegreesBetween(gunNode.Forward, target - gunNode.Position), 0, 2f);

        remoteVehicle.Joints.RotateTurret(bot.Joints.TurretRotation);
        remoteVehicle.Joints.RotateGun(bot.Joints.GunRotation);
        Assert.InRange(Rotations.DegreesBetween(gunNode.Forward, GetGunNode(remoteVehicle).Forward), 0, 0.5f);

        static Node GetGunNode(VehicleController vehicle) => vehicle.IntactModel!.Find("joint_gunmantlet")!;
    }

    [Fact]
    public void Weapons_mounted_upside_down_aim_like_other_weapons()
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(10104), isMine: false);
        battlefield.BeginBattle(robot);
        // Adds a second gun on a mount that is upside down.
        var (torso, gunArms) = (new Node("Torso"), new Node("Arms"));
        torso.Add(gunArms);
        robot.Node.Add(new Node("Mount", rotation: new(0, 0, 180)) { torso });
        var weapon = new Weapon { TorsoJoint = torso, GunArmsJoint = gunArms, weaponOrientation = HubOrientation.UP };
        robot.Weapons.Mounts = [.. robot.Weapons.Mounts, new() { Weapon = weapon }];
        robot.Joints.FindWeaponJoints();
        var (turretRotation, gunRotation) = (Rotations.FromAngles(new(0, 50, 0)), Rotations.FromAngles(new(-12, 0, 0)));
        robot.Joints.RotateTurret(turretRotation);
        robot.Joints.RotateGun(gunRotation);
        var aimDirection = Vector3.Transform(Vector3.UnitZ, robot.Node.Rotation * turretRotation * gunRotation);
        Assert.InRange(Rotations.DegreesBetween(gunArms.Forward, aimDirection), 0, 0.1f);
        Assert.True(Rotations.AreAlmostEqual(turretRotation, robot.Joints.TurretRotation));
        Assert.True(Rotations.AreAlmostEqual(gunRotation, robot.Joints.GunRotation));
    }

    [Theory]
    [InlineData(10103)]
    [InlineData(10106)]
    public void Destroyed_robot_leaves_a_wreck_in_the_same_pose_or_nothing(int tankId)
    {
        using var battlefield = new Battlefield();
        var model = WalkingDriveTests.GetTank(tankId);
        var robots = Enumerable.Range(0, 6)
            .Select(i => ScriptedDriver.CreateVehicle(model, new(440 + 20 * i, 5, 150), isTeamA: i > 2))
            .ToArray();
        battlefield.Advance(0.1);
        battlefield.BeginBattle([.. robots.Select(static robot => robot.Vehicle)]);
        foreach (var robot in robots) robot.Throttle = 1;
        battlefield.Advance(2);
        var positions = robots.Select(static robot => robot.Node.Position).ToArray();
        var turretRotation = Rotations.FromAngles(new(0, 70, 0));

        Dice.Seed(5);
        foreach (var robot in robots)
        {
            robot.Vehicle.Joints.RotateTurret(turretRotation);
            battlefield.Battle.DestroyTank(robot.Node, robot.Vehicle, shooterNode: null);
        }
        battlefield.Advance(2);

        // Bots are drawn one physics step late. The tolerance includes the distance that they cover in that time.
        Assert.All(robots.Zip(positions), static pair => Assert.InRange(pair.First.Node.Position.Z - pair.Second.Z, -0.05f, 0.35f));
        var wrecks = robots.Where(static robot => robot.Vehicle.Wreck.Model!.IsOn).ToArray();
        Assert.InRange(wrecks.Length, 1, 5);
        Assert.All(wrecks, wreck =>
        {
            var joint = wreck.Vehicle.Wreck.Model!.Find("joint_turret")!;
            Assert.True(Rotations.AreAlmostEqual(turretRotation, joint.LocalRotation));
        });
        Assert.All(robots.Except(wrecks), static robot => Assert.False(robot.Vehicle.GetColliders()!.IsOn));
    }

    [Fact]
    public void Robot_destroyed_in_the_air_far_away_leaves_no_invisible_collider()
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(10103), isMine: false);
        battlefield.BeginBattle(robot);
        battlefield.Battle.IsCanTurnCullOn = true;
        robot.Visibility.Update(isFar: true);
        var simpleCollider = robot.Node.Find("CulledCollider")!;
        Assert.True(simpleCollider.IsOn);
        robot.Node.Position += new Vector3(0, 9, 0);
        battlefield.Battle.DestroyTank(robot.Node, robot, shooterNode: null);
        Assert.False(simpleCollider.IsOn);
        Assert.Equal(5, robot.Node.Position.Y, tolerance: 0.1f);
    }
}
