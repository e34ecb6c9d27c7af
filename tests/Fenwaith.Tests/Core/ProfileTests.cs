using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ProfileTests
{
    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void New_player_gets_the_starting_values_exactly_once()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("start-").FullName;
        using (StartGame(folder))
        {
            Assert.Equal((4000, 36, 10101), (Settings.Coins, Settings.Golds, Settings.SelectedTankId));
            Assert.True(AppManager.IsFirstStartEver);
            var vehicleUpgrades = new TankUpgrades(10101);
            Assert.Equal((1010101, 1010102), (vehicleUpgrades.WeaponPrimaryID, vehicleUpgrades.WeaponSecondaryID));
            UserManager.Instance.AddGameResults(new() { PlayerId = 1, AceGunner = true });
        }
        // Without a server, no account was created. The next start therefore still counts as the first one, but the player keeps their
        // earnings.
        using (StartGame(folder))
        {
            Assert.Equal((4850, 38, 20), (Settings.Coins, Settings.Golds, Settings.XP));
            Assert.True(AppManager.IsFirstStartEver);
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Damaged_profile_line_does_not_reset_the_player()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("damaged-").FullName;
        using (StartGame(folder))
        {
            UserManager.Instance.Wallet.SetStartBalance(99999, 77);
            Settings.Options.CameraDistance = 5;
            _ = new TankUpgrades(10101) { MobilityLevel = 7 };
            Settings.daoManager.DeleteKey("10101uiP");
        }
        using (StartGame(folder))
        {
            Assert.Equal((99999, 77, 5), (Settings.Coins, Settings.Golds, Settings.Options.CameraDistance));
            Assert.True(UserSettings.Instance.OwnedVehicles.Contains(10101));
            Assert.Equal(7, new TankUpgrades(10101).MobilityLevel);
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("Hunter7", "xob4", "Hunter7")]
    [InlineData("Hunter7", "", "Hunter7")]
    [InlineData("", "xob4", "xob4")]
    public void Signing_in_keeps_the_accounts_name(string accountName, string nameInProfile, string expectedName)
    {
        using var game = TestGame.StartGame();
        Preferences.Set("pnkn", accountName);
        Settings.PlayerName = nameInProfile;
        UserManager.Instance.Nickname.SyncWithAccount();
        Assert.Equal((expectedName, expectedName), (Preferences.GetText("pnkn"), Settings.PlayerName));
    }

    private static GameHost StartGame(string folder)
    {
        var game = TestGame.StartGame(new() { DataFolder = folder });
        Scenes.Root.Add(new ProfileLoader());
        game.Advance(0.1);
        return game;
    }

    [Fact]
    [ExpectsErrors("cannot restore json User")]
    public void Restored_backup_equals_the_original()
    {
        string json;
        OrderedDictionary<string, string> backup;
        using (TestGame.StartGame())
        {
            Settings.daoManager.LoadPreferenc();
            Settings.PlayerName = "Éva";
            Settings.ValidOrders = " a,b\nc\n";
            Settings.Options.CameraDistance = 9.5f;
            foreach (var tankId in new[] { 10101, 10194 }) new TankUpgrades(tankId).PurchaseTank();
            var vehicleUpgrades = new TankUpgrades(10101) { MobilityLevel = 3, LastEngineUpgradeTime = new(2030, 1, 2, 3, 4, 5) };
            vehicleUpgrades.PurchaseUpgrade(2, TankUpgradeEnum.Engine);
            new TankStats(10101) { Kills = 3, LastBattle = new(2019, 3, 5, 14, 7, 0) }.SaveTankStats();

            backup = Settings.ToBackEndDictionary();
            Assert.Equal("a,bc", backup["rod"]);
            Assert.Equal(["pnk", "rod", "cads", "10101uiP", "tstat10101", "10101u1", "10101u2"], backup.Keys.Take(7));
            Assert.DoesNotContain(backup.Keys, static key => key.StartsWith("10102", StringComparison.Ordinal));
            json = System.Text.Json.JsonSerializer.Serialize(backup);
        }
        using (TestGame.StartGame())
        {
            Settings.daoManager.LoadPreferenc();
            new TankUpgrades(10206).PurchaseTank();
            Assert.False(Settings.RestoreFromJson("{}"));
            Assert.False(Settings.RestoreFromJson("no json"));
            Assert.True(UserSettings.Instance.OwnedVehicles.Contains(10206));
            Assert.True(Settings.RestoreFromJson(json));
            Assert.False(UserSettings.Instance.OwnedVehicles.Contains(10206));
            var restoredBackup = Settings.ToBackEndDictionary();
            Assert.Equal(backup, restoredBackup.Where(pair => backup.ContainsKey(pair.Key)));
        }
    }

    [Fact]
    public void Server_cannot_fill_the_profile_with_data()
    {
        using var game = TestGame.StartGame();
        var friends = Records.JoinRecords([new('x', 20_000), .. Enumerable.Repeat("Eve", 1000)]);
        for (var i = 0; i < 10; i++)
        {
            var backup = new Dictionary<string, string> { ["pnk"] = "Eva", ["flfc"] = friends, [$"other{i}"] = new('&', 50_000) };
            backup[ProfileKeys.ChangingDevices] = new('x', 50_000); // longer than a server would accept
            Assert.True(Settings.RestoreFromJson(System.Text.Json.JsonSerializer.Serialize(backup)));
        }
        // The game keeps profiles well below the server's limit, because characters such as "&" become six characters when they are sent.
        Assert.InRange(Settings.daoManager.Length, 300_000, Endpoints.MaxProfileLength * 3 / 4);
        Assert.InRange(Settings.daoManager.ReadString("flfc", "").Length, 1, 500);
        Assert.InRange(Settings.IncludedDevices.Names.Length, 0, 500);
    }

    [Fact]
    public void Number_of_store_orders_accepted_from_a_server_is_limited()
    {
        using var game = TestGame.StartGame();
        var orders = string.Join(',', Enumerable.Range(1, 2000).Select(static orderNumber => $"gold2800:{orderNumber}"));
        Assert.True(Settings.RestoreFromJson($$"""{"pnk":"Eva","rod":"{{orders}}"}"""));
        Assert.True(Settings.RestoreFromJson("""{"pnk":"Eva","rod":"gold2800:7"}"""));
        Assert.Equal(501, Settings.ValidOrders.Split(',').Length);
        Assert.EndsWith(",gold2800:2000", Settings.ValidOrders);
    }

    [Fact]
    public void New_battles_are_added_to_a_restored_backup()
    {
        using var game = TestGame.StartGame();
        FinishBattle();
        Assert.True(Settings.RestoreFromJson("{ \"pnk\": \"Eva\", \"stat\": \"05.03.2019,14:07,06.03.2019,08:00,70,30,90,4500,5,6\" }"));
        FinishBattle();
        FinishBattle();
        // The restored backup is from an older version and lacks the last of these totals, so it starts at 0.
        Assert.EndsWith(",72,30,90,4500,5,6,0", Settings.UserStat);

        static void FinishBattle()
        {
            UserStats.Instance.Battles = 1;
            UserStats.Instance.SaveUserStats();
        }
    }

    [Theory]
    [InlineData("NaN")]
    [InlineData("1e30")]
    [InlineData("-2147483648")]
    [InlineData("2147483647")]
    [ExpectsErrors("Not convert to", "StringToInt")]
    public void Extreme_numbers_in_a_backup_do_not_break_the_game(string number)
    {
        using var game = TestGame.StartGame();
        string[] keys = ["cads", "crs", "unsi", "uesa", "rabl", "10101u1", "10101u2", "10102u2"];
        var battleStats = $"05.03.2019,14:07,06.03.2019,08:00,{number},{number},{number},{number}";
        var backup = new Dictionary<string, string>
        {
            ["pnk"] = "Eva",
            ["10101uiP"] = "1",
            ["10102uiP"] = "1",
            ["stat"] = battleStats,
            ["tstat10101"] = battleStats,
            ["tstat10102"] = battleStats,
        };
        foreach (var key in keys) backup[key] = number;
        Assert.True(Settings.RestoreFromJson(System.Text.Json.JsonSerializer.Serialize(backup)));

        Assert.InRange(Settings.Options.CameraDistance, 2, 14);
        Assert.InRange(
            Settings.Options.CameraRotationSpeed, PlayerOptions.MinCameraRotationSpeed, PlayerOptions.MaxCameraRotationSpeed);
        var (xp, kills) = (Settings.XP, UserStats.Instance.Kills);
        UserManager.Instance.AddXP(100);
        UserRanking.AddPoints(30);
        UserStats.Instance.Kills = 1;
        Assert.True(Settings.XP >= xp && UserStats.Instance.Kills >= kills && Settings.Vasks >= 0);
        Assert.True(UserSettings.Instance.LifetimeTotals.CountBattles() >= 0);
        Assert.True(UserSettings.Instance.OwnedVehicles.SumUpgradeLevels() >= 0);
        Assert.InRange(UpgradableItem.Load(TankUpgradeEnum.Engine, 10101, cannonId: 0).Price, 1, int.MaxValue);
    }

    [Fact]
    public void Selecting_a_vehicle_selects_its_era()
    {
        using var game = TestGame.StartGame();
        Settings.SelectedTankId = 10206;
        Settings.SelectedTankId = 99999;
        Assert.Equal((EnumEra.modernEra, 99999), (AppManager.era, Settings.SelectedTankId));
        Assert.Equal(10206, Settings.daoManager.ReadInt("stki", 0));
        Settings.SelectedTankId = 12345;
        Assert.Equal((EnumEra.none, 12345), (AppManager.era, Settings.SelectedTankId));
    }

    [Fact]
    public void Player_lists_keep_the_newest_names()
    {
        using var game = TestGame.StartGame();
        var names = string.Concat(Enumerable.Range(1, 25).Select(static i => $"n{i}*%&%*"));
        Settings.FriendListForChat = names;
        Settings.BlackListForChat = names;
        Assert.EndsWith("n20*%&%*", Settings.FriendListForChat);
        Assert.EndsWith("n10*%&%*", Settings.BlackListForChat);
    }

    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(200, 1, 0.5)]
    [InlineData(400, 1, 1)]
    [InlineData(401, 2, 0.002)]
    [InlineData(900, 2, 1)]
    [InlineData(901, 3, 1 / 600.0)]
    [InlineData(1501, 4, 1 / 700.0)]
    [InlineData(30000, 22, 0.8)]
    public void Level_depends_on_rank_points(int rankPoints, int level, double progress)
    {
        using var game = TestGame.StartGame();
        var ranking = new UserRanking { NewVasks = rankPoints };
        Assert.Equal(level, ranking.LevelNumber);
        Assert.Equal(progress, ranking.NormalizedLevelValue, 0.0001);
    }

    [Fact]
    public void Battle_statistics_are_stored_and_read_back()
    {
        using var game = TestGame.StartGame();
        var stats = new TankStats(10101) { Battles = 1, Wins = 1, Kills = 3, Damage = 450, LastBattle = new(2019, 3, 5, 14, 7, 59) };
        stats.LastBattle = new(2019, 3, 6, 8, 0, 0);
        stats.SaveTankStats();
        Assert.Equal("05.03.2019,14:07,06.03.2019,08:00,1,1,3,450", Settings.ReadTankStats(10101));
        Settings.SaveWeaponStats(1010101, "30.11.-0001,00:00,x");
        var weaponStats = new WeaponStats(1010101) { Battles = 1 };
        Assert.Equal((2000, 1, 0), (weaponStats.FirstBattle.Year, weaponStats.Battles, weaponStats.Damage));
    }

    [Theory, ClassData(typeof(SystemLanguages))]
    public void Generated_names_are_valid_in_every_language(string language)
    {
        using var game = SystemLanguages.StartGame(language);
        for (var i = 0; i < 500; i++)
        {
            var nick = new UserName().CreateNickName();
            Assert.True(RegexUtils.IsValidCapitalNick(nick) && nick.Length >= 5 && char.IsAsciiDigit(nick[^1]), nick);
        }
    }
}
