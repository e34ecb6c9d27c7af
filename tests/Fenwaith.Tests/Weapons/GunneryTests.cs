using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What the weapons of the catalogue do on a shooting range.</summary>
public sealed class GunneryTests
{
    [Theory]
    [InlineData(10101, WeaponType.light)]
    [InlineData(10104, WeaponType.light)]
    [InlineData(10210, WeaponType.light)]
    [InlineData(10208, WeaponType.rocket)]
    public void A_thousand_shots_do_the_stated_damage_with_the_same_few_shells(int model, WeaponType kind)
    {
        using var field = new Battlefield();
        var (own, enemy) = (field.Bring(TankManager.Instance.GetTank(model)), field.Bring(Tanks.Bertha, z: 190, isMine: false, isTeamA: false, isFacing: true));
        field.Begin(own, enemy);
        (own.TankId, enemy.MaxHP, enemy.Ricochet, enemy.HitAbsorption, enemy.Flammability) = (model, 1000000, 0, 0, 0);
        Battlefield.Arm(own, shotsPerMinute: 900);
        field.Aim(own, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        var weapon = own.WeaponHubs.First(hub => hub.weaponType == kind).weapon!;
        if (weapon is RocketWeapon launcher) (launcher.Capacity, launcher.shellReloadTime, launcher.timeBetweenRocketShell) = (1100, 0.14f, 0.14f);
        own.Fire(kind);

        var (hits, health, made) = (0, enemy.CurrentHP, 0);
        for (var step = 0; step < 10000 && hits < 1000; step++)
        {
            field.Advance(Battlefield.Step);
            var damage = health - enemy.CurrentHP;
            health = enemy.CurrentHP;
            if (damage == 0) continue;
            var together = (damage + weapon.shellDamageMax - 1) / weapon.shellDamageMax; // two may strike in one step
            Assert.InRange(damage, together * weapon.shellDamageMin, together * weapon.shellDamageMax);
            if (hits < 200) made = Scenes.Find("Temp")!.ChildCount;
            hits += together;
        }
        Assert.InRange(hits, 1000, 1010);
        Assert.InRange(Scenes.Find("Temp")!.ChildCount, 1, made + 5);
    }

    [Theory]
    [InlineData(50)]
    [InlineData(150)]
    [InlineData(400)]
    public void Every_vehicle_hits_what_its_gun_points_at(int distance)
    {
        const float lane = 12;
        using var field = new Battlefield();
        var own = Tanks.All.Select((model, i) => (Vehicle: field.Bring(model, x: 100 + i * lane), Enemy: field.Bring(Tanks.Mosquito, x: 100 + i * lane, z: 150 + distance, isMine: false, isTeamA: false))).ToArray();
        field.Begin([.. own.Select(static pair => pair.Vehicle), .. own.Select(static pair => pair.Enemy)]);
        foreach (var (vehicle, enemy) in own)
        {
            Battlefield.Arm(vehicle, shotsPerMinute: 200); // a slow gun would fire a single shell, which may miss
            enemy.Ricochet = 0;
            (vehicle.ExternalTurretControl, vehicle.EnableExternalTurretRotation, vehicle.ExternalTargetPoint) = (true, true, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        }
        field.Advance(2);
        foreach (var (vehicle, _) in own) vehicle.Fire();
        field.Advance(3);
        Assert.Empty(own.Where(static pair => pair.Enemy.CurrentHP == pair.Enemy.MaxHP).Select(static pair => pair.Vehicle.Node.Name));
    }
}
