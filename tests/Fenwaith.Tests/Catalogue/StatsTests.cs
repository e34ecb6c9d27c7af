using System.Text;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class StatsTests
{
    [Theory, ClassData(typeof(SystemLanguages))]
    public void Vehicle_and_weapon_values_follow_from_their_levels(string language)
    {
        using var game = SystemLanguages.Start(language);
        _ = new TankUpgrades(10206) { ProtectionLevel = 10, MobilityLevel = 5, ViewRangeLevel = 20 };
        Assert.Equal("2665|7|58|45|52.00|330|2665|5|11|58|60|0|7|330|52|", Vehicle(10206));
        Assert.Equal("700|6|51|40|10.00|275|700|1|2|51|50|0|6|275|10|", Vehicle(10201));

        Assert.Equal("0|6|10|200.00|10|200|100|0|0|False|1|0.00", Weapon(1010101, level: -3));
        Assert.Equal("3|7|11|215.00|11|215|92|0|0|False|1|0.00", Weapon(1010101, level: 3));
        Assert.Equal("10|11|15|250.00|15|250|75|0|0|False|1|0.00", Weapon(1010101, level: 10));
        Assert.Equal("25|16|20|300.00|20|300|50|0|0|False|1|0.00", Weapon(1010101, level: 25));
        Assert.Equal("10|26|32|20.50|32|20|70|10|22|False|1|0.00", Weapon(1010102, level: 10));

        static string Vehicle(int id) => TankManager.Instance.GetCurrentTankSettingsById(id).Serialize();

        static string Weapon(int id, int level)
        {
            _ = new WeaponUpgrades(id) { WeaponLevel = level };
            return WeaponManager.Instance.GetCurrentWeaponSettingsById(id).Serialize();
        }
    }

    [Fact]
    [ExpectsErrors("Invalid vehicle settings", "Invalid weapon settings")]
    public void Invalid_settings_from_other_players_are_ignored()
    {
        using var game = TestGame.Start();
        const string Tank = "1200|12|45|15|16.00|300|1200|10|5|45|20|0|12|300|40";
        const string Weapon = "3|7|11|215.00|11|215|91|0|0";
        Assert.Equal((1200, 40), (TankSettings.Deserialize(Tank)!.HP, TankSettings.Deserialize(Tank + "|")!.rangeZoom));
        Assert.Equal(11, WeaponSettings.Deserialize(Weapon)!.ShellDamageMax);
        Assert.Equal(1, WeaponSettings.Deserialize(Weapon + "|True|5")!.NumbersShotsInDose);
        Assert.Equal(5, WeaponSettings.Deserialize(Weapon + "|True|5|2")!.NumbersShotsInDose);

        string?[] nonsense = [null, "", "|||", "1200|12|x", "99999999999999|1", "NaN|∞", new string('|', 5000)];
        string[] forgedTanks =
            [Tank[..^3], "0" + Tank[4..], Tank.Replace("|12|", "|0|"), Tank.Replace("16.00", "NaN")];
        foreach (var forged in (string?[])[.. nonsense, .. forgedTanks])
            Assert.Null(TankSettings.Deserialize(forged));
        string[] forgedWeapons =
            [Weapon[..^2], "-" + Weapon, Weapon.Replace("215.00", "Infinity"), Weapon + "|1|5|2"];
        foreach (var forged in (string?[])[null, "", "3|7|11", .. forgedWeapons])
            Assert.Null(WeaponSettings.Deserialize(forged));

        Assert.Equal("0.13", NumberFormatter.FormatForNetwork(0.125f));
        Assert.Equal("2.68", NumberFormatter.FormatForNetwork(2.675f));
        Assert.Equal("235.00", NumberFormatter.FormatForNetwork(234.999f));
    }

    [Fact]
    [ExpectsErrors("Invalid vehicle settings")]
    public void Incomplete_vehicle_record_is_filled_with_factory_settings()
    {
        using var game = TestGame.Start();
        var sent = new TankNetDto
        {
            NickName = "Eva",
            TankId = 10206,
            WeaponId = 1020601,
            CurrentTankSettings = new() { HP = 1200, Turret360RotationInSecs = 12 },
        };
        var read = TankNetDto.Deserialize(sent.Serialize());
        var factory = Tanks.Zephyr.StartSettings;
        Assert.Equal(factory.shieldHP, read.CurrentTankSettings.shieldHP);
        Assert.Equal(factory.TurretSpeed, read.CurrentTankSettings.TurretSpeed);
        Assert.NotSame(factory, read.CurrentTankSettings);
        Assert.Equal(0, read.CurrentRocketSettings.Capacity); // not every vehicle comes with a weapon
    }

    [Fact]
    public void Apostrophe_in_a_name_is_escaped_in_the_database_script()
    {
        using var game = TestGame.Start();
        Table.SaveSql("Tank", [(10101, [("TankName", "D'ARTAGNAN"), ("Tier", 1)])]);
        const string update = "UPDATE Tank SET TankName = 'D''ARTAGNAN', Tier = 1 WHERE TankId = 10101;\n";
        Assert.Equal(update, Encoding.UTF8.GetString(Files.Read("Tank.sql")!));
    }

    [Fact]
    public void Catalogue_is_complete()
    {
        using var game = TestGame.Start();
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        Assert.Equal((10101, 99999), (tanks.GetTankIDList()[0], tanks.GetTankIDList()[^1]));
        Assert.Equal(9999901, weapons.GetWeaponIDList()[^1]);

        Assert.Equal(190, tanks.GetMinHPInAllTanks());
        Assert.Equal(7290, tanks.GetMaxHPInAllTanks());
        Assert.Equal(9485, tanks.GetMaxHPInAllTanksMaxSettings());
        Assert.Equal(37, tanks.GetMinSpeedInAllTanks());
        Assert.Equal(60, tanks.GetMaxSpeedInAllTanks());
        Assert.Equal(74, tanks.GetMaxSpeedInAllTanksMaxSettings());
        Assert.Equal(15, tanks.GetMinReverseSpeedInAllTanks());
        Assert.Equal(46, tanks.GetMaxReverseSpeedInAllTanks());
        Assert.Equal(60, tanks.GetMaxReverseSpeedInAllTanksMaxSettings());
        Assert.Equal(6, tanks.GetMinTurretRotationInAllTanks());
        Assert.Equal(13, tanks.GetMaxTurretRotationInAllTanks());
        Assert.Equal(11, tanks.GetMaxTurretRotationInAllTanksMaxSettings());
        Assert.Equal(270, tanks.GetMinViewRangeInAllTanks());
        Assert.Equal(305, tanks.GetMaxViewRangeInAllTanks());
        Assert.Equal(335, tanks.GetMaxViewRangeInAllTanksMaxSettings());

        Assert.Equal(7.5f, weapons.GetMinShellDamageInAllTanks());
        Assert.Equal(267, weapons.GetMaxShellDamageInAllTanks());
        Assert.Equal(464, weapons.GetMaxShellDamageInAllTanksMaxSettings());
        Assert.Equal(18, weapons.GetMinShotPerMinuteInAllTanks());
        Assert.Equal(220, weapons.GetMaxShotPerMinuteInAllTanks());
        Assert.Equal(320, weapons.GetMaxShotPerMinuteInAllTanksMaxSettings());
        Assert.Equal((94, 220), (tanks.GetMaxShellDamageInAllTanks(), tanks.GetMaxShotPerMinuteInAllTanks()));

        var eliteVehicles = tanks.GetAvailableTankIdList().Where(id => tanks.GetTank(id).IsAceTank);
        Assert.Equal([10194, 10198, 10199, 10295], eliteVehicles.Order());
        var eliteWeapons = weapons.GetAvailableWeaponIdList().Where(id => weapons.GetWeapon(id).IsAceTank);
        Assert.Equal([1019401, 1019801, 1019901, 1029501], eliteWeapons.Order());
        Assert.Equal([1010901, 1020901, 1019901], weapons.GetPrimaryWeaponTierIDList(9));
        Assert.Equal([9999901], weapons.GetPrimaryWeaponLeagueIDList(0));
    }

    [Fact]
    public void Unknown_ids_are_replaced_by_defaults()
    {
        using var game = TestGame.Start();
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        Assert.Equal("MOSQUITO", tanks.GetTank(12345).Name);
        Assert.Equal("NA", tanks.ResolveNameById(12345));
        Assert.Equal(0, tanks.ResolveTierById(12345));
        Assert.Equal(0, tanks.ResolveLeagueById(12345));
        Assert.Equal(EnumEra.none, tanks.GetTankEra(12345));
        Assert.Equal("", tanks.ResolveTankIconResourcePathById(12345));

        Assert.Equal(4, tanks.ResolveTierById(10194));
        Assert.Equal(10, tanks.ResolveTierById(10110));
        Assert.Equal(0, tanks.ResolveLeagueById(10101));
        Assert.Equal(1, tanks.ResolveLeagueById(10103));
        Assert.Equal(2, tanks.ResolveLeagueById(10106));
        Assert.Equal(3, tanks.ResolveLeagueById(10107));

        Assert.Equal(10206, tanks.ResolveIdByName("ZEPHYR"));
        Assert.Equal(10101, tanks.ResolveIdByName("zephyr"));
        Assert.Equal(10206, tanks.ResolveIdByTemplateName("010206_Zephyr"));
        Assert.Equal(0, tanks.ResolveIdByTemplateName("?"));

        Assert.Equal("MOSQUITO CANNON", weapons.GetWeapon(0).Name);
        Assert.Equal("NA", weapons.ResolveNameById(12345));
        Assert.Equal(99, weapons.ResolveTierById(9999901));
        Assert.Equal(9, weapons.ResolveTierById(1010901));

        Assert.Equal("ELITE GREMLIN ROCKET", weapons.ResolveNameById(1019402));
        Assert.Equal("WEAPONS/", weapons.ResolveTankResourcePathById(1010102));
        Assert.Equal("WEAPONS/-icon", weapons.ResolveWeaponIconResourcePathById(1010102));

        Assert.Equal(1010101, weapons.ResolveIdByTemplateName("w010101"));
        Assert.Equal(1010102, weapons.ResolveIdByTemplateName(""));
        Assert.Equal(0, weapons.ResolveIdByTemplateName("?"));
    }

    [Theory]
    [InlineData(10101, 0, 3.1f, 9.1f, 3.1f)]
    [InlineData(10101, 59, 3.1f, 9.1f, 9f)]
    [InlineData(10101, 75, 3.1f, 9.1f, 10.6f)]
    [InlineData(10104, 0, 15.4f, 21.4f, 15.4f)]
    [InlineData(10110, 60, 40f, 46f, 46f)]
    public void Vehicle_rating_depends_on_tier_and_upgrades(
        int tankId, int levels, float low, float high, float now)
    {
        using var game = TestGame.Start();
        _ = new TankUpgrades(tankId) { ProtectionLevel = levels };
        var rating = new TankVR(tankId);
        Assert.Equal((low, high, now), (rating.MinVR, rating.MaxVR, rating.CurrentVR));
    }

    [Theory]
    [InlineData(-1, 0, 0f, 0f)]
    [InlineData(1010101, 5, 1f, 1.5f)]
    [InlineData(1010101, 25, 1f, 3.5f)]
    [InlineData(1011002, 7, 19f, 19.7f)]
    [InlineData(1010901, 0, 17f, 17f)]
    public void Weapon_rating_depends_on_tier_and_upgrades(int weaponId, int level, float low, float now)
    {
        using var game = TestGame.Start();
        if (weaponId > 0) new WeaponUpgrades(weaponId).WeaponLevel = level;
        var rating = new WeaponVR(weaponId);
        Assert.Equal((low, now), (rating.MinVR, rating.CurrentVR));
    }
}
