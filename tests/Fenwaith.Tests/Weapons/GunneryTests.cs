using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the weapons of the game's vehicles on a shooting range.</summary>
public sealed class GunneryTests
{
    [Theory]
    [InlineData(10101, WeaponType.light)]
    [InlineData(10104, WeaponType.light)]
    [InlineData(10210, WeaponType.light)]
    [InlineData(10208, WeaponType.rocket)]
    public void Weapon_deals_its_rated_damage_and_reuses_its_shells(int model, WeaponType kind)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(TankManager.Instance.GetTank(model));
        var enemy = field.AddVehicle(Tanks.Bertha, z: 190, isMine: false, isTeamA: false, isFacing: true);
        field.Begin(own, enemy);
        own.TankId = model;
        enemy.MaxHP = 1000000;
        enemy.Ricochet = 0;
        enemy.HitAbsorption = 0;
        enemy.Flammability = 0;
        Battlefield.Arm(own, shotsPerMinute: 900);
        field.Aim(own, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        var weapon = own.WeaponHubs.First(hub => hub.weaponType == kind).weapon!;
        if (weapon is RocketWeapon launcher)
        {
            launcher.Capacity = 1100;
            launcher.shellReloadTime = 0.14f;
            launcher.timeBetweenRocketShell = 0.14f;
        }
        own.Fire(kind);

        var hits = 0;
        var health = enemy.CurrentHP;
        var made = 0;
        for (var step = 0; step < 10000 && hits < 1000; step++)
        {
            field.Advance(Battlefield.Step);
            var damage = health - enemy.CurrentHP;
            health = enemy.CurrentHP;
            if (damage == 0) continue;
            var together = (damage + weapon.shellDamageMax - 1) / weapon.shellDamageMax; // two shells may hit in the same step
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
    public void Every_vehicle_hits_where_its_gun_points(int distance)
    {
        const float lane = 12;
        using var field = new Battlefield();
        List<(VehicleController Own, VehicleController Enemy)> pairs = [];
        foreach (var model in Tanks.All)
        {
            var x = 100 + pairs.Count * lane;
            var own = field.AddVehicle(model, x: x);
            var enemy = field.AddVehicle(Tanks.Mosquito, x: x, z: 150 + distance, isMine: false, isTeamA: false);
            pairs.Add((own, enemy));
        }
        field.Begin([.. pairs.Select(static pair => pair.Own), .. pairs.Select(static pair => pair.Enemy)]);
        foreach (var (own, enemy) in pairs)
        {
            // At its normal rate of fire, a slow gun would fire only one shell, which may miss.
            Battlefield.Arm(own, shotsPerMinute: 200);
            enemy.Ricochet = 0;
            own.ExternalTurretControl = true;
            own.EnableExternalTurretRotation = true;
            own.ExternalTargetPoint = enemy.Node.Position + new Vector3(0, 0.8f, 0);
        }
        field.Advance(2);
        foreach (var (own, _) in pairs) own.Fire();
        field.Advance(3);
        var missed = pairs.Where(static pair => pair.Enemy.CurrentHP == pair.Enemy.MaxHP);
        Assert.Empty(missed.Select(static pair => pair.Own.Node.Name));
    }

    /// <summary>
    /// The garage shows a spread of 100 without upgrades and of 40 with all of them. The real spread has to shrink by about as much.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Upgraded_cannon_has_a_smaller_spread(bool isHelped)
    {
        Assert.InRange(Stray(UpgradePrices.MaxLevel) / Stray(level: 0), 0.35f, 0.55f);

        float Stray(int level)
        {
            using var field = new Battlefield(hasView: true, hasScreen: true);
            if (isHelped) Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
            new WeaponUpgrades(TankManager.Instance.GetDefaultPrimaryWeapon(Tanks.Hawker.GetTankID())).WeaponLevel = level;
            var own = AimIntoTheOpen(field, Tanks.Hawker, enemyAt: isHelped ? 300 : 50);
            Assert.Equal(isHelped, own.AssistedTarget != null);
            own.Fire();
            List<Shell> shells = [];
            List<float> degrees = [];
            for (var frame = 0; frame < 3000; frame++)
            {
                field.Advance(Battlefield.Step);
                shells.Clear();
                Scenes.Root.GetBelow(shells);
                foreach (var shell in shells)
                    if (shell.Node.IsOn)
                        degrees.Add(Rotations.DegreesBetween(shell.Node.Forward, own.GetJointGunBarrel()!.Forward));
            }
            return degrees.Average();
        }
    }

    [Fact]
    public void Crosshair_widens_in_every_burst_even_if_rockets_are_fired()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = AimIntoTheOpen(field, Tanks.Gremlin);
        var (gun, reticle) = (own.GetPrimaryWeapon()!, GameGuiManager.Instance!.gameHudController.gunSightIndicator!);
        own.Fire();
        for (var burst = 0; burst < 2; burst++)
        {
            field.Advance(2);
            own.Fire(WeaponType.rocket);
            field.Advance(0.1);
            own.StopFire(WeaponType.rocket);
            field.Advance(4);
            Assert.InRange(reticle.actualAspect, 0.6f, 1);
            while (!gun.IsReloadingShell()) field.Advance(0.1);
            while (gun.IsReloadingShell()) field.Advance(0.1);
        }
    }

    /// <param name="enemyAt">The enemy's z position, by default out of the line of fire. Without an enemy, the battle would end.</param>
    private static VehicleController AimIntoTheOpen(Battlefield field, Tank tank, float enemyAt = 50)
    {
        var own = field.AddVehicle(tank);
        var enemy = field.AddVehicle(Tanks.Bertha, z: enemyAt, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        field.Battle.SetupMyTank(own);
        Battlefield.Arm(own);
        enemy.MaxHP = enemy.CurrentHP = 1_000_000;
        field.PlayerView.ActivateSniperCamera(own.Node.Position + new Vector3(0, 0, 150));
        field.Advance(2);
        return own;
    }
}
