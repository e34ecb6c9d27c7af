using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AfterBattleTests
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(12, true)]
    [InlineData(60, false)]
    public void Graphics_quality_is_chosen_automatically_only_after_the_first_measured_battle(float framesPerSecond, bool isLow)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 1 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        End(framesPerSecond);
        Assert.Equal(isLow, UserSettings.Instance.IsGameGraphicsLowQuality);

        // The player changes the setting. The next battle must not change it back.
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
    public void Postponed_Christmas_greeting_is_shown_later_but_only_around_Christmas(string day, bool comes)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Clock.Local = DateTime.Parse(day, CultureInfo.InvariantCulture);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Preferences.Set("Christmas", 1);
        StartManager.Instance!.ShowMessageAfterBattle();
        game.Advance(1.5);
        Assert.Equal((comes, 0), (AccountGame.IsMessageShown(SystemMessages.Christmas), Preferences.GetInteger("Christmas")));
    }

    [Fact]
    public void Messages_after_a_battle_wait_until_the_open_window_is_closed()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 6 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        StartManager.Instance!.ShowMessageAfterBattle();
        WindowManager.ShowWindowSystemMessage()!.SetLabelPlaysElsewhere();
        game.Advance(3);
        Assert.True(AccountGame.IsMessageShown(SystemMessages.PlaysElsewhere));
        AccountGame.Window!.OnClickNo();
        game.Advance(1.5);
        Assert.True(AccountGame.IsMessageShown(SystemMessages.FreeNick));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_window_covers_the_clan_war_page(bool wasWar)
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
        Assert.False(AccountGame.IsMessageShown(SystemMessages.FreeNick));
        if (!wasWar) return;
        ChatPanelController.Instatce.HidePanel();
        game.Advance(5); // rewards are shown first
        Assert.True(AccountGame.IsMessageShown(SystemMessages.FreeNick));
    }

    [Fact]
    public void Elite_vehicles_are_not_offered_to_a_player_who_owns_them_all()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var product in Products.GetProducts(ShoppingEnum.AceTank)) product.Goods.Grant();
        Dice.Seed(1);
        var offers = 0;
        for (var battle = 0; battle < 150; battle++)
        {
            StartManager.Instance!.ShowMessageAfterBattle();
            game.Advance(1.2, frame: 0.1);
            Assert.False(AccountGame.IsMessageShown(SystemMessages.BuyElite));
            if (AccountGame.IsMessageShown(SystemMessages.BuyPremium)) offers++;
            AccountGame.Window?.OnClickNo();
        }
        Assert.InRange(offers, 1, 20);
    }

    [Fact]
    public void Name_field_is_focused_after_a_taken_name_was_refused()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var message = WindowManager.ShowWindowSystemMessage()!;
        message.SetLabelFreeNick();
        message.First.Field.Entry.Text = "Taken";
        message.HideThis(); // the window stays hidden until the server responds
        game.Advance(1);
        WindowManager.ShowWindowSystemMessage()!.SetLabelNickExist();
        game.Type("77");
        game.Advance(0.1);
        Assert.Equal("Taken77", message.First.Field.Entry.Text);
    }

    [Fact]
    public void Late_response_about_a_name_does_not_reveal_a_password_being_typed()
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
    public void Hangar_applies_the_chosen_graphics_quality_at_once()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var isHigh in new[] { false, true })
        {
            OptionsPanelController.Instance!.OnChangeQualityLow(isHigh);
            game.Advance(0.05);
            Assert.Equal(!isHigh, Scenes.MainCamera!.IsLowQuality);
            Assert.True(Scenes.MainCamera.IsCloseUp); // the player's vehicle stays at full detail
        }
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.Escape)]
    public void Enter_and_Escape_lead_a_new_player_from_the_results_to_the_hangar(Key key)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(2);
        game.Press(key);
        game.Advance(5);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);
    }

    [Fact]
    public void Click_anywhere_closes_a_congratulation()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        PanelCoinsPurchasedDynauUI.Show(Words.WellDone, Words.GiftReason, new(Coins: 5));
        game.Advance(1.1); // clicks right after the page opens are ignored, because they were meant for the previous one
        Assert.True(Scenes.Find("PanelItemsPurchased")!.IsLive);
        game.MovePointer(new(5, 5));
        game.PressPointer();
        game.Advance(0.3);
        Assert.False(Scenes.Find("PanelItemsPurchased") is { IsLive: true });
    }
}
