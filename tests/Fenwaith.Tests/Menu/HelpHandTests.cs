using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HelpHandTests
{
    [Fact]
    public void Help_hand_guides_from_button_to_button_and_pays_for_each_once()
    {
        using var game = OpenMenu();
        Assert.Equal("Play", GetPointedWidget());
        UserSettings.Instance.HelpHand = 0b111 << 9; // the help hand's only remaining steps lead to the options page and back
        TapPointerController.Instance!.ShowNextStep();
        var coins = UserSettings.Instance.Coins;
        Assert.Equal("MenuButton", GetPointedWidget());

        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal("Options", GetPointedWidget());
        game.Tap("MenuButton"); // closes the menu, although the hand points to a button inside it
        game.Advance(1);
        game.Tap("MenuButton");
        game.Advance(1);
        game.Tap("Options");
        game.Advance(1);
        Assert.Equal("Back", GetPointedWidget());
        MenuManager.Instance!.GoBack();
        game.Advance(0.1);
        Assert.Equal(coins + 2 * TourReward.Coins, UserSettings.Instance.Coins);
        Assert.Equal((0, ""), (UserSettings.Instance.HelpHand, GetPointedWidget()));
    }

    [Fact]
    public void Help_hand_points_to_the_main_button_of_a_page_before_the_back_button()
    {
        using var game = OpenMenu();
        UserSettings.Instance.HelpHand = 0b11 << 3; // the help hand's only remaining steps lead to an upgrade page and back
        TapPointerController.Instance!.ShowNextStep();
        Scenes.Find("BottomPanel")!.Find("Cannon")!.Get<Button>()!.Clicked!();
        game.Advance(0.7);
        var offerArea = Scenes.Find("UpgradePanel")!.Find("Offer")!.Area;
        game.MovePointer(offerArea.Centre);
        game.PressPointer(); // too early, because the page is still fading in
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.7);

        Assert.Equal("Offer", GetPointedWidget());
        game.Press(Key.Enter);
        game.Release(Key.Enter);
        game.Advance(1);
        var tankId = UserSettings.Instance.SelectedTankId;
        Assert.True(UpgradableItem.Load(TankUpgradeEnum.Weapon, tankId, WeaponManager.AlwaysUnlockedWeaponId).IsUpgrading);
        Assert.Equal("Back", GetPointedWidget());
        UpgradeuUI.Instance!.Close();
        game.Advance(1);

        // The remaining steps lead to the garage page, which closes by itself when a garage is selected.
        UserSettings.Instance.HelpHand = 0b11 << 6;
        TapPointerController.Instance!.ShowNextStep();
        game.Tap("MenuButton");
        game.Advance(1);
        game.Tap("Garage");
        game.Advance(1.5);
        Assert.Equal(UiText.MossGarage.Name, GetPointedWidget());
        game.Tap(UiText.MossGarage.Name);
        game.Advance(0.5);
        Assert.Equal((true, 0, ""), (PanelSelectorInfouUI.Instance!.IsOpen, UserSettings.Instance.HelpHand, GetPointedWidget()));
    }

    [Fact]
    public void Tutorial_finished_before_the_first_battle_is_rewarded_and_its_steps_are_skipped()
    {
        using var game = OpenMenu();
        UserSettings.Instance.IsTutorialFinished = true;
        UserSettings.Instance.HelpHand = ~0b1; // the player has already fought a battle, so the first step is done
        TapPointerController.Instance!.ShowNextStep();
        var coins = UserSettings.Instance.Coins;
        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal((coins + 2 * TourReward.Coins, ""), (UserSettings.Instance.Coins, GetPointedWidget()));
        Assert.Equal("500", GetNoticeText());
        TapPointerController.Instance.ShowNextStep();
        Assert.Equal("Cannon", GetPointedWidget());

        UserSettings.Instance.HelpHand = 0b11 << 9; // the next step is to open the menu, which is still open, so the player is paid at once
        TapPointerController.Instance.ShowNextStep();
        Assert.Equal("250", GetNoticeText());
    }

    [Fact]
    public void Help_hand_restarts_from_the_hangar_after_the_game_was_closed_on_a_page()
    {
        using var game = OpenMenu();
        UserSettings.Instance.HelpHand = ~0b1111; // the game was closed while an upgrade page was open
        TapPointerController.Instance!.ShowNextStep();
        Assert.Equal("MenuButton", GetPointedWidget());
    }

    [Fact]
    public void Help_hand_repeats_the_steps_to_the_tutorial_without_paying_again()
    {
        using var game = OpenMenu();
        UserSettings.Instance.HelpHand = ~0b11;
        TapPointerController.Instance!.ShowNextStep();
        Assert.Equal("MenuButton", GetPointedWidget());
        var coins = UserSettings.Instance.Coins;
        game.Tap("MenuButton");
        game.Advance(1);
        Assert.Equal((coins, "Training"), (UserSettings.Instance.Coins, GetPointedWidget()));
    }

    [Fact]
    public void Help_hand_skips_opening_the_menu_if_it_is_open()
    {
        using var game = OpenMenu();
        game.Tap("MenuButton");
        game.Advance(1);
        UserSettings.Instance.HelpHand = 0b111 << 9; // the help hand's only remaining steps lead to the options page and back
        var coins = UserSettings.Instance.Coins;
        TapPointerController.Instance!.ShowNextStep();
        Assert.Equal((coins + TourReward.Coins, "Options"), (UserSettings.Instance.Coins, GetPointedWidget()));
    }

    [Fact]
    public void Help_hand_does_not_suggest_paying_gold_for_a_running_upgrade()
    {
        using var game = OpenMenu();
        var cannonUpgrade = UpgradableItem.Load(
            TankUpgradeEnum.Weapon, UserSettings.Instance.SelectedTankId, WeaponManager.AlwaysUnlockedWeaponId);
        Assert.True(cannonUpgrade.TryStartUpgrade());
        UserSettings.Instance.HelpHand = 0b11 << 3; // the help hand's only remaining steps lead to an upgrade page and back
        TapPointerController.Instance!.ShowNextStep();
        Scenes.Find("BottomPanel")!.Find("Cannon")!.Get<Button>()!.Clicked!();
        game.Advance(1);
        Assert.Equal("Back", GetPointedWidget());
    }

    [Fact]
    public void Statistics_hint_is_shown_once_after_the_help_hand_has_finished()
    {
        using var game = OpenMenu();
        UserSettings.Instance.HelpHand = 0;
        TapPointerController.Instance!.ShowNextStep();
        game.Advance(3);
        Assert.Equal("Hint", GetPointedWidget());

        game.Tap("Player");
        Assert.True(StatisticsController.Instance!.IsOpen);
        StatisticsController.Instance.Close();
        TapPointerController.Instance.ShowNextStep();
        game.Advance(3);
        Assert.Equal("", GetPointedWidget());
    }

    private static GameHost OpenMenu()
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        return game;
    }

    /// <summary>Returns the text of the current notice. Only one may be shown at a time, because they would overlap.</summary>
    private static string GetNoticeText()
    {
        var notices = new List<AmountRow>();
        Scenes.Root.GetBelow(notices);
        return Assert.Single(notices).AmountLabel.Text;
    }

    private static string GetPointedWidget() => Scenes.Find("TapPointer")?.Parent?.Name ?? "";
}
