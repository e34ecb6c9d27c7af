using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class UpgradeTests
{
    private static ProfileStore ProfileStore => UserSettings.Instance.Store;

    /// <summary>The end time stored while no upgrade is running.</summary>
    private const string NoEndTime = "9999-12-31 23:59:59";

    [Fact]
    public void Timed_upgrade_grants_exactly_one_level_even_if_the_clock_changes()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("upgrade-").FullName;
        var startTime = new DateTime(2026, 5, 1, 12, 0, 0);
        using (StartGameAt(startTime))
        {
            new TankUpgrades(10101).PurchaseTank();
            _ = new TankUpgrades(10101)
            {
                MobilityLevel = 7,
                LastEngineUpgradeTime = startTime.AddMinutes(10),
                LastShieldUpgradeTime = startTime.AddMinutes(20),
            };
            _ = new TankUpgrades(10102) { LastRangeUpgradeTime = startTime }; // the player doesn't own this vehicle
            _ = new WeaponUpgrades(1010101) { WeaponLevel = 7, LastWeaponUpgradeTime = startTime.AddMinutes(10) };
            AssertLevels(engineLevel: 7, shieldLevel: 0, cannonLevel: 7);
        }
        using (StartGameAt(startTime.AddDays(-30))) AssertLevels(engineLevel: 7, shieldLevel: 0, cannonLevel: 7);
        using (StartGameAt(startTime.AddMinutes(10))) AssertLevels(engineLevel: 8, shieldLevel: 0, cannonLevel: 8);
        using (StartGameAt(startTime.AddYears(3))) AssertLevels(engineLevel: 8, shieldLevel: 1, cannonLevel: 8);
        using (StartGameAt(startTime)) AssertLevels(engineLevel: 8, shieldLevel: 1, cannonLevel: 8);
        System.IO.Directory.Delete(folder, recursive: true);

        GameHost StartGameAt(DateTime time)
        {
            var game = TestGame.StartGame(new() { DataFolder = folder });
            Clock.Local = time;
            ProfileStore.LoadPreferenc();
            return game;
        }

        static void AssertLevels(int engineLevel, int shieldLevel, int cannonLevel)
        {
            for (var i = 0; i < 2; i++)
            {
                UserSettings.Instance.OwnedVehicles.CompleteUpgrades();
                UserSettings.Instance.OwnedWeapons.CompleteUpgrades();
                var (vehicleUpgrades, weaponUpgrades) = (new TankUpgrades(10101), new WeaponUpgrades(1010101));
                Assert.Equal(
                    (engineLevel, shieldLevel, cannonLevel),
                    (vehicleUpgrades.MobilityLevel, vehicleUpgrades.ProtectionLevel, weaponUpgrades.WeaponLevel));
                if (engineLevel != 8) continue;
                Assert.Equal((8, 8, 8),
                    (vehicleUpgrades.EngineSpeedLevel, vehicleUpgrades.EngineCannonTurretSpeedLevel, weaponUpgrades.CapacityLevel));
                Assert.Equal(NoEndTime, ProfileStore.ReadString("10101utlt_k18", ""));
            }
            Assert.Equal(0, new TankUpgrades(10102).ViewRangeLevel);
        }
    }

    [Theory]
    [InlineData("0001-01-01 00:00:00", 0)]
    [InlineData("00:10:00", 0)]
    [InlineData("0;0;0;0;0;0", 0)]
    [InlineData("1970-01-01 00:10:00", 1)] // the upgrade was started while the system clock was wrong
    [ExpectsErrors("StringToDate")]
    public void Invalid_end_time_of_an_upgrade_grants_no_level(string endTime, int level)
    {
        using var game = TestGame.StartGame();
        new TankUpgrades(10101).PurchaseTank();
        ProfileStore.WriteString("10101utlt_k18", endTime);
        UserSettings.Instance.OwnedVehicles.CompleteUpgrades();
        Assert.Equal((level, NoEndTime), (new TankUpgrades(10101).MobilityLevel, ProfileStore.ReadString("10101utlt_k18", "")));
    }

    [Fact]
    public void Finished_upgrade_is_saved_completely_or_not_at_all_if_the_game_is_killed()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("killed-").FullName;
        var (profilePath, savedProfile) = (System.IO.Path.Combine(folder, "stringpref"), "");
        using (var game = TestGame.StartGame(new() { DataFolder = folder }))
        {
            ProfileStore.LoadPreferenc();
            new TankUpgrades(10101).PurchaseTank();
            _ = new TankUpgrades(10101) { MobilityLevel = 7, LastEngineUpgradeTime = Clock.Local };
            game.Advance(5); // the last save was more than two seconds ago, so the next change could cause another
            UserSettings.Instance.OwnedVehicles.CompleteUpgrades();
            Files.Finish();
            savedProfile = System.IO.File.ReadAllText(profilePath);
        }
        System.IO.File.WriteAllText(profilePath, savedProfile);
        using (TestGame.StartGame(new() { DataFolder = folder }))
        {
            ProfileStore.LoadPreferenc();
            UserSettings.Instance.OwnedVehicles.CompleteUpgrades();
            Assert.Equal(8, new TankUpgrades(10101).MobilityLevel);
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    [ExpectsErrors("StringToDate : some day")]
    public void Invalid_upgrade_record_is_repaired_when_read()
    {
        using var game = TestGame.StartGame();
        ProfileStore.WriteString("10101u1", "-3");
        ProfileStore.WriteString("10101u2", "25");
        ProfileStore.WriteString("10101utlt_k14", "some day");
        var (firstInstance, secondInstance) = (new TankUpgrades(10101), new TankUpgrades(10101));
        Assert.Equal((0, 25, true), (firstInstance.ProtectionLevel, firstInstance.MobilityLevel, firstInstance.IsMaxMobilityLevel));
        Assert.Equal(9999, firstInstance.LastShieldUpgradeTime.Year);
        Assert.Equal("0", ProfileStore.ReadString("10101u1", ""));
        Assert.Equal("25", ProfileStore.ReadString("10101u2", ""));
        Assert.Equal(NoEndTime, ProfileStore.ReadString("10101utlt_k14", ""));
        Assert.Equal("-1", ProfileStore.ReadString("10101uuPweaponP_k", ""));
        secondInstance.ProtectionLevel = 5;
        firstInstance.ViewRangeLevel = 2;
        _ = new TankUpgrades(10101);
        Assert.Equal(("5", "2"), (ProfileStore.ReadString("10101u1", ""), ProfileStore.ReadString("10101u3", "")));
    }

    [Fact]
    public void Buying_a_vehicle_equips_its_weapons()
    {
        using var game = TestGame.StartGame();
        new WeaponUpgrades(1010201).PurchaseWeapon();
        new TankUpgrades(10102).PurchaseTank();
        var vehicleUpgrades = new TankUpgrades(10102);
        Assert.Equal((1010201, 1010202), (vehicleUpgrades.WeaponPrimaryID, vehicleUpgrades.WeaponSecondaryID));
        Assert.True(UserSettings.Instance.OwnedWeapons.Contains(1010202));

        new TankUpgrades(10194).PurchaseTank();
        var eliteUpgrades = new TankUpgrades(10194);
        Assert.Equal((true, 1019401), (eliteUpgrades.IsFullUpgrade(), eliteUpgrades.WeaponPrimaryID));
        Assert.Equal((20, 20), (new WeaponUpgrades(1019401).WeaponLevel, new WeaponUpgrades(1019402).WeaponLevel));

        eliteUpgrades.WeaponPrimaryID = 1010101;
        eliteUpgrades.PurchaseTank(); // the player already owns the vehicle
        Assert.Equal((1010101, 2), (new TankUpgrades(10194).WeaponPrimaryID, UserSettings.Instance.OwnedVehicles.Count));
    }

    [Fact]
    public void Purchased_upgrade_stages_are_kept()
    {
        using var game = TestGame.StartGame();
        var vehicleUpgrades = new TankUpgrades(10101);
        vehicleUpgrades.PurchaseUpgrade(5, TankUpgradeEnum.Shield);
        vehicleUpgrades.PurchaseUpgrade(3, TankUpgradeEnum.Shield);
        vehicleUpgrades.PurchaseUpgrade(9, TankUpgradeEnum.Crew);
        Assert.True(vehicleUpgrades.IsUpgradePurchased(5, TankUpgradeEnum.Shield));
        Assert.False(vehicleUpgrades.IsUpgradePurchased(6, TankUpgradeEnum.Shield));
        Assert.False(vehicleUpgrades.IsUpgradePurchased(1, TankUpgradeEnum.Crew));
    }

    [Fact]
    public void Unknown_rocket_launcher_is_replaced_by_the_vehicles_own()
    {
        using var game = TestGame.StartGame();
        ProfileStore.WriteInt("10206uuPweaponS_k", 77);
        Assert.Equal(1020602, new TankUpgrades(10206).WeaponSecondaryID);
        Assert.Equal(1020602, ProfileStore.ReadInt("10206uuPweaponS_k", 0));
    }
}
