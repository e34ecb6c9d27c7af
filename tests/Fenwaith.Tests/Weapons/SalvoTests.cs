using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SalvoTests
{
    [Theory]
    [InlineData(10, false, 7)]
    [InlineData(2, false, 0)]
    [InlineData(10, true, 7)]
    public void Single_trigger_pull_fires_a_salvo_while_rockets_last(int capacity, bool isLocked, int left)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        Battlefield.Arm(own);
        var launcher = own.GetSecondaryWeapon()!;
        launcher.Capacity = capacity;
        launcher.numberRocketShell = 3;
        launcher.timeBetweenRocketShell = 0.5f;
        launcher.shellReloadTime = 20;
        launcher.shellDamageMin = 40;
        launcher.shellDamageMax = 40;
        enemy.Ricochet = 0;
        var beside = isLocked ? new Vector3(30, 5, 0) : new(0, 0.8f, 0); // the player doesn't have to aim at a locked enemy
        field.Aim(own, enemy.Node.Position + beside);
        if (isLocked)
        {
            own.rocketLocking!.lockState = LockState.locked;
            own.rocketLocking.locketVehicle = enemy;
        }

        own.Fire(WeaponType.rocket);
        field.Advance(0.1);
        Assert.Equal(capacity - 1, launcher.Capacity);
        field.Advance(15);
        own.StopFire();
        Assert.Equal(left, launcher.Capacity);
        Assert.True(enemy.CurrentHP < enemy.MaxHP);
    }

    [Fact]
    public void Lock_marker_stays_on_the_enemy_and_disappears_with_the_last_rocket()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var (own, enemy, mark) = LookAtEnemy(field);
        var launcher = own.GetSecondaryWeapon()!;
        while (own.rocketLocking!.lockState == LockState.unlock) field.Advance(Battlefield.Step);
        field.Advance(0.4);
        Assert.False(mark.IsOn); // the crosshair may only be passing over the enemy
        field.Advance(5);
        field.TurnPointer(new(20, 0));
        field.Advance(Battlefield.Step);
        Assert.Equal(
            0, Vector3.Distance(Scenes.MainCamera!.ToScreen(enemy.LockPosition) with { Z = 0 }, mark.Position), tolerance: 0.1f);

        launcher.numberRocketShell = 1;
        launcher.shellReloadTime = 1;
        foreach (var left in new[] { 1, 0 })
        {
            Assert.True(mark.IsOn);
            launcher.Capacity = left + 1;
            own.Fire(WeaponType.rocket);
            field.Advance(0.1);
            own.StopFire();
            field.Advance(2);
            Assert.Equal(left, launcher.Capacity);
        }
        Assert.False(mark.IsOn);
    }

    [Fact]
    public void Lock_marker_disappears_at_once_when_the_player_teleports_past_the_enemy()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var (own, enemy, mark) = LookAtEnemy(field);
        field.Advance(5);
        Assert.True(mark.IsOn);
        own.Node.Position = enemy.Node.Position + new Vector3(0, 0, 60);
        field.Advance(Battlefield.Step);
        Assert.False(mark.IsOn);
    }

    private static (VehicleController Own, VehicleController Enemy, Node Mark) LookAtEnemy(Battlefield field)
    {
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        Battlefield.Arm(own);
        field.Battle.SetupMyTank(own);
        field.PlayerView.ActivateSniperCamera(enemy.LockPosition);
        return (own, enemy, GameGuiManager.Instance!.gameHudController.lockImage!);
    }

    [Fact]
    public void Bot_can_raise_its_shield_against_a_guided_rocket()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var bot = field.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        field.Begin(own, bot);
        Battlefield.Arm(own);
        Battlefield.Arm(bot, isAI: true);
        bot.aiController!.StartPlayer();
        var launcher = own.GetSecondaryWeapon()!;
        launcher.Capacity = 60;
        launcher.shellDamageMin = 0;
        launcher.shellDamageMax = 0;
        own.rocketLocking!.lockState = LockState.locked;
        own.rocketLocking.locketVehicle = bot;
        own.Fire(WeaponType.rocket);
        for (var steps = 0; steps < 5000 && !bot.ShieldActivated(); steps++) field.Advance(Battlefield.Step);
        Assert.True(bot.ShieldActivated());
    }

    [Fact]
    public void Holding_the_rocket_trigger_while_aiming_at_the_sky_fires_no_rocket()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        Battlefield.Arm(own);
        var launcher = own.GetSecondaryWeapon()!;
        launcher.Capacity = 10;
        launcher.numberRocketShell = 3;
        field.Aim(own, own.Node.Position + new Vector3(0, 90, 100));
        own.Fire(WeaponType.rocket);
        field.Advance(5);
        Assert.Equal(10, launcher.Capacity);
    }

    [Fact]
    public void Rockets_of_remote_vehicles_start_from_the_tubes_that_fired_them()
    {
        using var field = new Battlefield();
        var copy = field.AddVehicle(Tanks.Trident, isMine: false);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 290, isMine: false, isTeamA: false);
        field.Begin(copy, enemy);
        Battlefield.Arm(copy);
        var launcher = copy.GetSecondaryWeapon()!;
        launcher.Capacity = 9;
        copy.FireRocket(enemy.Node.Position, routeIndex: 0, gunBarrelIndex: 5, with_new_action: true);
        copy.FireRocketToTank(enemy, routeIndex: 0, gunBarrelIndex: 2, with_new_action: true);
        copy.FireRocket(enemy.Node.Position, routeIndex: 0, gunBarrelIndex: 99, with_new_action: true);
        List<RocketShell> rockets = [];
        Scenes.Find("Temp")!.GetBelow(rockets);
        rockets.RemoveAll(static rocket => !rocket.Node.IsOn);
        Assert.Equal([(5, null), (2, enemy)], rockets.Select(rocket => (TubeOf(rocket), rocket.targetVehicle)));
        Assert.Equal(7, launcher.Capacity);

        int TubeOf(RocketShell rocket) => Enumerable.Range(0, launcher.shellLaunchers.Count)
            .MinBy(tube => Vector3.Distance(launcher.shellLaunchers[tube].shellLauncher!.Position, rocket.Node.Position));
    }
}
