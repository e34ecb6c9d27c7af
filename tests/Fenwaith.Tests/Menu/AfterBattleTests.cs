using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AfterBattleTests
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(12, true)]
    [InlineData(60, false)]
    public void Graphics_quality_is_chosen_automatically_only_after_the_first_measured_battle(float framesPerSecond, bool isLowQuality)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 1 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        EndBattle(framesPerSecond);
        Assert.Equal(isLowQuality, UserSettings.Instance.IsGameGraphicsLowQuality);

        // The player changes the setting. The next battle must not change it back.
        OptionsPanelController.Instance!.Switch(SwitchOption.HighQuality, isOn: isLowQuality);
        EndBattle(isLowQuality ? framesPerSecond : 60);
        Assert.Equal(!isLowQuality, UserSettings.Instance.IsGameGraphicsLowQuality);

        static void EndBattle(float averageFps)
        {
            GameStats.Instance.AverageFps = averageFps;
            QualityChoice.MakeAfterFirstBattle();
        }
    }

    [Theory]
    [InlineData("2026-12-23", true)]
    [InlineData("2027-01-06", true)]
    [InlineData("2027-03-26", false)]
    [InlineData("2027-12-03", false)]
    public void Postponed_Christmas_greeting_is_shown_later_but_only_around_Christmas(string date, bool isShown)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Clock.Local = DateTime.Parse(date, CultureInfo.InvariantCulture);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Preferences.Set("Christmas", 1);
        StartManager.Instance!.ShowOfferOrAd();
        game.Advance(1.5);
        Assert.Equal((isShown, 0), (SignedInGame.IsMessageShown(SystemMessages.Christmas), Preferences.GetInteger("Christmas")));
    }

    [Fact]
    public void Messages_after_a_battle_wait_until_the_open_window_is_closed()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 6 }.SaveTankStats();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        StartManager.Instance!.ShowOfferOrAd();
        WindowManager.ShowWindowSystemMessage()!.ShowPlayingElsewhere();
        game.Advance(3);
        Assert.True(SignedInGame.IsMessageShown(SystemMessages.PlayingElsewhere));
        SignedInGame.Window!.OnClickNo();
        game.Advance(1.5);
        Assert.True(SignedInGame.IsMessageShown(SystemMessages.FreeNick));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_window_covers_the_clan_war_page(bool isAfterWar)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        BackEndManager.Session.HasReachedMenu = true;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 6 }.SaveTankStats();
        if (isAfterWar) TeamPlay.War = new() { ClanTag = "", RoomName = "", Team = 1, HasReachedLobby = true };
        GameScenes.LoadMenu();
        game.Advance(8);
        Assert.Equal((isAfterWar, !isAfterWar), (ChatPanelController.Instance!.IsOpen, Scenes.Find("WindowNews") is { IsLive: true }));
        Assert.False(SignedInGame.IsMessageShown(SystemMessages.FreeNick));
        if (!isAfterWar) return;
        ChatPanelController.Instance.Close();
        game.Advance(5); // the game shows rewards before other messages
        Assert.True(SignedInGame.IsMessageShown(SystemMessages.FreeNick));
    }

    [Fact]
    public void Elite_vehicles_are_not_offered_to_a_player_who_owns_them_all()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var product in Products.GetProducts(ShoppingEnum.AceTank)) UserManager.Instance.AddGoods(product.Goods);
        Dice.Seed(1);
        var offerCount = 0;
        for (var battle = 0; battle < 150; battle++)
        {
            StartManager.Instance!.ShowOfferOrAd();
            game.Advance(1.2, frameSeconds: 0.1);
            Assert.False(SignedInGame.IsMessageShown(SystemMessages.BuyElite));
            if (SignedInGame.IsMessageShown(SystemMessages.BuyPremium)) offerCount++;
            SignedInGame.Window?.OnClickNo();
        }
        Assert.InRange(offerCount, 1, 20);
    }

    [Fact]
    public void Name_field_is_focused_after_a_taken_name_was_refused()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var messageWindow = WindowManager.ShowWindowSystemMessage()!;
        messageWindow.SetLabelFreeNick();
        messageWindow.FirstField.Input.Entry.Text = "Taken";
        messageWindow.Hide(); // the window stays hidden until the server responds
        game.Advance(1);
        WindowManager.ShowWindowSystemMessage()!.SetLabelNickExist();
        game.Type("77");
        game.Advance(0.1);
        Assert.Equal("Taken77", messageWindow.FirstField.Input.Entry.Text);
    }

    [Fact]
    public void Late_response_about_a_name_does_not_reveal_a_password_being_typed()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        var messageWindow = WindowManager.ShowWindowSystemMessage()!;
        messageWindow.Password.AskForNewPassword();
        messageWindow.FirstField.Input.Entry.Text = "secret77";
        messageWindow.SetLabelNickExist();
        Assert.Equal("", messageWindow.FirstField.Input.Entry.Text);
    }

    [Fact]
    public void Hangar_applies_the_chosen_graphics_quality_at_once()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        foreach (var isHighQuality in new[] { false, true })
        {
            OptionsPanelController.Instance!.Switch(SwitchOption.HighQuality, isHighQuality);
            game.Advance(0.05);
            Assert.Equal(!isHighQuality, Scenes.MainCamera!.IsLowQuality);
            Assert.True(Scenes.MainCamera.IsCloseUp); // even at low quality, the player's own vehicle is shown in full detail
        }
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.Escape)]
    public void Enter_and_Escape_lead_a_new_player_from_the_results_to_the_hangar(Key key)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(2);
        game.Press(key);
        game.Advance(5);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);
    }

    [Fact]
    public void Click_anywhere_closes_a_congratulation()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ReceivedGoodsWindow.Show(UiText.Congratulations, UiText.GiftDescription, new(Coins: 5));
        game.Advance(1.1); // clicks right after the page opens are ignored, because they were meant for the previous one
        Assert.True(Scenes.Find("PanelItemsPurchased")!.IsLive);
        game.MovePointer(new(5, 5));
        game.PressPointer();
        game.Advance(0.3);
        Assert.False(Scenes.Find("PanelItemsPurchased") is { IsLive: true });
    }
}
