using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SalvoTests
{
    [Theory]
    [InlineData(10, false, 7)]
    [InlineData(2, false, 0)]
    [InlineData(10, true, 7)]
    public void One_pull_fires_a_salvo_as_long_as_there_are_rockets(int capacity, bool isLocked, int left)
    {
        using var field = new Battlefield();
        var (own, enemy) = (field.Bring(Tanks.Mosquito), field.Bring(Tanks.Reaper, z: 290, isMine: false, isTeamA: false));
        field.Begin(own, enemy);
        Battlefield.Arm(own);
        var launcher = own.GetSecondaryWeapon()!;
        (launcher.Capacity, launcher.numberRocketShell, launcher.timeBetweenRocketShell, launcher.shellReloadTime) = (capacity, 3, 0.5f, 20);
        (launcher.shellDamageMin, launcher.shellDamageMax, enemy.Ricochet) = (40, 40, 0);
        field.Aim(own, enemy.Node.Position + new Vector3(isLocked ? 30 : 0, isLocked ? 5 : 0.8f, 0)); // a locked enemy needs no aim
        if (isLocked) (own.rocketLocking!.lockState, own.rocketLocking.locketVehicle) = (LockState.locked, enemy);
        own.Fire(WeaponType.rocket);
        field.Advance(0.1);
        Assert.Equal(capacity - 1, launcher.Capacity);
        field.Advance(15);
        own.StopFire();
        Assert.Equal(left, launcher.Capacity);
        Assert.True(enemy.CurrentHP < enemy.MaxHP);
    }

    [Fact]
    public void A_launcher_stores_nothing_up_while_the_player_looks_at_the_sky()
    {
        using var field = new Battlefield();
        var own = field.Bring(Tanks.Mosquito);
        field.Begin(own);
        Battlefield.Arm(own);
        var launcher = own.GetSecondaryWeapon()!;
        (launcher.Capacity, launcher.numberRocketShell) = (10, 3);
        field.Aim(own, own.Node.Position + new Vector3(0, 90, 100));
        own.Fire(WeaponType.rocket);
        field.Advance(5);
        Assert.Equal(10, launcher.Capacity);
    }
}
