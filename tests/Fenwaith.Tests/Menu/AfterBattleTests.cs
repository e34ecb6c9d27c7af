using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AfterBattleTests
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(12, true)]
    [InlineData(60, false)]
    public void The_first_measured_battle_chooses_the_quality_and_nothing_else_does(float framesPerSecond, bool isLow)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 1 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        End(framesPerSecond);
        Assert.Equal(isLow, UserSettings.Instance.IsGameGraphicsLowQuality);

        // The player's own choice, which may also come before that battle.
        OptionsPanelController.Instance!.OnChangeQualityLow(isHigh: isLow);
        End(isLow ? framesPerSecond : 60);
        Assert.Equal(!isLow, UserSettings.Instance.IsGameGraphicsLowQuality);

        static void End(float measured)
        {
            GameStats.Instance.GameAvgFps = measured;
            StartManager.ChooseQuality();
        }
    }

    [Theory]
    [InlineData("2026-12-23", true)]
    [InlineData("2027-01-06", true)]
    [InlineData("2027-03-26", false)]
    [InlineData("2027-12-03", false)]
    public void A_greeting_that_came_at_a_bad_moment_waits_for_the_way_back_but_not_for_another_season(string day, bool comes)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Clock.Local = DateTime.Parse(day, CultureInfo.InvariantCulture);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Preferences.Set("Christmas", 1);
        StartManager.Instance!.ShowMessageAfterBattle();
        game.Advance(1.5);
        Assert.Equal((comes, 0), (AccountGame.Says(SystemMessages.Christmas), Preferences.Whole("Christmas")));
    }

    [Fact]
    public void What_is_said_after_a_battle_waits_until_the_player_has_read_what_stands_there()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 6 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        StartManager.Instance!.ShowMessageAfterBattle();
        WindowManager.ShowWindowSystemMessage()!.SetLabelPlaysElsewhere();
        game.Advance(3);
        Assert.True(AccountGame.Says(SystemMessages.PlaysElsewhere));
        AccountGame.Window!.OnClickNo();
        game.Advance(1.5);
        Assert.True(AccountGame.Says(SystemMessages.FreeNick));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_covers_the_page_that_tells_of_a_war(bool wasWar)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        AppManager.IsLoginComplete = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 6 }.SaveTankStats();
        TeamPlay.IsBrigadeWar = TeamPlay.IsBackFromBrigadeWar = wasWar;
        AppManager.LoadMenuScene();
        game.Advance(8);
        Assert.Equal((wasWar, !wasWar), (ChatPanelController.Instatce!.ShowNow, Scenes.Find("WindowNews") is { IsLive: true }));
        Assert.False(AccountGame.Says(SystemMessages.FreeNick));
        if (!wasWar) return;
        ChatPanelController.Instatce.HidePanel();
        game.Advance(5); // he is told first what the battles have brought him
        Assert.True(AccountGame.Says(SystemMessages.FreeNick));
    }

    [Fact]
    public void Whoever_has_all_elite_vehicles_is_offered_none()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var product in Products.On(ShoppingEnum.AceTank)) product.Goods.Grant();
        Dice.Seed(1);
        var offers = 0;
        for (var battle = 0; battle < 150; battle++)
        {
            StartManager.Instance!.ShowMessageAfterBattle();
            game.Advance(1.2, frame: 0.1);
            Assert.False(AccountGame.Says(SystemMessages.BuyElite));
            if (AccountGame.Says(SystemMessages.BuyPremium)) offers++;
            AccountGame.Window?.OnClickNo();
        }
        Assert.InRange(offers, 1, 20);
    }

    [Fact]
    public void Whoever_chose_a_taken_name_types_the_next_one_at_once()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var message = WindowManager.ShowWindowSystemMessage()!;
        message.SetLabelFreeNick();
        message.First.Field.Entry.Text = "Taken";
        message.HideThis(); // until the server has answered
        game.Advance(1);
        WindowManager.ShowWindowSystemMessage()!.SetLabelNickExist();
        game.Type("77");
        game.Advance(0.1);
        Assert.Equal("Taken77", message.First.Field.Entry.Text);
    }

    [Fact]
    public void A_late_answer_about_a_name_shows_no_password_that_is_typed_meanwhile()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var message = WindowManager.ShowWindowSystemMessage()!;
        message.SetLabelNewPassword();
        message.First.Field.Entry.Text = "secret77";
        message.SetLabelNickExist();
        Assert.Equal("", message.First.Field.Entry.Text);
    }

    [Fact]
    public void The_hangar_shows_the_chosen_quality_at_once()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var isHigh in new[] { false, true })
        {
            OptionsPanelController.Instance!.OnChangeQualityLow(isHigh);
            game.Advance(0.05);
            Assert.Equal(!isHigh, Scenes.MainCamera!.IsCoarse);
            Assert.True(Scenes.MainCamera.IsCloseUp); // the player's vehicle stays as it is
        }
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.Escape)]
    public void Both_keys_lead_a_beginner_from_his_results_into_the_hangar(Key key)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(2);
        game.Press(key);
        game.Advance(5);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);
    }

    [Fact]
    public void A_click_anywhere_closes_a_congratulation()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        PanelCoinsPurchasedDynauUI.Show(Words.WellDone, Words.GiftReason, new(Coins: 5));
        game.Advance(1.1); // until then a click was meant for what lies below
        Assert.True(Scenes.Find("PanelItemsPurchased")!.IsLive);
        game.MovePointer(new(5, 5));
        game.PressPointer();
        game.Advance(0.3);
        Assert.False(Scenes.Find("PanelItemsPurchased") is { IsLive: true });
    }
}
