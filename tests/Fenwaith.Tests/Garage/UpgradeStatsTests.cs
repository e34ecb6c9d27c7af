using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class UpgradeStatsTests
{
    private static readonly Phrase[] _lowerIsBetterStats = [UiText.Spread, UiText.ReloadTime, UiText.TurretRotation, UiText.Burning];

    /// <summary>Compares all cannons of a league with each other, and the levels of each vehicle's other parts.</summary>
    [Fact]
    public void Better_values_have_longer_bars()
    {
        using var game = TestGame.StartGame();
        for (var league = 1; league <= 3; league++)
            AssertBarsMatchValues(TankUpgradeEnum.Weapon, Weapons.GetCannonIdsOfLeague(league));
        foreach (var tank in Tanks.PlayableTanks)
        {
            AssertBarsMatchValues(TankUpgradeEnum.Missiles, [tank.DefaultSecondaryWeapon]);
            foreach (var upgradeType in new[] { TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
                AssertBarsMatchValues(upgradeType, [tank.GetTankID()]);
        }
        // The vehicle has a 50 % risk of catching fire.
        Assert.Equal(0.5f, UpgradeStats.GetStats(TankUpgradeEnum.Engine)[2].GetFraction(Tanks.Mosquito.GetTankID(), 0));

        static void AssertBarsMatchValues(TankUpgradeEnum upgradeType, List<int> itemIds)
        {
            foreach (var stat in UpgradeStats.GetStats(upgradeType))
            {
                var statBars = itemIds.SelectMany(id => Enumerable.Range(0, UpgradePrices.MaxLevel + 1)
                    .Select(level => (Value: stat.GetValue(id, level), Bar: stat.GetFraction(id, level)))).Distinct().ToArray();
                var values = statBars.OrderBy(static statBar => statBar.Bar).Select(static statBar => statBar.Value);
                var sortedValues = statBars.Select(static statBar => statBar.Value).Distinct().Order();
                Assert.Equal(_lowerIsBetterStats.Contains(stat.Name) ? sortedValues.Reverse() : sortedValues, values);
                Assert.All(statBars, static statBar => Assert.InRange(statBar.Bar, 0.01f, 1));
            }
        }
    }

    /// <summary>
    /// Checks the average damage with a tolerance of 2 %, for all vehicles at all levels. Each fires at a vehicle of the same type.
    /// </summary>
    [Theory]
    [InlineData(TankUpgradeEnum.Missiles, BoosterId.Empty)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.Empty)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.AmmoHE)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.AmmoAP)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.AmmoCM)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.Ammo4)]
    [InlineData(TankUpgradeEnum.Weapon, BoosterId.Ammo5)]
    public void Damage_matches_the_values_shown_in_the_garage(TankUpgradeEnum upgradeType, BoosterId ammoBooster)
    {
        const int hitCount = 2000;
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Mosquito, x: 520, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        List<string> mismatches = [];
        foreach (var tank in Tanks.PlayableTanks)
            for (var level = 0; level <= UpgradePrices.MaxLevel; level++)
            {
                EquipVehicles(tank, level);
                var weapons = ownVehicle.Weapons;
                var weapon = upgradeType == TankUpgradeEnum.Weapon ? weapons.Cannon! : weapons.RocketLauncher!;
                for (var hit = 0; hit < hitCount; hit++)
                    battlefield.Battle.Damage.HitByLocalVehicle(
                        ownVehicle, enemy, BallisticsManager.ResolveHitForce(weapon, enemy), isEngineHit: false);
                var averageDamage = (float)(enemy.MaxHP - enemy.CurrentHP) / hitCount;
                var shownDamage = GetShownDamage(tank, level);
                if (MathF.Abs(averageDamage / shownDamage - 1) > 0.02f)
                    mismatches.Add($"{tank.Name} at {level}: {averageDamage:0.00}, not {shownDamage:0.00}");
            }
        Assert.Empty(mismatches);

        void EquipVehicles(Tank tank, int level)
        {
            var vehicleId = tank.GetTankID();
            var boosters = new VehicleBoosters(vehicleId, UserSettings.Instance) { [SlotId.slot01] = new Booster(ammoBooster, vehicleId) };
            var cannon = boosters.ApplyWeaponBoosters(Weapons.Get(tank.DefaultPrimaryWeapon).GetSettings(level));
            var receivedCannon = WeaponSettings.Deserialize(cannon.Serialize())!;
            var launcher = Weapons.Get(tank.DefaultSecondaryWeapon).GetSettings(level);
            var vehicleSettings = Tanks.Get(vehicleId).GetSettings(level, level, level);
            var loadout = new VehicleLoadout(vehicleId, tank.DefaultPrimaryWeapon, vehicleSettings, receivedCannon, launcher);
            loadout.Equip(ownVehicle, isBot: false);
            loadout.Equip(enemy, isBot: false);
            enemy.Stats.RicochetChance = 0;
            enemy.MaxHP = enemy.CurrentHP = int.MaxValue;
        }

        float GetShownDamage(Tank tank, int level)
        {
            var weapon = upgradeType == TankUpgradeEnum.Weapon ? tank.DefaultPrimaryWeapon : tank.DefaultSecondaryWeapon;
            var damage = UpgradeStats.GetStats(upgradeType)[0].GetValue(weapon, level);
            var absorbedFraction = UpgradeStats.GetStats(TankUpgradeEnum.Shield)[1].GetValue(tank.GetTankID(), level) / 100;
            var boosterFactor = new Booster(ammoBooster, tank.GetTankID()).Kind.DamageFactor;
            return damage * (1 - absorbedFraction) * Math.Max(boosterFactor, 1);
        }
    }
}
