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
    private static BackEndManager Requests => BackEndManager.Instance!;

    [Fact]
    public async Task Battles_purchases_upgrades_and_settings_are_saved_on_the_server()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        var stored = await server.ProfileOf(player, put: new(new() { [ProfileKeys.PlayerName] = player.Nick }));
        using var game = Enter(player);
        Requests.SyncWithBackend();
        await Wait(game, static () => Requests.IsBestBackupUploaded);
        UserAccount.Instance.loginState = LoginState.Comparing; // from now on, the game sends only single changes

        Fight();
        BuyAndUpgrade();
        ChangeSettings();
        EarnMedals();

        await LongWait.Until(async () =>
        {
            stored = await server.ProfileOf(player);
            return !Changed().Any();
        }, () => game.Advance(0.1));
        Assert.Equal("", string.Join(' ', Changed()));

        IEnumerable<string> Changed() =>
            from own in Settings.ToBackEndDictionary() // the server's replies to purchases still change the profile
            where stored[own.Key] != own.Value
            select $"{own.Key}={own.Value}|{stored[own.Key]}";
    }

    private static void Fight()
    {
        UserManager.Instance.AddGameResults(new() { AceGunner = true });
        Settings.XP = 500;
        Settings.Vasks = 70;
        Settings.PlatinumBattles = 3;
        new TankStats(10101) { Battles = 4, Wins = 2, Kills = 9, Damage = 1200 }.SaveTankStats();
        Requests.UploadTankStatistic(10101);
        Requests.SavePlatinumBattles("3");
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
        Requests.UploadTankUpgrades(10206);
        _ = new WeaponUpgrades(vehicle.WeaponPrimaryID)
        {
            WeaponLevel = 4, MissileMaxLevelelPurchased = 2,
            LastWeaponUpgradeTime = new(2031, 1, 2, 3, 4, 5),
        };
        Requests.UploadWeaponUpgrades(vehicle.WeaponPrimaryID);
        Requests.UploadWeaponUpgrades(vehicle.WeaponSecondaryID);
        Assert.True(UserManager.Instance.SubCoins(1000));
        UserManager.Instance.SubGolds(5);
    }

    private static void ChangeSettings()
    {
        Settings.CameraSwitchAxisY = true;
        Settings.CameraRotationSpeed = 12.5f;
        Settings.JoyType = JoyTypeEnum.Analog;
        Settings.FireType = FireTypeEnum.Button;
        Settings.IsMusic = false;
        Settings.Language = "RU";
        Settings.IsVoiceMesagesEnabled = false;
        Settings.IsGameGraphicsLowQuality = true;
        Settings.AutomaticGunSight = 1;
        Settings.IsAutomaticGunSight = true;
        Requests.UploadSetup();

        (Settings.JoystickX, Settings.JoystickY) = (1, 2);
        (Settings.FireX, Settings.FireY) = (3, 4);
        (Settings.FireX02, Settings.FireY02) = (5, 6);
        (Settings.FireX03, Settings.FireY03) = (7, 8);
        Requests.SaveArangeControl();
        Settings.HelpHand = 77;
        Requests.SaveTapPointer();
    }

    private static void EarnMedals()
    {
        Settings.MedalExecutioner = 1;
        Settings.MedalAceGunner = 2;
        Settings.MedalTankKiller = 3;
        Settings.MedalDefender = 4;
        Requests.SaveMedals();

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
        Requests.SaveAchievements();
        Settings.IsFacebookLiked = true;
        Requests.SendFacebook();
    }

    [Fact]
    [ExpectsErrors("GetMedalPrice.php error incorrect lenght")]
    public async Task Prices_come_from_the_server_and_invalid_ones_are_ignored()
    {
        await using var server = new TestServer();
        using var game = Enter(await server.Join("Hunter"));
        await Offer("('medal', 'AceGunner', '12'), ('medal', 'Defender', 'many'), ('tier', '3', '70000'), ('tier', '4', '0')");
        Requests.GetMedals();
        Requests.GetTierPrice();
        await Wait(game, static () => StaticIdentifiers.GoldForAceGunner == 12 && TankManager.Instance.GetTankPriceByTier(3) == 70000);
        Assert.Equal((5, 180000), (StaticIdentifiers.GoldForDefender, TankManager.Instance.GetTankPriceByTier(4)));

        // Now the server has no prices of its own, so the game has to use its default prices again.
        await server.Do("DELETE FROM setting WHERE scope = 'tier'");
        Requests.GetTierPrice();
        await Wait(game, static () => TankManager.Instance.GetTankPriceByTier(3) == 60000);
        Assert.Equal(60000, TankManager.Instance.GetTankPriceByTier(3));

        var isRefused = false;
        Log.LineWritten += (text, _, _) => isRefused |= text.StartsWith("GetMedalPrice.php error", StringComparison.Ordinal);
        await Offer($"('medal', 'Executioner', '99'), ('medal', 'Z{Separator.Field}', '1')");
        Requests.GetMedals();
        await Wait(game, () => isRefused);
        Assert.Equal((true, 8), (isRefused, StaticIdentifiers.GoldForExecutioner));

        Task Offer(string rows) => server.Do("INSERT INTO setting (scope, name, value) VALUES " + rows);
    }

    [Theory]
    [InlineData("-1", false)]
    [InlineData("0", false)]
    [InlineData("0!", true)]
    [InlineData("1!a!", true)]
    [InlineData("1!a!b!", false)]
    [InlineData("2147483647!a!", false)]
    public void Price_list_is_only_read_if_it_is_complete(string list, bool isComplete) =>
        Assert.Equal(isComplete, BackEndManager.IsPriceList(list.Split('!')));

    [Fact]
    public async Task Settings_from_one_server_are_reset_on_the_next_server()
    {
        await using var strict = new TestServer();
        await strict.Do("""
            INSERT INTO setting (scope, name, value)
            VALUES ('property', 'clanafterbattles', '10'), ('property', 'regionUS', '1'),
                ('property', 'devlog', '1'), ('property', 'sound', '0')
            """);
        await using var usual = new TestServer();
        using var game = TestGame.Start();
        foreach (var (server, battles, regions, log) in new[] { (strict, 10, 2, 1), (usual, 0, 1, 0) })
        {
            GamePropertiesManager.RestoreFromString(await (await server.Join("Hunter")).Ask(Scripts.GetGameProperties, ("ver", "94")));
            var switched = (
                Preferences.GetInteger("clanafterbattles"), GamePropertiesManager.Regions.Count, Preferences.GetInteger("devlog"));
            Assert.Equal((battles, regions, log), switched);
            Assert.True(OptionsList.IsSoundOn); // servers can only change settings that are meant for them
        }
    }

    private static async Task Wait(GameHost game, Func<bool> until) => Assert.True(await LongWait.Until(game, until));

    /// <summary>Starts a game that is signed in.</summary>
    private static GameHost Enter(ServerPlayer player)
    {
        var game = GameHost.Start(new() { Options = { ["server"] = Ports.Address(player.Port) } });
        Preferences.Set(ProfileKeys.AccountName, player.Nick);
        ServerLogin.Store(player.Nick, player.Secret!.Text, hasOwnPassword: true);
        Settings.PlayerName = player.Nick;
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        game.Advance(0.1);
        UserAccount.Instance.loginState = LoginState.Comparing;
        return game;
    }
}
