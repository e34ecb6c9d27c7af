using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RocketTests
{
    private const float RocketSpeed = 100;

    [Theory]
    [InlineData(25, 0, 60)]
    [InlineData(60, 0, 30)]
    [InlineData(120, 14, 60)]
    [InlineData(250, 20, 120)]
    public void Rocket_follows_and_hits_a_moving_target(float distance, float targetSpeed, int framesPerSecond)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito, z: 100);
        var target = battlefield.AddVehicle(Tanks.Reaper, z: 100 + distance, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, target);
        target.Stats.RicochetChance = 0;
        var rocket = FireRocket(ownVehicle, target);
        for (var i = 0; i < 12 * framesPerSecond && target.CurrentHP == target.MaxHP; i++)
        {
            target.Node.Position += new Vector3(targetSpeed / framesPerSecond, 0, 0);
            battlefield.Advance(0.9 / framesPerSecond, 1.0 / framesPerSecond);
        }
        Assert.Equal(target.MaxHP - 50, target.CurrentHP);
        battlefield.Advance(3);
        Assert.False(rocket.Node.IsOn);
    }

    [Fact]
    public void Rocket_loses_a_target_that_teleports_but_still_flies_to_a_destroyed_one()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito, z: 100);
        var teleportingEnemy = battlefield.AddVehicle(Tanks.Reaper, z: 300, isMine: false, isTeamA: false);
        var dyingEnemy = battlefield.AddVehicle(Tanks.Reaper, x: 540, z: 300, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, teleportingEnemy, dyingEnemy);
        var (firstRocket, secondRocket) = (FireRocket(ownVehicle, teleportingEnemy), FireRocket(ownVehicle, dyingEnemy));
        battlefield.Advance(0.5);
        PoolManager.Instance.VehicleIsTeleporting(teleportingEnemy);
        teleportingEnemy.Node.Position += new Vector3(0, 0, 300);
        dyingEnemy.CurrentHP = 0;
        Assert.Equal((null, dyingEnemy), (firstRocket.targetVehicle, secondRocket.targetVehicle));
        battlefield.Advance(6);
        Assert.Equal(teleportingEnemy.MaxHP, teleportingEnemy.CurrentHP);
        Assert.InRange(firstRocket.Node.Position.Z, 290, 310); // the rocket hits the position from which its target teleported
        Assert.InRange(secondRocket.Node.Position.Z, 100, 290);
    }

    [Fact]
    public void Rocket_explodes_on_the_water_surface()
    {
        using var battlefield = new Battlefield();
        Scenes.Root.Add(new Node("River") { new Liquid { Level = 6 } });
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito, z: 100);
        battlefield.BeginBattle(ownVehicle);
        var rocket = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var tubeNode = new Node("Tube", position: ownVehicle.Node.Position + new Vector3(0, 3, 0));
        rocket.Setup(ownVehicle, tubeNode, RocketSpeed, ownVehicle.Node.Position + new Vector3(0, 0, 100));
        while (rocket is { Node.IsOn: true, Visual.Node.IsOn: true }) battlefield.Advance(0.02);
        List<Explosion> explosions = [];
        Scenes.Root.GetBelow(explosions);
        var splash = explosions.Single(static explosion => explosion.Node is { IsOn: true, Name: "WaterHit" }).Node;
        Assert.Equal(200, splash.Position.Z, tolerance: 3f);
    }

    [Fact]
    public void Target_is_locked_after_three_seconds_in_the_crosshair()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var firstEnemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        var secondEnemy = battlefield.AddVehicle(Tanks.Reaper, x: 510, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, firstEnemy, secondEnemy);
        battlefield.AimAt(ownVehicle, firstEnemy.Node.Position);
        var rocketLocking = new RocketLocking();
        ownVehicle.Node.Add(rocketLocking);
        rocketLocking.Setup(isAi: false, isMine: true);

        rocketLocking.OnEnemyUnderCrosshair(firstEnemy);
        battlefield.Advance(2.9);
        rocketLocking.OnCrosshairLeft(firstEnemy);
        Assert.Equal((LockState.unlock, null), (rocketLocking.lockState, rocketLocking.locketVehicle));

        rocketLocking.OnEnemyUnderCrosshair(firstEnemy);
        battlefield.Advance(3.1);
        rocketLocking.OnCrosshairLeft(firstEnemy);
        Assert.Equal((LockState.locked, firstEnemy), (rocketLocking.lockState, rocketLocking.locketVehicle));

        rocketLocking.OnEnemyUnderCrosshair(secondEnemy);
        Assert.Equal(LockState.unlock, rocketLocking.lockState);
        rocketLocking.OnEnemyUnderCrosshair(secondEnemy);
        Assert.Equal((LockState.locking, secondEnemy), (rocketLocking.lockState, rocketLocking.locketVehicle));
        secondEnemy.CurrentHP = 0;
        battlefield.Advance(0.1);
        Assert.Equal(LockState.unlock, rocketLocking.lockState);
    }

    private static RocketShell FireRocket(VehicleController ownVehicle, VehicleController target)
    {
        var rocket = (RocketShell)PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var tubeNode = new Node("Tube", position: ownVehicle.Node.Position + new Vector3(0, 3, 0), rotation: new(-20, 0, 0));
        var weapon = new Weapon { shellDamageMin = 50, shellDamageMax = 50 };
        rocket.Setup(ownVehicle, tubeNode, RocketSpeed, target.LockPosition, weapon);
        rocket.Guide(target);
        return rocket;
    }
}
