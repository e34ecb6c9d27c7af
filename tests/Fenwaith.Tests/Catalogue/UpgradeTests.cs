using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class UpgradeTests
{
    private static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    /// <summary>The end time stored while no upgrade is running.</summary>
    private const string NoEndTime = "9999-12-31 23:59:59";

    [Fact]
    public void Timed_upgrade_grants_exactly_one_level_even_if_the_clock_changes()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("upgrade-").FullName;
        var noon = new DateTime(2026, 5, 1, 12, 0, 0);
        using (At(noon))
        {
            new TankUpgrades(10101).PurchaseTank();
            _ = new TankUpgrades(10101)
            {
                MobilityLevel = 7,
                LastEngineUpgradeTime = noon.AddMinutes(10),
                LastShieldUpgradeTime = noon.AddMinutes(20),
            };
            _ = new TankUpgrades(10102) { LastRangeUpgradeTime = noon }; // the player doesn't own this vehicle
            _ = new WeaponUpgrades(1010101) { WeaponLevel = 7, LastWeaponUpgradeTime = noon.AddMinutes(10) };
            Check(engine: 7, shield: 0, cannon: 7);
        }
        using (At(noon.AddDays(-30))) Check(engine: 7, shield: 0, cannon: 7);
        using (At(noon.AddMinutes(10))) Check(engine: 8, shield: 0, cannon: 8);
        using (At(noon.AddYears(3))) Check(engine: 8, shield: 1, cannon: 8);
        using (At(noon)) Check(engine: 8, shield: 1, cannon: 8);
        System.IO.Directory.Delete(folder, recursive: true);

        GameHost At(DateTime time)
        {
            var game = TestGame.Start(new() { DataFolder = folder });
            Clock.Local = time;
            Store.LoadPreferenc();
            return game;
        }

        static void Check(int engine, int shield, int cannon)
        {
            for (var again = 0; again < 2; again++)
            {
                TankManager.Instance.TankUpgradeControl();
                WeaponManager.Instance.WeaponUpgradeControl();
                var (tank, weapon) = (new TankUpgrades(10101), new WeaponUpgrades(1010101));
                Assert.Equal(
                    (engine, shield, cannon), (tank.MobilityLevel, tank.ProtectionLevel, weapon.WeaponLevel));
                if (engine != 8) continue;
                Assert.Equal((8, 8, 8),
                    (tank.EngineSpeedLevel, tank.EngineCannonTurretSpeedLevel, weapon.CapacityLevel));
                Assert.Equal(NoEndTime, Store.ReadString("10101utlt_k18", ""));
            }
            Assert.Equal(0, new TankUpgrades(10102).ViewRangeLevel);
        }
    }

    [Theory]
    [InlineData("0001-01-01 00:00:00", 0)]
    [InlineData("00:10:00", 0)]
    [InlineData("0;0;0;0;0;0", 0)]
    [InlineData("1970-01-01 00:10:00", 1)] // started while the system clock was wrong
    [ExpectsErrors("StringToDate")]
    public void Invalid_end_time_of_an_upgrade_grants_no_level(string end, int level)
    {
        using var game = TestGame.Start();
        new TankUpgrades(10101).PurchaseTank();
        Store.WriteString("10101utlt_k18", end);
        TankManager.Instance.TankUpgradeControl();
        Assert.Equal((level, NoEndTime), (new TankUpgrades(10101).MobilityLevel, Store.ReadString("10101utlt_k18", "")));
    }

    [Fact]
    public void Finished_upgrade_is_saved_completely_or_not_at_all_if_the_game_is_killed()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("killed-").FullName;
        var (profile, onDisk) = (System.IO.Path.Combine(folder, "stringpref"), "");
        using (var game = TestGame.Start(new() { DataFolder = folder }))
        {
            Store.LoadPreferenc();
            new TankUpgrades(10101).PurchaseTank();
            _ = new TankUpgrades(10101) { MobilityLevel = 7, LastEngineUpgradeTime = Clock.Local };
            game.Advance(5); // the last save was long ago, so the next change could trigger another
            TankManager.Instance.TankUpgradeControl();
            Files.Finish();
            onDisk = System.IO.File.ReadAllText(profile);
        }
        System.IO.File.WriteAllText(profile, onDisk);
        using (TestGame.Start(new() { DataFolder = folder }))
        {
            Store.LoadPreferenc();
            TankManager.Instance.TankUpgradeControl();
            Assert.Equal(8, new TankUpgrades(10101).MobilityLevel);
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    [ExpectsErrors("StringToDate : some day")]
    public void Invalid_upgrade_record_is_repaired_when_read()
    {
        using var game = TestGame.Start();
        Store.WriteString("10101u1", "-3");
        Store.WriteString("10101u2", "25");
        Store.WriteString("10101utlt_k14", "some day");
        var (early, late) = (new TankUpgrades(10101), new TankUpgrades(10101));
        Assert.Equal((0, 25, true), (early.ProtectionLevel, early.MobilityLevel, early.IsMaxMobilityLevel));
        Assert.Equal(9999, early.LastShieldUpgradeTime.Year);
        Assert.Equal("0", Store.ReadString("10101u1", ""));
        Assert.Equal("25", Store.ReadString("10101u2", ""));
        Assert.Equal(NoEndTime, Store.ReadString("10101utlt_k14", ""));
        Assert.Equal("-1", Store.ReadString("10101uuPweaponP_k", ""));
        late.ProtectionLevel = 5;
        early.ViewRangeLevel = 2;
        _ = new TankUpgrades(10101);
        Assert.Equal(("5", "2"), (Store.ReadString("10101u1", ""), Store.ReadString("10101u3", "")));
    }

    [Fact]
    public void Buying_a_vehicle_equips_its_weapons()
    {
        using var game = TestGame.Start();
        new WeaponUpgrades(1010201).PurchaseWeapon();
        new TankUpgrades(10102).PurchaseTank();
        var armed = new TankUpgrades(10102);
        Assert.Equal((1010201, 1010202), (armed.WeaponPrimaryID, armed.WeaponSecondaryID));
        Assert.True(WeaponUpgrades.IsWeaponPurchased(1010202));

        new TankUpgrades(10194).PurchaseTank();
        var elite = new TankUpgrades(10194);
        Assert.Equal((true, 1019401), (elite.IsFullUpgrade(), elite.WeaponPrimaryID));
        Assert.Equal((20, 20), (new WeaponUpgrades(1019401).WeaponLevel, new WeaponUpgrades(1019402).WeaponLevel));

        elite.WeaponPrimaryID = 1010101;
        elite.PurchaseTank(); // the player already owns the vehicle
        Assert.Equal((1010101, 2), (new TankUpgrades(10194).WeaponPrimaryID, TankManager.Instance.PurchasedTanks));
    }

    [Fact]
    public void Purchased_upgrade_stages_are_kept()
    {
        using var game = TestGame.Start();
        var tank = new TankUpgrades(10101);
        tank.PurchaseUpgrade(5, TankUpgradeEnum.Shield);
        tank.PurchaseUpgrade(3, TankUpgradeEnum.Shield);
        tank.PurchaseUpgrade(9, TankUpgradeEnum.Crew);
        Assert.True(tank.IsUpgradePurchased(5, TankUpgradeEnum.Shield));
        Assert.False(tank.IsUpgradePurchased(6, TankUpgradeEnum.Shield));
        Assert.False(tank.IsUpgradePurchased(1, TankUpgradeEnum.Crew));
    }

    [Fact]
    public void Unknown_rocket_launcher_is_replaced_by_the_vehicles_own()
    {
        using var game = TestGame.Start();
        Store.WriteInt("10206uuPweaponS_k", 77);
        Assert.Equal(1020602, new TankUpgrades(10206).WeaponSecondaryID);
        Assert.Equal(1020602, Store.ReadInt("10206uuPweaponS_k", 0));
    }
}
