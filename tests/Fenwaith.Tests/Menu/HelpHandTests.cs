using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HelpHandTests
{
    [Fact]
    public void The_hand_leads_from_button_to_button_and_pays_for_each_once()
    {
        using var game = Open();
        Assert.Equal("Play", PointedAt());
        UserSettings.Instance.HelpHand = 0b111 << 9; // only the way to the options and back
        TapPointerController.Instance!.ShowTapPointer();
        var coins = UserSettings.Instance.Coins;
        Assert.Equal("MenuButton", PointedAt());

        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal("Options", PointedAt());
        game.Tap("MenuButton"); // the list closes, the hand waits in it
        game.Advance(1);
        game.Tap("MenuButton");
        game.Advance(1);
        game.Tap("Options");
        game.Advance(1);
        Assert.Equal("Back", PointedAt());
        MenuManager.Instance!.HidePanels();
        game.Advance(0.1);
        Assert.Equal(coins + 2 * TapPointerController.Price, UserSettings.Instance.Coins);
        Assert.Equal((0, ""), (UserSettings.Instance.HelpHand, PointedAt()));
    }

    [Fact]
    public void The_hand_shows_what_a_page_is_for_before_it_shows_the_way_back()
    {
        using var game = Open();
        UserSettings.Instance.HelpHand = 0b11 << 3; // the way to an upgrade and back
        TapPointerController.Instance!.ShowTapPointer();
        Scenes.Find("BottomPanel")!.Find("Cannon")!.Get<Button>()!.Clicked!();
        game.Advance(0.7);
        var offer = Scenes.Find("UpgradePanel")!.Find("Offer")!.Area;
        game.MovePointer((offer.Corner(0) + offer.Corner(2)) / 2);
        game.PressPointer(); // too early: it is still faint
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.7);

        Assert.Equal("Offer", PointedAt());
        game.Press(Key.Enter);
        game.Release(Key.Enter);
        game.Advance(1);
        var tankId = UserSettings.Instance.SelectedTankId;
        Assert.True(new UpgradeSubject(TankUpgradeEnum.Weapon, tankId, WeaponManager.AlwaysUnlockedWeaponId).IsRunning);
        Assert.Equal("Back", PointedAt());
        UpgradeuUI.Instance!.HidePanel();
        game.Advance(1);

        UserSettings.Instance.HelpHand = 0b11 << 6; // to a garage, which leads on by itself
        TapPointerController.Instance!.ShowTapPointer();
        game.Tap("MenuButton");
        game.Advance(1);
        game.Tap("Garage");
        game.Advance(1.5);
        Assert.Equal(Words.MossGarage.Name, PointedAt());
        game.Tap(Words.MossGarage.Name);
        game.Advance(0.5);
        Assert.Equal((true, 0, ""), (PanelSelectorInfouUI.Instance!.ShowNow, UserSettings.Instance.HelpHand, PointedAt()));
    }

    [Fact]
    public void Whoever_took_the_training_before_his_first_battle_is_paid_for_it_and_led_on()
    {
        using var game = Open();
        UserSettings.Instance.IsTutorialFinished = true;
        UserSettings.Instance.HelpHand = ~0b1; // he has fought since
        TapPointerController.Instance!.ShowTapPointer();
        var coins = UserSettings.Instance.Coins;
        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal((coins + 2 * TapPointerController.Price, ""), (UserSettings.Instance.Coins, PointedAt()));
        Assert.Equal("500", Notice());
        TapPointerController.Instance.ShowTapPointer();
        Assert.Equal("Cannon", PointedAt());

        UserSettings.Instance.HelpHand = 0b11 << 9; // the list is still open, so he is paid again at once
        TapPointerController.Instance.ShowTapPointer();
        Assert.Equal("250", Notice());
    }

    [Fact]
    public void Whoever_has_left_the_game_on_a_page_is_led_on_from_the_hangar()
    {
        using var game = Open();
        UserSettings.Instance.HelpHand = ~0b1111; // an upgrade's page was open
        TapPointerController.Instance!.ShowTapPointer();
        Assert.Equal("MenuButton", PointedAt());
    }

    [Fact]
    public void Whoever_has_closed_the_list_without_the_training_is_led_there_again_for_no_more_coins()
    {
        using var game = Open();
        UserSettings.Instance.HelpHand = ~0b11;
        TapPointerController.Instance!.ShowTapPointer();
        Assert.Equal("MenuButton", PointedAt());
        var coins = UserSettings.Instance.Coins;
        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal((coins, "Training"), (UserSettings.Instance.Coins, PointedAt()));
    }

    [Fact]
    public void Whoever_has_the_list_open_already_is_shown_what_is_in_it()
    {
        using var game = Open();
        game.Tap("MenuButton");
        game.Advance(1);
        UserSettings.Instance.HelpHand = 0b111 << 9; // the way to the options and back
        var coins = UserSettings.Instance.Coins;
        TapPointerController.Instance!.ShowTapPointer();
        Assert.Equal((coins + TapPointerController.Price, "Options"), (UserSettings.Instance.Coins, PointedAt()));
    }

    [Fact]
    public void Whoever_upgrades_his_cannon_already_is_not_led_to_pay_gold_for_the_rest_of_the_time()
    {
        using var game = Open();
        var cannon = new UpgradeSubject(
            TankUpgradeEnum.Weapon, UserSettings.Instance.SelectedTankId, WeaponManager.AlwaysUnlockedWeaponId);
        Assert.True(cannon.TryStart());
        UserSettings.Instance.HelpHand = 0b11 << 3; // the way to an upgrade and back
        TapPointerController.Instance!.ShowTapPointer();
        Scenes.Find("BottomPanel")!.Find("Cannon")!.Get<Button>()!.Clicked!();
        game.Advance(1);
        Assert.Equal("Back", PointedAt());
    }

    [Fact]
    public void Whoever_has_seen_all_is_shown_once_that_his_rank_leads_to_his_record()
    {
        using var game = Open();
        UserSettings.Instance.HelpHand = 0;
        TapPointerController.Instance!.ShowTapPointer();
        game.Advance(3);
        Assert.Equal("Hint", PointedAt());

        game.Tap("Player");
        Assert.True(StatisticsController.Instance!.ShowNow);
        StatisticsController.Instance.HidePanel();
        TapPointerController.Instance.ShowTapPointer();
        game.Advance(3);
        Assert.Equal("", PointedAt());
    }

    private static GameHost Open()
    {
        var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        return game;
    }

    /// <summary>There is one at a time, or they would lie on each other.</summary>
    private static string Notice()
    {
        var notices = new List<AmountLine>();
        Scenes.Root.GetBelow(notices);
        return Assert.Single(notices).Amount.Text;
    }

    private static string PointedAt() => Scenes.Find("TapPointer")?.Parent?.Name ?? "";
}
