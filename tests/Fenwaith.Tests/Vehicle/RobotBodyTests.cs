using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RobotBodyTests
{
    [Theory]
    [InlineData(10104)]
    [InlineData(10103)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Visible_gun_of_a_robot_points_at_its_target_even_on_remote_vehicles(int id)
    {
        using var field = new Battlefield();
        var bot = field.AddVehicle(WalkingDriveTests.GetTank(id), isMine: false);
        var copy = field.AddVehicle(WalkingDriveTests.GetTank(id), x: 540, isMine: false);
        field.Begin(bot, copy);
        var target = new Vector3(560, 12, 160);
        bot.IsAI = true;
        bot.ExternalTurretControl = true;
        bot.EnableExternalTurretRotation = true;
        bot.ExternalTargetPoint = target;
        field.Advance(12);
        var muzzle = Gun(bot);
        Assert.InRange(Rotations.DegreesBetween(muzzle.Forward, target - muzzle.Position), 0, 2f);

        copy.SetTurretLocalRotation(bot.GetTurretLocalRotation());
        copy.SetGunLocalRotation(bot.GetGunLocalRotation());
        Assert.InRange(Rotations.DegreesBetween(muzzle.Forward, Gun(copy).Forward), 0, 0.5f);

        static Node Gun(VehicleController vehicle) => vehicle.lod0_tank!.Find("joint_gunmantlet")!;
    }

    [Fact]
    public void Weapons_mounted_upside_down_aim_like_other_weapons()
    {
        using var field = new Battlefield();
        var robot = field.AddVehicle(WalkingDriveTests.GetTank(10104), isMine: false);
        field.Begin(robot);
        // Adds a second gun on a mount that is upside down.
        var (torso, arms) = (new Node("Torso"), new Node("Arms"));
        torso.Add(arms);
        robot.Node.Add(new Node("Mount", turn: new(0, 0, 180)) { torso });
        var weapon = new Weapon { TorsoJoint = torso, GunArmsJoint = arms, weaponOrientation = HubOrientation.UP };
        robot.WeaponHubs = [.. robot.WeaponHubs, new() { weapon = weapon }];
        robot.SetupWeaponJoints();
        var (turret, gun) = (Rotations.FromAngles(new(0, 50, 0)), Rotations.FromAngles(new(-12, 0, 0)));
        robot.SetTurretLocalRotation(turret);
        robot.SetGunLocalRotation(gun);
        var aim = Vector3.Transform(Vector3.UnitZ, robot.Node.Rotation * turret * gun);
        Assert.InRange(Rotations.DegreesBetween(arms.Forward, aim), 0, 0.1f);
        Assert.True(Rotations.AreAlmostEqual(turret, robot.GetTurretLocalRotation()));
        Assert.True(Rotations.AreAlmostEqual(gun, robot.GetGunLocalRotation()));
    }

    [Theory]
    [InlineData(10103)]
    [InlineData(10106)]
    public void Destroyed_robot_leaves_a_wreck_in_the_same_pose_or_nothing(int id)
    {
        using var field = new Battlefield();
        var model = WalkingDriveTests.GetTank(id);
        var robots = Enumerable.Range(0, 6)
            .Select(i => ScriptedDriver.Make(model, new(440 + 20 * i, 5, 150), isTeamA: i > 2))
            .ToArray();
        field.Advance(0.1);
        field.Begin([.. robots.Select(static robot => robot.Vehicle)]);
        foreach (var robot in robots) robot.Accel = 1;
        field.Advance(2);
        var places = robots.Select(static robot => robot.Node.Position).ToArray();
        var turret = Rotations.FromAngles(new(0, 70, 0));

        Dice.Seed(5);
        foreach (var robot in robots)
        {
            robot.Vehicle.SetTurretLocalRotation(turret);
            field.Battle.DestroyTank(robot.Node, robot.Vehicle, shooterTank: null);
        }
        field.Advance(2);

        // Bots are drawn one physics step late, so this allows for the distance covered in one step.
        Assert.All(robots.Zip(places), static pair => Assert.InRange(pair.First.Node.Position.Z - pair.Second.Z, -0.05f, 0.35f));
        var wrecks = robots.Where(static robot => robot.Vehicle.lod0_wreck!.IsOn).ToArray();
        Assert.InRange(wrecks.Length, 1, 5);
        Assert.All(wrecks, wreck =>
        {
            var joint = wreck.Vehicle.lod0_wreck!.Find("joint_turret")!;
            Assert.True(Rotations.AreAlmostEqual(turret, joint.LocalRotation));
        });
        Assert.All(robots.Except(wrecks), static robot => Assert.False(robot.Vehicle.GetColliders()!.IsOn));
    }

    [Fact]
    public void Robot_destroyed_in_the_air_far_away_leaves_no_invisible_collider()
    {
        using var field = new Battlefield();
        var robot = field.AddVehicle(WalkingDriveTests.GetTank(10103), isMine: false);
        field.Begin(robot);
        field.Battle.IsCanTurnCullOn = true;
        robot.Cull(isCull: true);
        var substitute = robot.Node.Find("CulledCollider")!;
        Assert.True(substitute.IsOn);
        robot.Node.Position += new Vector3(0, 9, 0);
        field.Battle.DestroyTank(robot.Node, robot, shooterTank: null);
        Assert.False(substitute.IsOn);
        Assert.Equal(5, robot.Node.Position.Y, tolerance: 0.1f);
    }
}
