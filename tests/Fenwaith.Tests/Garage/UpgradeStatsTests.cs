using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class UpgradeStatsTests
{
    private static readonly Phrase[] _betterLow = [Words.Spread, Words.ReloadTime, Words.TurretTurn, Words.Burning];

    /// <summary>Compares the cannons of each league, and the levels of all other parts.</summary>
    [Fact]
    public void Better_values_have_longer_bars()
    {
        using var game = TestGame.Start();
        for (var league = 1; league <= 3; league++)
            Check(TankUpgradeEnum.Weapon, WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(league));
        foreach (var tank in Tanks.ForPlayers)
        {
            Check(TankUpgradeEnum.Missiles, [tank.DefaultSecondaryWeapon]);
            foreach (var kind in new[] { TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
                Check(kind, [tank.GetTankID()]);
        }
        // The vehicle catches fire with a risk of 50 %.
        Assert.Equal(0.5f, UpgradeStats.Of(TankUpgradeEnum.Engine)[2].GetShare(Tanks.Mosquito.GetTankID(), 0));

        static void Check(TankUpgradeEnum kind, List<int> ids)
        {
            foreach (var stat in UpgradeStats.Of(kind))
            {
                var bars = ids.SelectMany(id => Enumerable.Range(0, UpgradePrices.MaxLevel + 1)
                    .Select(level => (Value: stat.At(id, level), Bar: stat.GetShare(id, level)))).Distinct().ToArray();
                var values = bars.OrderBy(static line => line.Bar).Select(static line => line.Value);
                var better = bars.Select(static line => line.Value).Distinct().Order();
                Assert.Equal(_betterLow.Contains(stat.Name) ? better.Reverse() : better, values);
                Assert.All(bars, static line => Assert.InRange(line.Bar, 0.01f, 1));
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
    public void Damage_matches_the_values_shown_in_the_garage(TankUpgradeEnum kind, BoosterId ammunition)
    {
        const int hits = 2000;
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Mosquito, x: 520, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        List<string> wrong = [];
        foreach (var tank in Tanks.ForPlayers)
            for (var level = 0; level <= UpgradePrices.MaxLevel; level++)
            {
                Equip(tank, level);
                var weapon = kind == TankUpgradeEnum.Weapon ? own.GetPrimaryWeapon()! : own.GetSecondaryWeapon()!;
                for (var hit = 0; hit < hits; hit++)
                    field.Battle.LocalTankHitTank(
                        own, enemy, BallisticsManager.ResolveHitForce(weapon, enemy), engine_hitted: false);
                var done = (float)(enemy.MaxHP - enemy.CurrentHP) / hits;
                var said = Said(tank, level);
                if (MathF.Abs(done / said - 1) > 0.02f)
                    wrong.Add($"{tank.Name} at {level}: {done:0.00}, not {said:0.00}");
            }
        Assert.Empty(wrong);

        void Equip(Tank tank, int level)
        {
            var (id, weapons) = (tank.GetTankID(), WeaponManager.Instance);
            var boosters = new BoosterManagerUUI(id) { Slot1Booster = BoosteruUI.CreateBooster(ammunition, id) };
            var cannon = boosters.ApplyWeaponBoosters(weapons.GetWeaponSettings(tank.DefaultPrimaryWeapon, level));
            var sent = WeaponSettings.Deserialize(cannon.Serialize())!;
            var launcher = weapons.GetWeaponSettings(tank.DefaultSecondaryWeapon, level);
            var hull = TankManager.Instance.GetTankSettings(id, level, level, level);
            foreach (var vehicle in new[] { own, enemy })
                vehicle.SetupSettings(
                    id, tank.DefaultPrimaryWeapon, vehicle.isMine, hull, sent, launcher, isAI: false);
            enemy.Ricochet = 0;
            enemy.MaxHP = enemy.CurrentHP = int.MaxValue;
        }

        float Said(Tank tank, int level)
        {
            var weapon = kind == TankUpgradeEnum.Weapon ? tank.DefaultPrimaryWeapon : tank.DefaultSecondaryWeapon;
            var damage = UpgradeStats.Of(kind)[0].At(weapon, level);
            var absorbed = UpgradeStats.Of(TankUpgradeEnum.Shield)[1].At(tank.GetTankID(), level) / 100;
            var more = BoosteruUI.CreateBooster(ammunition, tank.GetTankID()).ShellDamageFactor;
            return damage * (1 - absorbed) * Math.Max(more, 1);
        }
    }
}
