using System.Text;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class StatsTests
{
    [Theory, ClassData(typeof(SystemLanguages))]
    public void Vehicle_and_weapon_values_depend_on_their_levels(string language)
    {
        using var game = SystemLanguages.StartGame(language);
        _ = new TankUpgrades(10206) { ProtectionLevel = 10, MobilityLevel = 5, ViewRangeLevel = 20 };
        Assert.Equal("2665|7|58|45|52.00|330|2665|5|11|58|60|0|7|330|52|", GetVehicleSettings(10206));
        Assert.Equal("700|6|51|40|10.00|275|700|1|2|51|50|0|6|275|10|", GetVehicleSettings(10201));

        Assert.Equal("0|6|10|200.00|10|200|100|0|0|False|1|0.00", GetWeaponSettings(1010101, level: -3));
        Assert.Equal("3|7|11|215.00|11|215|92|0|0|False|1|0.00", GetWeaponSettings(1010101, level: 3));
        Assert.Equal("10|11|15|250.00|15|250|75|0|0|False|1|0.00", GetWeaponSettings(1010101, level: 10));
        Assert.Equal("25|16|20|300.00|20|300|50|0|0|False|1|0.00", GetWeaponSettings(1010101, level: 25));
        Assert.Equal("10|26|32|20.50|32|20|70|10|22|False|1|0.00", GetWeaponSettings(1010102, level: 10));

        static string GetVehicleSettings(int id) => UserSettings.Instance.OwnedVehicles.GetSettings(id).Serialize();

        static string GetWeaponSettings(int id, int level)
        {
            _ = new WeaponUpgrades(id) { WeaponLevel = level };
            return UserSettings.Instance.OwnedWeapons.GetSettings(id).Serialize();
        }
    }

    [Fact]
    [ExpectsErrors("Invalid vehicle settings", "Invalid weapon settings")]
    public void Invalid_settings_from_other_players_are_ignored()
    {
        using var game = TestGame.StartGame();
        const string VehicleRecord = "1200|12|45|15|16.00|300|1200|10|5|45|20|0|12|300|40";
        const string WeaponRecord = "3|7|11|215.00|11|215|91|0|0";
        Assert.Equal((1200, 40), (TankSettings.Deserialize(VehicleRecord)!.HP, TankSettings.Deserialize(VehicleRecord + "|")!.rangeZoom));
        Assert.Equal(11, WeaponSettings.Deserialize(WeaponRecord)!.ShellDamageMax);
        Assert.Equal(1, WeaponSettings.Deserialize(WeaponRecord + "|True|5")!.NumbersShotsInDose);
        Assert.Equal(5, WeaponSettings.Deserialize(WeaponRecord + "|True|5|2")!.NumbersShotsInDose);

        string?[] invalidRecords = [null, "", "|||", "1200|12|x", "99999999999999|1", "NaN|∞", new string('|', 5000)];
        string[] forgedVehicleRecords =
            [VehicleRecord[..^3], "0" + VehicleRecord[4..], VehicleRecord.Replace("|12|", "|0|"), VehicleRecord.Replace("16.00", "NaN")];
        foreach (var record in (string?[])[.. invalidRecords, .. forgedVehicleRecords])
            Assert.Null(TankSettings.Deserialize(record));
        string[] forgedWeaponRecords =
            [WeaponRecord[..^2], "-" + WeaponRecord, WeaponRecord.Replace("215.00", "Infinity"), WeaponRecord + "|1|5|2"];
        foreach (var record in (string?[])[null, "", "3|7|11", .. forgedWeaponRecords])
            Assert.Null(WeaponSettings.Deserialize(record));

        Assert.Equal("0.13", NumberFormatter.FormatForNetwork(0.125f));
        Assert.Equal("2.68", NumberFormatter.FormatForNetwork(2.675f));
        Assert.Equal("235.00", NumberFormatter.FormatForNetwork(234.999f));
    }

    [Fact]
    [ExpectsErrors("Invalid vehicle settings")]
    public void Incomplete_vehicle_record_is_filled_with_factory_settings()
    {
        using var game = TestGame.StartGame();
        var sentRecord = new TankNetDto
        {
            NickName = "Eva",
            TankId = 10206,
            WeaponId = 1020601,
            CurrentTankSettings = new() { HP = 1200, Turret360RotationInSecs = 12 },
        };
        var receivedRecord = TankNetDto.Deserialize(sentRecord.Serialize());
        var factorySettings = Tanks.Zephyr.StartSettings;
        Assert.Equal(factorySettings.shieldHP, receivedRecord.CurrentTankSettings.shieldHP);
        Assert.Equal(factorySettings.TurretSpeed, receivedRecord.CurrentTankSettings.TurretSpeed);
        Assert.NotSame(factorySettings, receivedRecord.CurrentTankSettings);
        Assert.Equal(0, receivedRecord.CurrentRocketSettings.Capacity); // not every vehicle comes with a rocket launcher
    }

    [Fact]
    public void Apostrophe_in_a_name_is_escaped_in_the_database_script()
    {
        using var game = TestGame.StartGame();
        CatalogueTable.SaveSql("Tank", [(10101, [("TankName", "D'ARTAGNAN"), ("Tier", 1)])]);
        const string expectedScript = "UPDATE Tank SET TankName = 'D''ARTAGNAN', Tier = 1 WHERE TankId = 10101;\n";
        Assert.Equal(expectedScript, Encoding.UTF8.GetString(Files.Read("Tank.sql")!));
    }

    [Fact]
    public void Catalogue_is_complete()
    {
        using var game = TestGame.StartGame();
        var (tankManager, weaponManager) = (TankManager.Instance, WeaponManager.Instance);
        Assert.Equal((10101, 99999), (tankManager.GetTankIDList()[0], tankManager.GetTankIDList()[^1]));
        Assert.Equal(9999901, weaponManager.GetWeaponIDList()[^1]);

        Assert.Equal(190, tankManager.GetMinHPInAllTanks());
        Assert.Equal(7290, tankManager.GetMaxHPInAllTanks());
        Assert.Equal(9485, tankManager.GetMaxHPInAllTanksMaxSettings());
        Assert.Equal(37, tankManager.GetMinSpeedInAllTanks());
        Assert.Equal(60, tankManager.GetMaxSpeedInAllTanks());
        Assert.Equal(74, tankManager.GetMaxSpeedInAllTanksMaxSettings());
        Assert.Equal(15, tankManager.GetMinReverseSpeedInAllTanks());
        Assert.Equal(46, tankManager.GetMaxReverseSpeedInAllTanks());
        Assert.Equal(60, tankManager.GetMaxReverseSpeedInAllTanksMaxSettings());
        Assert.Equal(6, tankManager.GetMinTurretRotationInAllTanks());
        Assert.Equal(13, tankManager.GetMaxTurretRotationInAllTanks());
        Assert.Equal(11, tankManager.GetMaxTurretRotationInAllTanksMaxSettings());
        Assert.Equal(270, tankManager.GetMinViewRangeInAllTanks());
        Assert.Equal(305, tankManager.GetMaxViewRangeInAllTanks());
        Assert.Equal(335, tankManager.GetMaxViewRangeInAllTanksMaxSettings());

        Assert.Equal(7.5f, weaponManager.GetMinShellDamageInAllTanks());
        Assert.Equal(267, weaponManager.GetMaxShellDamageInAllTanks());
        Assert.Equal(464, weaponManager.GetMaxShellDamageInAllTanksMaxSettings());
        Assert.Equal(18, weaponManager.GetMinShotPerMinuteInAllTanks());
        Assert.Equal(220, weaponManager.GetMaxShotPerMinuteInAllTanks());
        Assert.Equal(320, weaponManager.GetMaxShotPerMinuteInAllTanksMaxSettings());
        Assert.Equal((94, 220), (tankManager.GetMaxShellDamageInAllTanks(), tankManager.GetMaxShotPerMinuteInAllTanks()));

        var eliteVehicles = tankManager.GetAvailableTankIdList().Where(id => Tanks.Get(id).IsAceTank);
        Assert.Equal([10194, 10198, 10199, 10295], eliteVehicles.Order());
        var eliteWeapons = weaponManager.GetAvailableWeaponIdList().Where(id => Weapons.Get(id).IsAceTank);
        Assert.Equal([1019401, 1019801, 1019901, 1029501], eliteWeapons.Order());
        Assert.Equal([1010901, 1020901, 1019901], Weapons.GetCannonIdsOfTier(9));
        Assert.Equal([9999901], Weapons.GetCannonIdsOfLeague(0));
    }

    [Fact]
    public void Unknown_ids_are_replaced_by_defaults()
    {
        using var game = TestGame.StartGame();
        var (tankManager, weaponManager) = (TankManager.Instance, WeaponManager.Instance);
        Assert.Equal("MOSQUITO", Tanks.Get(12345).Name);
        Assert.Equal("NA", Tanks.GetName(12345));
        Assert.Equal(0, Tanks.GetTier(12345));
        Assert.Equal(0, Tanks.GetLeague(12345));
        Assert.Equal(EnumEra.none, tankManager.GetTankEra(12345));
        Assert.Equal("", Tanks.GetIconPath(12345));

        Assert.Equal(4, Tanks.GetTier(10194));
        Assert.Equal(10, Tanks.GetTier(10110));
        Assert.Equal(0, Tanks.GetLeague(10101));
        Assert.Equal(1, Tanks.GetLeague(10103));
        Assert.Equal(2, Tanks.GetLeague(10106));
        Assert.Equal(3, Tanks.GetLeague(10107));

        Assert.Equal(10206, tankManager.ResolveIdByName("ZEPHYR"));
        Assert.Equal(10101, tankManager.ResolveIdByName("zephyr"));
        Assert.Equal(10206, Tanks.FindIdByTemplateName("010206_Zephyr"));
        Assert.Equal(0, Tanks.FindIdByTemplateName("?"));

        Assert.Equal("MOSQUITO CANNON", Weapons.Get(0).Name);
        Assert.Equal("NA", Weapons.GetName(12345));
        Assert.Equal(99, Weapons.GetTier(9999901));
        Assert.Equal(9, Weapons.GetTier(1010901));

        Assert.Equal("ELITE GREMLIN ROCKET", Weapons.GetName(1019402));
        Assert.Equal("WEAPONS/", Weapons.Get(1010102).TemplatePath);
        Assert.Equal("WEAPONS/-icon", Weapons.GetIconPath(1010102));

        Assert.Equal(1010101, weaponManager.ResolveIdByTemplateName("w010101"));
        Assert.Equal(1010102, weaponManager.ResolveIdByTemplateName(""));
        Assert.Equal(0, weaponManager.ResolveIdByTemplateName("?"));
    }

    [Theory]
    [InlineData(10101, 0, 3.1f, 9.1f, 3.1f)]
    [InlineData(10101, 59, 3.1f, 9.1f, 9f)]
    [InlineData(10101, 75, 3.1f, 9.1f, 10.6f)]
    [InlineData(10104, 0, 15.4f, 21.4f, 15.4f)]
    [InlineData(10110, 60, 40f, 46f, 46f)]
    public void Vehicle_rating_depends_on_tier_and_upgrades(
        int tankId, int protectionLevel, float minRating, float maxRating, float currentRating)
    {
        using var game = TestGame.StartGame();
        _ = new TankUpgrades(tankId) { ProtectionLevel = protectionLevel };
        var rating = new TankVR(tankId);
        Assert.Equal((minRating, maxRating, currentRating), (rating.MinVR, rating.MaxVR, rating.CurrentVR));
    }

    [Theory]
    [InlineData(-1, 0, 0f, 0f)]
    [InlineData(1010101, 5, 1f, 1.5f)]
    [InlineData(1010101, 25, 1f, 3.5f)]
    [InlineData(1011002, 7, 19f, 19.7f)]
    [InlineData(1010901, 0, 17f, 17f)]
    public void Weapon_rating_depends_on_tier_and_upgrades(int weaponId, int weaponLevel, float minRating, float currentRating)
    {
        using var game = TestGame.StartGame();
        if (weaponId > 0) new WeaponUpgrades(weaponId).WeaponLevel = weaponLevel;
        var rating = new WeaponVR(weaponId);
        Assert.Equal((minRating, currentRating), (rating.MinVR, rating.CurrentVR));
    }
}
