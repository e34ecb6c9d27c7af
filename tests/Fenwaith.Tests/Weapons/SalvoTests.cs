using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SalvoTests
{
    [Theory]
    [InlineData(10, false, 7)]
    [InlineData(2, false, 0)]
    [InlineData(10, true, 7)]
    public void Single_trigger_pull_fires_a_salvo_while_rockets_last(int capacity, bool isLocked, int remainingRockets)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        Battlefield.EquipWeapons(ownVehicle);
        var launcher = ownVehicle.Weapons.RocketLauncher!;
        launcher.Capacity = capacity;
        launcher.numberRocketShell = 3;
        launcher.timeBetweenRocketShell = 0.5f;
        launcher.shellReloadTime = 20;
        launcher.shellDamageMin = 40;
        launcher.shellDamageMax = 40;
        enemy.Stats.RicochetChance = 0;
        var aimOffset = isLocked ? new Vector3(30, 5, 0) : new(0, 0.8f, 0); // the player doesn't have to aim at a locked enemy
        battlefield.AimAt(ownVehicle, enemy.Node.Position + aimOffset);
        if (isLocked)
        {
            ownVehicle.rocketLocking!.SetLock(LockState.locked, enemy);
        }

        ownVehicle.Weapons.Fire(WeaponType.rocket);
        battlefield.Advance(0.1);
        Assert.Equal(capacity - 1, launcher.Capacity);
        battlefield.Advance(15);
        ownVehicle.Weapons.StopFire();
        Assert.Equal(remainingRockets, launcher.Capacity);
        Assert.True(enemy.CurrentHP < enemy.MaxHP);
    }

    [Fact]
    public void Lock_marker_stays_on_the_enemy_and_disappears_with_the_last_rocket()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var (ownVehicle, enemy, lockMarker) = LookAtEnemy(battlefield);
        var launcher = ownVehicle.Weapons.RocketLauncher!;
        while (ownVehicle.rocketLocking!.lockState == LockState.unlock) battlefield.Advance(Battlefield.StepSeconds);
        battlefield.Advance(0.4);
        Assert.False(lockMarker.IsOn); // no marker yet, because the crosshair may only be passing over the enemy
        battlefield.Advance(5);
        battlefield.MovePointer(new(20, 0));
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.Equal(
            0, Vector3.Distance(Scenes.MainCamera!.ToScreen(enemy.LockPosition) with { Z = 0 }, lockMarker.Position), tolerance: 0.1f);

        launcher.numberRocketShell = 1;
        launcher.shellReloadTime = 1;
        foreach (var remainingRockets in new[] { 1, 0 })
        {
            Assert.True(lockMarker.IsOn);
            launcher.Capacity = remainingRockets + 1;
            ownVehicle.Weapons.Fire(WeaponType.rocket);
            battlefield.Advance(0.1);
            ownVehicle.Weapons.StopFire();
            battlefield.Advance(2);
            Assert.Equal(remainingRockets, launcher.Capacity);
        }
        Assert.False(lockMarker.IsOn);
    }

    [Fact]
    public void Lock_marker_disappears_at_once_when_the_player_teleports_past_the_enemy()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var (ownVehicle, enemy, lockMarker) = LookAtEnemy(battlefield);
        battlefield.Advance(5);
        Assert.True(lockMarker.IsOn);
        ownVehicle.Node.Position = enemy.Node.Position + new Vector3(0, 0, 60);
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.False(lockMarker.IsOn);
    }

    private static (VehicleController OwnVehicle, VehicleController Enemy, Node LockMarker) LookAtEnemy(Battlefield battlefield)
    {
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        Battlefield.EquipWeapons(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        battlefield.PlayerCamera.OpenSniperView(enemy.LockPosition);
        return (ownVehicle, enemy, GameGuiManager.Instance!.ControlPanel.lockImage);
    }

    [Fact]
    public void Bot_can_raise_its_shield_against_a_guided_rocket()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var bot = battlefield.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, bot);
        Battlefield.EquipWeapons(ownVehicle);
        Battlefield.EquipWeapons(bot, isAI: true);
        bot.aiController!.StartBot();
        var launcher = ownVehicle.Weapons.RocketLauncher!;
        launcher.Capacity = 60;
        launcher.shellDamageMin = 0;
        launcher.shellDamageMax = 0;
        ownVehicle.rocketLocking!.SetLock(LockState.locked, bot);
        ownVehicle.Weapons.Fire(WeaponType.rocket);
        for (var step = 0; step < 5000 && !bot.EnergyShield.IsRaised; step++) battlefield.Advance(Battlefield.StepSeconds);
        Assert.True(bot.EnergyShield.IsRaised);
    }

    [Fact]
    public void Holding_the_rocket_trigger_while_aiming_at_the_sky_fires_no_rocket()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        Battlefield.EquipWeapons(ownVehicle);
        var launcher = ownVehicle.Weapons.RocketLauncher!;
        launcher.Capacity = 10;
        launcher.numberRocketShell = 3;
        battlefield.AimAt(ownVehicle, ownVehicle.Node.Position + new Vector3(0, 90, 100));
        ownVehicle.Weapons.Fire(WeaponType.rocket);
        battlefield.Advance(5);
        Assert.Equal(10, launcher.Capacity);
    }

    [Fact]
    public void Rockets_of_remote_vehicles_start_from_the_tubes_that_fired_them()
    {
        using var battlefield = new Battlefield();
        var remoteVehicle = battlefield.AddVehicle(Tanks.Trident, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        battlefield.BeginBattle(remoteVehicle, enemy);
        Battlefield.EquipWeapons(remoteVehicle);
        var launcher = remoteVehicle.Weapons.RocketLauncher!;
        launcher.Capacity = 9;
        remoteVehicle.Weapons.Replay.FireRocket(enemy.Node.Position, routeIndex: 0, tubeIndex: 5);
        remoteVehicle.Weapons.Replay.FireRocket(enemy.LockPosition, routeIndex: 0, tubeIndex: 2, enemy);
        remoteVehicle.Weapons.Replay.FireRocket(enemy.Node.Position, routeIndex: 0, tubeIndex: 99);
        List<RocketShell> rockets = [];
        Scenes.Find("Temp")!.GetBelow(rockets);
        rockets.RemoveAll(static rocket => !rocket.Node.IsOn);
        Assert.Equal([(5, null), (2, enemy)], rockets.Select(rocket => (GetTubeIndex(rocket), rocket.targetVehicle)));
        Assert.Equal(7, launcher.Capacity);

        int GetTubeIndex(RocketShell rocket) => Enumerable.Range(0, launcher.shellLaunchers.Count)
            .MinBy(tube => Vector3.Distance(launcher.shellLaunchers[tube].shellLauncher!.Position, rocket.Node.Position));
    }
}
