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
    public void Weapon_deals_its_rated_damage_and_reuses_its_shells(int tankId, WeaponType weaponType)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Get(tankId));
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: 190, isMine: false, isTeamA: false, isFacingSouth: true);
        battlefield.BeginBattle(ownVehicle, enemy);
        ownVehicle.TankId = tankId;
        enemy.MaxHP = 1000000;
        enemy.Stats.RicochetChance = 0;
        enemy.Stats.Armour = 0;
        enemy.Stats.FireChance = 0;
        Battlefield.EquipWeapons(ownVehicle, shotsPerMinute: 900);
        battlefield.AimAt(ownVehicle, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        var weapon = ownVehicle.Weapons.Mounts.First(mount => mount.WeaponType == weaponType).weapon!;
        if (weapon is RocketWeapon launcher)
        {
            launcher.Capacity = 1100;
            launcher.shellReloadTime = 0.14f;
            launcher.timeBetweenRocketShell = 0.14f;
        }
        ownVehicle.Weapons.Fire(weaponType);

        var hits = 0;
        var previousHitPoints = enemy.CurrentHP;
        var objectCount = 0;
        for (var step = 0; step < 10000 && hits < 1000; step++)
        {
            battlefield.Advance(Battlefield.StepSeconds);
            var damage = previousHitPoints - enemy.CurrentHP;
            previousHitPoints = enemy.CurrentHP;
            if (damage == 0) continue;
            var hitsInStep = (damage + weapon.shellDamageMax - 1) / weapon.shellDamageMax; // two shells may hit in the same step
            Assert.InRange(damage, hitsInStep * weapon.shellDamageMin, hitsInStep * weapon.shellDamageMax);
            if (hits < 200) objectCount = Scenes.Find("Temp")!.ChildCount;
            hits += hitsInStep;
        }
        Assert.InRange(hits, 1000, 1010);
        Assert.InRange(Scenes.Find("Temp")!.ChildCount, 1, objectCount + 5);
    }

    [Theory]
    [InlineData(50)]
    [InlineData(150)]
    [InlineData(400)]
    public void Every_vehicle_hits_where_its_gun_points(int distance)
    {
        const float laneWidth = 12;
        using var battlefield = new Battlefield();
        List<(VehicleController OwnVehicle, VehicleController Enemy)> pairs = [];
        foreach (var model in Tanks.All)
        {
            var x = 100 + pairs.Count * laneWidth;
            var ownVehicle = battlefield.AddVehicle(model, x: x);
            var enemy = battlefield.AddVehicle(Tanks.Mosquito, x: x, z: 150 + distance, isMine: false, isTeamA: false);
            pairs.Add((ownVehicle, enemy));
        }
        battlefield.BeginBattle([.. pairs.Select(static pair => pair.OwnVehicle), .. pairs.Select(static pair => pair.Enemy)]);
        foreach (var (ownVehicle, enemy) in pairs)
        {
            // At its normal rate of fire, a slow gun would fire only one shell, which may miss.
            Battlefield.EquipWeapons(ownVehicle, shotsPerMinute: 200);
            enemy.Stats.RicochetChance = 0;
            ownVehicle.Aiming.Bot.IsInControl = true;
            ownVehicle.Aiming.Bot.IsFollowingTarget = true;
            ownVehicle.Aiming.Bot.Target = enemy.Node.Position + new Vector3(0, 0.8f, 0);
        }
        battlefield.Advance(2);
        foreach (var (ownVehicle, _) in pairs) ownVehicle.Weapons.FireGuns();
        battlefield.Advance(3);
        var missingPairs = pairs.Where(static pair => pair.Enemy.CurrentHP == pair.Enemy.MaxHP);
        Assert.Empty(missingPairs.Select(static pair => pair.OwnVehicle.Node.Name));
    }

    /// <summary>
    /// The garage shows a spread of 100 without upgrades and of 40 with all of them. The real spread has to shrink by about as much.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Upgraded_cannon_has_a_smaller_spread(bool hasAimAssist)
    {
        Assert.InRange(MeasureSpread(UpgradePrices.MaxLevel) / MeasureSpread(level: 0), 0.35f, 0.55f);

        float MeasureSpread(int level)
        {
            using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
            if (hasAimAssist) Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
            new WeaponUpgrades(Tanks.Get(Tanks.Hawker.GetTankID()).DefaultPrimaryWeapon).WeaponLevel = level;
            var ownVehicle = AimAtOpenGround(battlefield, Tanks.Hawker, enemyZ: hasAimAssist ? 300 : 50);
            Assert.Equal(hasAimAssist, ownVehicle.Aiming.Player.Assist.AimedTarget != null);
            ownVehicle.Weapons.FireGuns();
            List<Shell> shells = [];
            List<float> deviations = [];
            for (var frame = 0; frame < 3000; frame++)
            {
                battlefield.Advance(Battlefield.StepSeconds);
                shells.Clear();
                Scenes.Root.GetBelow(shells);
                foreach (var shell in shells)
                    if (shell.Node.IsOn)
                        deviations.Add(Rotations.DegreesBetween(shell.Node.Forward, ownVehicle.Joints.Barrel!.Forward));
            }
            return deviations.Average();
        }
    }

    [Fact]
    public void Crosshair_widens_in_every_burst_even_if_rockets_are_fired()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = AimAtOpenGround(battlefield, Tanks.Gremlin);
        var (cannon, crosshair) = (ownVehicle.Weapons.Cannon!, GameGuiManager.Instance!.GunSights.Reticle);
        ownVehicle.Weapons.FireGuns();
        for (var burst = 0; burst < 2; burst++)
        {
            battlefield.Advance(2);
            ownVehicle.Weapons.Fire(WeaponType.rocket);
            battlefield.Advance(0.1);
            ownVehicle.Weapons.StopFire(WeaponType.rocket);
            battlefield.Advance(4);
            Assert.InRange(crosshair.Spread.Value, 0.6f, 1);
            while (!cannon.IsReloadingShell()) battlefield.Advance(0.1);
            while (cannon.IsReloadingShell()) battlefield.Advance(0.1);
        }
    }

    /// <param name="enemyZ">The enemy's z position, by default out of the line of fire. Without an enemy, the battle would end.</param>
    private static VehicleController AimAtOpenGround(Battlefield battlefield, Tank tank, float enemyZ = 50)
    {
        var ownVehicle = battlefield.AddVehicle(tank);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: enemyZ, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        Battlefield.EquipWeapons(ownVehicle);
        enemy.MaxHP = enemy.CurrentHP = 1_000_000;
        battlefield.PlayerCamera.OpenSniperView(ownVehicle.Node.Position + new Vector3(0, 0, 150));
        battlefield.Advance(2);
        return ownVehicle;
    }
}
