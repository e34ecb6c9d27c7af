using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[ExpectsErrors(" error:")] // logged if the test is still running when the game notices that there is no account server
public sealed class ResultsPageTests
{
    /// <summary>A bot host that lost the connection before the battle reaches the results page without any statistics.</summary>
    [Theory]
    [InlineData(false, AppConstant.SceneGameResults)]
    [InlineData(true, AppConstant.SceneLobbyAI)]
    public void Results_without_statistics_show_zeros_and_can_be_left(bool isBotHost, string nextScene)
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        (GameNetwork.IsOfflineGame, BotHostSettings.Current.IsActive) = (false, isBotHost);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(8);
        var ownStats = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal((0, 0, 0), (ownStats.Reward.Experience, ownStats.Reward.TotalCoins, ownStats.Reward.Gold));
        Assert.NotNull(Scenes.Find(UiText.MainMenu.Name));
        game.Advance(4);
        Assert.Equal(nextScene, Scenes.Name);
    }

    [Fact]
    public void Medals_are_shown_after_the_level_up_window_has_closed()
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        var stats = GameStats.Instance;
        SampleStats.Register(stats);
        stats.GameIsOver(GameResultEnum.Victory, elapsedTime: 120, avgFps: 60);
        new BattleMedals(stats).Award();
        UserRanking.SetupTestData();
        UserRanking.AddPoints(stats.GetMyPlayerStats().Reward.Experience);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(3.8); // waits until the page has counted up all points
        var medals = Scenes.Find("GameResults")!.Get<MedalResultController>()!.Medals;
        Assert.NotNull(Scenes.Find("LevelUp"));
        Assert.DoesNotContain(medals, static medal => medal.IsOn);
        game.Advance(1.5);
        Assert.Null(Scenes.Find("LevelUp"));
        Assert.True(medals[0].IsOn);
        Assert.NotNull(Scenes.Find("Sparks"));
    }

    /// <summary>The game logs an error if the headings overlap, and errors make the test fail.</summary>
    [Theory]
    [InlineData(StaticIdentifiers.EN_TRANS)]
    [InlineData(StaticIdentifiers.RU_TRANS)]
    public void Results_heading_fits_in_every_language(string language)
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        UserSettings.Instance.Translation = language;
        SampleStats.Register(GameStats.Instance);
        GameStats.Instance.GameIsOver(GameResultEnum.Victory, elapsedTime: 120, avgFps: 60);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(1);
        Assert.True(Scenes.Find("Heading")!.IsLive);
    }

    /// <summary>
    /// Players who go from battle to battle may not open the hangar for hours, but their upgrades have to be finished anyway.
    /// </summary>
    [Fact]
    public void Finished_upgrades_apply_to_the_next_battle_without_visiting_the_hangar()
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        GameNetwork.Net = new MemoryNet(seed: 1);
        var upgrades = new TankUpgrades(TankManager.AlwaysUnlockedTankId);
        upgrades.PurchaseTank();
        upgrades.LastEngineUpgradeTime = Clock.Local.AddMinutes(-1);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(1);
        Scenes.Find("GameResults")!.Get<ResultsPage>()!.OnClickPlayButton();
        game.Advance(1);
        Assert.Equal((AppConstant.SceneLobby, 1), (Scenes.Name, new TankUpgrades(upgrades.tankId).MobilityLevel));
    }

    [Fact]
    public void Achievements_advance_from_battle_to_battle_and_are_shown_in_the_hangar()
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        GameNetwork.Net = new MemoryNet(seed: 1);
        AchievementController.CreateTracker().Update(noticeDelaySeconds: 0);
        for (var battle = 1; battle <= 9; battle++)
        {
            if (battle == 9) TeamPlay.Platoon = new();
            new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 1, Wins = 1, Kills = 1 }.SaveTankStats();
            Scenes.Load(AppConstant.SceneGameResults);
            game.Advance(1);
            Scenes.Find("GameResults")!.Get<ResultsPage>()!.OnClickPlayButton();
            game.Advance(1);
        }
        // The player has finished three achievements: for 5 battles, 2 victories and 2 kills.
        Assert.Equal((4, 3), (UserSettings.Instance.ActualOrder, AchievementNews.Current.UnseenCount));
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(0.5);
        Social.Instance.PlatoonActions.Invitations.Receive("Ann", AppConstant.VersionCommCenter);
        Social.Instance.PlatoonActions.Invitations.Accept();
        game.Advance(5);
        Assert.Null(Scenes.Find("PanelItemsPurchased")); // the panel stays hidden while another platoon member is waiting
        Social.Instance.Platoon.Leave();
        game.Advance(1.5);
        Assert.Equal(NumberFormatter.FormatGrouped(3 * 1250),
            Scenes.Find<ReceivedGoodsWindow>("PanelItemsPurchased")!.Coins.AmountLabel.Text);
    }

    /// <summary>
    /// The server comes back while the player reads the results. The main button leads directly to the next battle, so the menu can't
    /// reconnect the game.
    /// </summary>
    [Fact]
    public void Next_battle_is_online_again_as_soon_as_the_server_is_back()
    {
        using var game = TestGame.StartGame(
            new() { Assemblies = GameAssemblies.Content, Seed = 1, Options = { ["server"] = Ports.GetAddress(7) } });
        var network = new MemoryNet(seed: 1);
        GameNetwork.Net = network;
        App.FrameStarting += () => network.Now = Clock.RealTime;
        GameServer.IsUnreachable = true;
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(4);
        UserAccount.Instance.loginState = LoginState.Login;
        game.Advance(4);
        using var server = new RoomServer(network.Listen(7), new() { Accounts = new UncheckedAccounts() });
        App.FrameStarting += () => server.Step(Clock.RealTime);
        game.Advance(10);
        Scenes.Find("GameResults")!.Get<ResultsPage>()!.OnClickPlayButton();
        game.Advance(4);
        Assert.Equal((false, true), (GameServer.IsUnreachable, LobbyManageruUI.Instance != null && GameNetwork.Client.Room != null));
    }
}
