using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AimingTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(20, 0)]
    [InlineData(0, -15)]
    public void Gun_reaches_its_target_at_its_rated_speed_even_on_slopes(float pitch, float roll)
    {
        using var field = new Battlefield();
        var tank = field.AddVehicle(Tanks.Mosquito, isMine: false);
        field.Begin(tank);
        tank.Node.Place(new(500, 20, 500), Rotations.FromAngles(new(pitch, 35, roll)));
        var target = tank.Node.ToWorld(new(80, 9, -5)); // a point to the right and slightly behind the vehicle, a little higher
        Assert.True(tank.CanPointAt(target));
        var seconds = 0.0;
        for (; seconds < 20 && Miss() > 0.2f; seconds += Battlefield.Step)
        {
            tank.RotateTurretAccordingToCamera((float)Battlefield.Step, target);
            tank.ElevateGunAccordingToHitPoint((float)Battlefield.Step, target);
        }
        var due = 93 / (400.0 / tank.WeaponRotationSpeedInSecs);
        Assert.InRange(seconds, due * 0.95, due * 1.1 + 0.3);

        float Miss() => Rotations.DegreesBetween(
            tank.GetJointGunMantlet()!.Forward, target - tank.GetJointGunMantlet()!.Position);
    }

    [Fact]
    public void Gun_stays_within_its_limits()
    {
        using var field = new Battlefield();
        var tank = field.AddVehicle(Tanks.Mosquito, isMine: false);
        field.Begin(tank);
        tank.WeaponRotationAngleMin = -30;
        tank.WeaponRotationAngleMax = 30;
        tank.WeaponElevationAngleUp = -15;
        tank.WeaponElevationAngleDown = 5;
        foreach (var (target, yaw, pitch) in new[]
        {
            (new Vector3(90, 90, 30), 30f, -15f),
            (new Vector3(-90, -90, 30), -30f, 5f),
        })
        {
            Assert.False(tank.CanPointAt(tank.Node.ToWorld(target)));
            for (var i = 0; i < 1000; i++)
            {
                tank.RotateTurretAccordingToCamera(0.02f, tank.Node.ToWorld(target));
                tank.ElevateGunAccordingToHitPoint(0.02f, tank.Node.ToWorld(target));
            }
            Assert.Equal(yaw, MathUtils.ClampAngleWithin180(tank.GetJointTurret()!.LocalAngles.Y), 0.1f);
            Assert.Equal(pitch, MathUtils.ClampAngleWithin180(tank.GetJointGunMantlet()!.LocalAngles.X), 0.1f);
        }
    }

    [Fact]
    public void Players_gun_follows_the_camera_and_a_bots_gun_its_target()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var bot = field.AddVehicle(Tanks.Reaper, x: 540, isMine: false);
        var eye = own.Node.Position + new Vector3(0, 10, 0);
        Scenes.Root.Add(new Node("Camera", at: eye, turn: new(12, 90, 0)) { new Camera { IsMain = true } });
        field.Begin(own, bot);
        bot.IsAI = true;
        bot.ExternalTurretControl = true;
        bot.EnableExternalTurretRotation = true;
        bot.ExternalTargetPoint = own.Node.Position;
        field.Advance(6);
        Assert.Equal(90, own.GetJointTurret()!.Angles.Y, 3f);
        Assert.Equal(270, bot.GetJointTurret()!.Angles.Y, 3f);
        Assert.True(Rotations.AreAlmostEqual(own.GetJointTurret()!.LocalRotation, own.GetTurretLocalRotation()));
    }

    [Theory]
    [InlineData("post")]
    [InlineData("friend")]
    [InlineData("enemy's wreck")]
    [InlineData("see-through enemy")]
    public void Gun_ignores_obstacles_between_camera_and_vehicle(string what)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var other = what == "post" ? null : field.AddVehicle(Tanks.Seth, z: 144, isMine: false, isTeamA: what == "friend");
        var eye = own.Node.Position + new Vector3(0, 4, -12);
        Scenes.Root.Add(new Node("Camera", at: eye, turn: new(4, 0, 0)) { new Camera { IsMain = true } });
        if (other == null)
        {
            var post = new Collider { Shape = ColliderShape.Box(1, 8, 1) };
            Scenes.Root.Add(new Node("Post", at: own.Node.Position + new Vector3(0, 4, -6)) { post });
        }
        field.Begin(other == null ? [own] : [own, other]);
        if (what == "enemy's wreck") field.Battle.HitTankByMine(other!, other!.CurrentHP);
        if (what == "see-through enemy") other!.Opacity = 0.3f;
        field.Advance(6);
        Assert.Equal(0, MathUtils.ClampAngleWithin180(own.GetJointTurret()!.Angles.Y), 3f);
    }
}
