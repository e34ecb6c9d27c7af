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
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito, isMine: false);
        battlefield.BeginBattle(vehicle);
        vehicle.Node.Place(new(500, 20, 500), Rotations.FromAngles(new(pitch, 35, roll)));
        var target = vehicle.Node.ToWorld(new(80, 9, -5)); // a point to the right and slightly behind the vehicle, a little higher
        Assert.True(vehicle.Aiming.Turret.CanPointAt(target));
        var seconds = 0.0;
        for (; seconds < 20 && GetAimError() > 0.2f; seconds += Battlefield.StepSeconds)
        {
            vehicle.Aiming.Turret.RotateTurret(target, (float)Battlefield.StepSeconds);
            vehicle.Aiming.Turret.ElevateGun(target, (float)Battlefield.StepSeconds);
        }
        var expectedSeconds = 93 / (400.0 / vehicle.Stats.TurretTurnSeconds);
        Assert.InRange(seconds, expectedSeconds * 0.95, expectedSeconds * 1.1 + 0.3);

        float GetAimError() => Rotations.DegreesBetween(
            vehicle.Joints.Mantlet!.Forward, target - vehicle.Joints.Mantlet!.Position);
    }

    [Fact]
    public void Gun_stays_within_its_limits()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito, isMine: false);
        battlefield.BeginBattle(vehicle);
        vehicle.Stats.MinTurretYaw = -30;
        vehicle.Stats.MaxTurretYaw = 30;
        vehicle.Aiming.Turret.MinPitch = -15;
        vehicle.Aiming.Turret.MaxPitch = 5;
        foreach (var (target, yaw, pitch) in new[]
        {
            (new Vector3(90, 90, 30), 30f, -15f),
            (new Vector3(-90, -90, 30), -30f, 5f),
        })
        {
            Assert.False(vehicle.Aiming.Turret.CanPointAt(vehicle.Node.ToWorld(target)));
            for (var i = 0; i < 1000; i++)
            {
                vehicle.Aiming.Turret.RotateTurret(vehicle.Node.ToWorld(target), 0.02f);
                vehicle.Aiming.Turret.ElevateGun(vehicle.Node.ToWorld(target), 0.02f);
            }
            Assert.Equal(yaw, Angles.ToSigned(vehicle.Joints.Turret!.LocalAngles.Y), 0.1f);
            Assert.Equal(pitch, Angles.ToSigned(vehicle.Joints.Mantlet!.LocalAngles.X), 0.1f);
        }
    }

    [Fact]
    public void Players_gun_follows_the_camera_and_a_bots_gun_its_target()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var bot = battlefield.AddVehicle(Tanks.Reaper, x: 540, isMine: false);
        var cameraPosition = ownVehicle.Node.Position + new Vector3(0, 10, 0);
        Scenes.Root.Add(new Node("Camera", position: cameraPosition, rotation: new(12, 90, 0)) { new Camera { IsMain = true } });
        battlefield.BeginBattle(ownVehicle, bot);
        bot.IsAI = true;
        bot.Aiming.Bot.IsInControl = true;
        bot.Aiming.Bot.IsFollowingTarget = true;
        bot.Aiming.Bot.Target = ownVehicle.Node.Position;
        battlefield.Advance(6);
        Assert.Equal(90, ownVehicle.Joints.Turret!.Angles.Y, 3f);
        Assert.Equal(270, bot.Joints.Turret!.Angles.Y, 3f);
        Assert.True(Rotations.AreAlmostEqual(ownVehicle.Joints.Turret!.LocalRotation, ownVehicle.Joints.TurretRotation));
    }

    [Theory]
    [InlineData("post")]
    [InlineData("friend")]
    [InlineData("enemy's wreck")]
    [InlineData("see-through enemy")]
    public void Gun_ignores_obstacles_between_camera_and_vehicle(string obstacle)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var otherVehicle = obstacle == "post"
            ? null
            : battlefield.AddVehicle(Tanks.Seth, z: 144, isMine: false, isTeamA: obstacle == "friend");
        var cameraPosition = ownVehicle.Node.Position + new Vector3(0, 4, -12);
        Scenes.Root.Add(new Node("Camera", position: cameraPosition, rotation: new(4, 0, 0)) { new Camera { IsMain = true } });
        if (otherVehicle == null)
        {
            var postCollider = new Collider { Shape = ColliderShape.Box(1, 8, 1) };
            Scenes.Root.Add(new Node("Post", position: ownVehicle.Node.Position + new Vector3(0, 4, -6)) { postCollider });
        }
        battlefield.BeginBattle(otherVehicle == null ? [ownVehicle] : [ownVehicle, otherVehicle]);
        if (obstacle == "enemy's wreck") battlefield.Battle.Damage.HitByHazard(otherVehicle!, otherVehicle!.CurrentHP, DamageKind.Mine);
        if (obstacle == "see-through enemy") otherVehicle!.Models.Opacity = 0.3f;
        battlefield.Advance(6);
        Assert.Equal(0, Angles.ToSigned(ownVehicle.Joints.Turret!.Angles.Y), 3f);
    }
}
