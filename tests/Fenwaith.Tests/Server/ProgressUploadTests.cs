using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Tests that the game and the server have the same profile, although the game sends only single changes instead of the whole profile.
/// </summary>
[Trait("Category", "Server")]
public sealed class ProgressUploadTests
{
    private static UserSettings Settings => UserSettings.Instance;
    private static BackEndManager BackEnd => BackEndManager.Instance!;

    [Fact]
    public async Task Battles_purchases_upgrades_and_settings_are_saved_on_the_server()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        var storedProfile = await server.GetProfile(player, newProfile: new(new() { [ProfileKeys.PlayerName] = player.Nick }));
        using var game = StartSignedInGame(player);
        BackEnd.ProfileComparison.CompareIfDue();
        await WaitUntil(game, static () => BackEnd.IsBestBackupUploaded);
        UserAccount.Instance.loginState = LoginState.ComparingProfiles; // from now on, the game sends only single changes

        FinishBattle();
        BuyAndUpgrade();
        ChangeSettings();
        EarnMedals();

        await WaitHelper.WaitUntil(async () =>
        {
            storedProfile = await server.GetProfile(player);
            return !FindDifferences().Any();
        }, () => game.Advance(0.1));
        Assert.Equal("", string.Join(' ', FindDifferences()));

        IEnumerable<string> FindDifferences() =>
            from entry in Settings.ToBackEndDictionary() // read again, because the server's replies change the profile
            where storedProfile[entry.Key] != entry.Value
            select $"{entry.Key}={entry.Value}|{storedProfile[entry.Key]}";
    }

    private static void FinishBattle()
    {
        UserManager.Instance.AddGameResults(new() { AceGunner = true });
        Settings.XP = 500;
        Settings.Vasks = 70;
        Settings.PlatinumBattles = 3;
        new TankStats(10101) { Battles = 4, Wins = 2, Kills = 9, Damage = 1200 }.SaveTankStats();
        BackEnd.Battles.UploadVehicleStatistics(10101);
        BackEnd.WalletReports.SavePremiumBattles("3");
    }

    private static void BuyAndUpgrade()
    {
        new TankUpgrades(10206).PurchaseTank(); // this also buys the vehicle's weapons
        var vehicle = new TankUpgrades(10206)
        {
            ProtectionLevel = 1, MobilityLevel = 2, ViewRangeLevel = 3,
            LastEngineUpgradeTime = new(2030, 1, 2, 3, 4, 5),
        };
        vehicle.ShieldMaxLevelelPurchased = 1;
        vehicle.EngineMaxLevelelPurchased = 2;
        vehicle.RangeMaxLevelelPurchased = 3;
        BackEnd.Purchases.UploadVehicleUpgrades(10206);
        _ = new WeaponUpgrades(vehicle.WeaponPrimaryID)
        {
            WeaponLevel = 4, MissileMaxLevelelPurchased = 2,
            LastWeaponUpgradeTime = new(2031, 1, 2, 3, 4, 5),
        };
        BackEnd.Purchases.UploadWeaponUpgrades(vehicle.WeaponPrimaryID);
        BackEnd.Purchases.UploadWeaponUpgrades(vehicle.WeaponSecondaryID);
        Assert.True(UserManager.Instance.Wallet.TryPayCoins(1000));
        UserManager.Instance.Wallet.TryPayGold(5);
    }

    private static void ChangeSettings()
    {
        Settings.CameraSwitchAxisY = true;
        Settings.Options.CameraRotationSpeed = 12.5f;
        Settings.Options.JoyType = JoyTypeEnum.Analog;
        Settings.FireType = FireTypeEnum.Button;
        Settings.IsMusic = false;
        Settings.Language = "RU";
        Settings.IsVoiceMesagesEnabled = false;
        Settings.IsGameGraphicsLowQuality = true;
        Settings.AutomaticGunSight = 1;
        Settings.Options.IsAimAssistOn = true;
        BackEnd.Settings.UploadOptions();

        (Settings.JoystickX, Settings.JoystickY) = (1, 2);
        (Settings.FireX, Settings.FireY) = (3, 4);
        (Settings.FireX02, Settings.FireY02) = (5, 6);
        (Settings.FireX03, Settings.FireY03) = (7, 8);
        BackEnd.Settings.UploadTouchControls();
        Settings.HelpHand = 77;
        BackEnd.Settings.UploadHelpPointers();
    }

    private static void EarnMedals()
    {
        Settings.MedalExecutioner = 1;
        Settings.MedalAceGunner = 2;
        Settings.MedalTankKiller = 3;
        Settings.MedalDefender = 4;
        BackEnd.Settings.UploadMedals();

        Settings.ActualOrder = Settings.LastUsedID = 5; // all achievements are finished, so no more rewards are paid
        Settings.ActualStep = 6;
        Settings.LastBattlesCount = 8;
        Settings.LastWinsCount = 9;
        Settings.LastDamageCount = 10;
        Settings.LastKillsCount = 11;
        Settings.LastAttributesWrited = true;
        Settings.LastAchievementVersion = AppConstant.VersionAchievements;
        Settings.LastFullUpgraded = 13;
        Settings.FullUpgradeWrited = true;
        BackEnd.Settings.UploadAchievements();
        Settings.IsFacebookLiked = true;
        BackEnd.Settings.ReportSocialPageVisit();
    }

    [Fact]
    [ExpectsErrors("GetMedalPrice.php error incorrect lenght")]
    public async Task Prices_come_from_the_server_and_invalid_ones_are_ignored()
    {
        await using var server = new TestServer();
        using var game = StartSignedInGame(await server.AddPlayer("Hunter"));
        await AddSettings("('medal', 'AceGunner', '12'), ('medal', 'Defender', 'many'), ('tier', '3', '70000'), ('tier', '4', '0')");
        BackEnd.Prices.FetchMedalRewards();
        BackEnd.Prices.FetchVehiclePrices();
        await WaitUntil(game, static () => MedalRewards.Current.AceGunner == 12 && VehiclePrices.GetPrice(3) == 70000);
        Assert.Equal((5, 180000), (MedalRewards.Current.Defender, VehiclePrices.GetPrice(4)));

        // Now the server has no prices of its own, so the game has to use its default prices again.
        await server.Execute("DELETE FROM setting WHERE scope = 'tier'");
        BackEnd.Prices.FetchVehiclePrices();
        await WaitUntil(game, static () => VehiclePrices.GetPrice(3) == 60000);
        Assert.Equal(60000, VehiclePrices.GetPrice(3));

        var isRefused = false;
        Log.LineWritten += (text, _, _) => isRefused |= text.StartsWith("GetMedalPrice.php error", StringComparison.Ordinal);
        await AddSettings($"('medal', 'Executioner', '99'), ('medal', 'Z{Separator.Field}', '1')");
        BackEnd.Prices.FetchMedalRewards();
        await WaitUntil(game, () => isRefused);
        Assert.Equal((true, 8), (isRefused, MedalRewards.Current.Executioner));

        Task AddSettings(string rows) => server.Execute("INSERT INTO setting (scope, name, value) VALUES " + rows);
    }

    [Theory]
    [InlineData("-1", false)]
    [InlineData("0", false)]
    [InlineData("0!", true)]
    [InlineData("1!a!", true)]
    [InlineData("1!a!b!", false)]
    [InlineData("2147483647!a!", false)]
    public void Price_list_is_only_read_if_it_is_complete(string priceList, bool isComplete) =>
        Assert.Equal(isComplete, PriceLists.IsCompleteList(priceList.Split('!')));

    [Fact]
    public async Task Settings_from_one_server_are_reset_on_the_next_server()
    {
        await using var customServer = new TestServer();
        await customServer.Execute("""
            INSERT INTO setting (scope, name, value)
            VALUES ('property', 'clanafterbattles', '10'), ('property', 'regionUS', '1'),
                ('property', 'devlog', '1'), ('property', 'sound', '0')
            """);
        await using var defaultServer = new TestServer();
        using var game = TestGame.StartGame();
        foreach (var (server, minBattles, regionCount, logSetting) in new[] { (customServer, 10, 2, 1), (defaultServer, 0, 1, 0) })
        {
            GamePropertiesManager.RestoreFromString(
                await (await server.AddPlayer("Hunter")).Ask(Endpoints.GetGameProperties, ("ver", "94")));
            var appliedSettings = (
                Preferences.GetInteger("clanafterbattles"), GamePropertiesManager.Current.Regions.Count, Preferences.GetInteger("devlog"));
            Assert.Equal((minBattles, regionCount, logSetting), appliedSettings);
            Assert.True(SoundSetting.IsOn); // servers can only change settings that are meant for them
        }
    }

    private static async Task WaitUntil(GameHost game, Func<bool> condition) => Assert.True(await WaitHelper.WaitUntil(game, condition));

    /// <summary>Starts a game that is signed in.</summary>
    private static GameHost StartSignedInGame(ServerPlayer player)
    {
        var game = GameHost.Start(new() { Options = { ["server"] = Ports.GetAddress(player.Port) } });
        Preferences.Set(ProfileKeys.AccountName, player.Nick);
        BackEndManager.Session.Login.StoreAccount(player.Nick, player.Secret!.Text, hasOwnPassword: true);
        Settings.PlayerName = player.Nick;
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        game.Advance(0.1);
        UserAccount.Instance.loginState = LoginState.ComparingProfiles;
        return game;
    }
}
