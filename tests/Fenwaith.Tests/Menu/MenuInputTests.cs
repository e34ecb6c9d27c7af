using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the menu with the keyboard alone, and with hasty clicks.</summary>
[Trait("Category", "Slow")]
public sealed partial class MenuInputTests
{
    private const double FrameSeconds = 1 / 30.0;

    [Fact]
    public void All_pages_of_the_hangar_can_be_reached_with_keys_alone()
    {
        using var game = OpenHangar();
        var reachedPages = new HashSet<string>();
        ExplorePage("");
        ExplorePage("MenuButton");
        string[] expectedPages =
        [
            PanelState.AccountPanelName, PanelState.OptionsPanelName,
            nameof(MenuPanelController), nameof(TankSelectorController), nameof(PanelSelectorInfouUI),
            nameof(VehicleInfoDynauUI), nameof(UpgradeuUI), nameof(ShopPanelController),
            "window", AppConstant.SceneLobby,
        ];
        Assert.Equal([], expectedPages.Except(reachedPages));

        // Presses all buttons of a page, one after the other.
        void ExplorePage(string page)
        {
            var pressedButtons = new HashSet<string>();
            var buttonName = "";
            while (true)
            {
                if (page != "") PressButton(page);
                if (!TrySelectButton(name => pressedButtons.Add(buttonName = name))) break;
                PressButton(buttonName);
                reachedPages.Add(OpenPageName);
                for (var escapePresses = 0; OpenPageName != ""; escapePresses++)
                {
                    Assert.True(escapePresses < 4, $"{buttonName} has no way back from {OpenPageName}.");
                    Press(game, Key.Escape);
                    game.Advance(1.5, FrameSeconds);
                    // During a battle, Escape opens the battle menu.
                    if (AppConstant.SceneGames.Contains(OpenPageName)) PressButton(UiText.Leave.Name);
                }
            }
        }

        void PressButton(string name)
        {
            Assert.True(TrySelectButton(focused => focused == name), $"No key leads to {name}.");
            Press(game, Key.Enter);
            game.Advance(1, FrameSeconds);
        }

        bool TrySelectButton(Func<string, bool> isWantedName)
        {
            var visitedWidgets = new HashSet<Widget>();
            while (true)
            {
                Press(game, Key.Tab);
                var widget = Widgets.Current.FocusSearch.FindKeyboardNavigation()!.FocusedWidget!;
                if (isWantedName(widget.Node.Name)) return true;
                if (!visitedWidgets.Add(widget)) return false;
            }
        }
    }

    [Fact]
    public void Clicks_during_animations_leave_all_panels_in_place()
    {
        using var game = OpenHangar();
        var random = new Random(3);
        var initialLayout = DescribeLayout();
        string[] buttonNames = ["MenuButton", "Garage", "Account", "Options", "Vehicle", "Engine", "Back", "Rating"];
        for (var round = 0; round < 20; round++)
        {
            for (var clickCount = 0; clickCount < 12; clickCount++)
            {
                if (Scenes.Find(buttonNames[random.Next(buttonNames.Length)]) is { } button) Click(game, button);
                if (random.Next(4) == 0) Press(game, Key.Escape);
                game.Advance(random.NextDouble() * 0.2, FrameSeconds);
            }
            for (var escapePresses = 0; OpenPageName != "" && escapePresses < 6; escapePresses++) Press(game, Key.Escape);
            game.Advance(3, FrameSeconds);
            Assert.Equal("", OpenPageName);
            Assert.Equal(initialLayout, DescribeLayout());
        }
    }

    /// <summary>
    /// A player clicks the wrong button and quickly corrects the mistake. By the second click, however, a page has opened over the right
    /// button.
    /// </summary>
    [Theory]
    [InlineData("Engine", "Play")] // the second click would pay for an upgrade
    [InlineData("Cannon", "Play")] // the second click would remove the cannon
    [InlineData("slot02", "Play")] // the second click would empty the slot
    [InlineData("Messages", "Play")] // the second click would leave the platoon
    [InlineData("MoreCoins", "Cannon")] // the second click would buy coins for gold
    public void Click_on_a_page_that_has_just_opened_has_no_effect(string wrongButton, string intendedButton)
    {
        using var game = OpenHangar();
        BuyVehicle(Tanks.Hunter);
        var hunterId = Tanks.Hunter.GetTankID();
        new VehicleBoosters(hunterId, UserSettings.Instance)[SlotId.slot02] = new Booster(BoosterId.Armor1, hunterId);
        JoinPlatoon();
        game.Advance(1, FrameSeconds);
        var previousPossessions = GetPossessions();
        var intendedPosition = MenuManager.Instance!.Node.Find(intendedButton)!.Area.Centre;
        Click(game, MenuManager.Instance!.Node.Find(wrongButton)!);
        game.Advance(0.7, FrameSeconds);
        Click(game, intendedPosition);
        Assert.Equal(previousPossessions, GetPossessions());
        game.Advance(0.3, FrameSeconds);
        Click(game, intendedPosition); // by now the player has seen the page, so the click is intended
        Assert.NotEqual(previousPossessions, GetPossessions());
    }

    [Fact]
    public void On_a_slow_machine_clicks_are_ignored_until_a_page_was_visible_long_enough()
    {
        using var game = OpenHangar();
        BuyVehicle(Tanks.Hunter);
        game.Advance(1, FrameSeconds);
        var previousPossessions = GetPossessions();
        var playButtonPosition = MenuManager.Instance!.Node.Find("Play")!.Area.Centre;
        Click(game, MenuManager.Instance!.Node.Find("Engine")!);
        game.Advance(1.5, 1.5);
        Click(game, playButtonPosition);
        Assert.Equal(previousPossessions, GetPossessions());
    }

    [Theory]
    [InlineData(0.4, false)] // too early: the click was meant for the page that was open before
    [InlineData(0.6, true)] // late enough: the click was meant for the vehicle
    public void Vehicle_can_be_selected_half_a_second_after_it_appeared(double seconds, bool isSelected)
    {
        using var game = OpenHangar();
        BuyVehicle(Tanks.Trident);
        TankSelectorController.Instance!.Open();
        game.Advance(1.5, FrameSeconds);
        var clickPosition = Scenes.Find(UiText.SteelGarage.Name)!.Area.Centre;
        Click(game, Scenes.Find(UiText.MossGarage.Name)!);
        game.Advance(seconds, FrameSeconds);
        Click(game, clickPosition);
        Assert.Equal((isSelected ? Tanks.Mosquito : Tanks.Trident).GetTankID(), UserSettings.Instance.SelectedTankId);
    }

    [Fact]
    public void Menu_row_is_highlighted_under_the_pointer()
    {
        const float backgroundBrightness = 0.13f;
        using var game = OpenHangar();
        Click(game, Scenes.Find("MenuButton")!);
        game.Advance(1, FrameSeconds);
        var menuRow = Scenes.Find(UiText.Garage.Name)!;
        game.MovePointer(menuRow.Area.Centre);
        game.Advance(0.5, FrameSeconds);
        var color = menuRow.Get<RoundedPanel>()!.Color;
        Assert.InRange(float.Lerp(backgroundBrightness, color.R, color.A), backgroundBrightness + 0.05f, 1);
    }

    [Fact]
    public void Escape_leads_from_an_account_form_to_its_page_and_then_to_the_hangar()
    {
        using var game = OpenHangar();
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Advance(1, FrameSeconds);
        var accountPanel = AccountPanelController.Instance!;
        accountPanel.SwitchView(AccountPanelController.View.Password);
        game.Advance(1, FrameSeconds);
        Press(game, Key.Escape);
        Assert.Equal((PanelState.AccountPanelName, true), (OpenPageName, accountPanel.Views[AccountPanelController.View.Overview].IsOn));
        Press(game, Key.Escape);
        Assert.Equal("", OpenPageName);
    }

    [Fact]
    public void Name_field_is_focused_once_the_player_can_afford_a_new_name()
    {
        using var game = OpenHangar();
        UserSettings.Instance.IsFreeNickChange = true; // the free name change has been used
        UserManager.Instance.Wallet.SetStartBalance(0, 0);
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        var accountPanel = AccountPanelController.Instance!;
        accountPanel.SwitchView(AccountPanelController.View.Nick);
        game.Advance(1, FrameSeconds);
        Press(game, Key.Escape);
        UserManager.Instance.Wallet.AddCoins(1_000_000);
        game.Advance(1, FrameSeconds);
        accountPanel.SwitchView(AccountPanelController.View.Nick);
        game.Advance(FrameSeconds, FrameSeconds);
        game.Type("Kestrel");
        game.Advance(FrameSeconds, FrameSeconds);
        Assert.Equal("Kestrel", accountPanel.Nick.Field.Entry.Text);
    }

    /// <summary>Platoon members find each other by name, and the name changes with the account.</summary>
    [Fact]
    public void Player_in_a_platoon_cannot_change_accounts()
    {
        using var game = OpenHangar();
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        JoinPlatoon();
        game.Advance(1, FrameSeconds);
        Assert.False(CanChangeAccount());
        Social.Instance.Platoon.Leave();
        game.Advance(1, FrameSeconds);
        Assert.True(CanChangeAccount());

        static bool CanChangeAccount() => Scenes.Find(UiText.UseOtherAccount.Name) is { } button && Fade.IsShown(button);
    }

    private static void JoinPlatoon()
    {
        Social.Instance.PlatoonActions.Invitations.Receive("Bob", AppConstant.VersionCommCenter);
        Social.Instance.PlatoonActions.Invitations.Accept();
    }

    private static void BuyVehicle(Tank vehicle)
    {
        UserManager.Instance.Wallet.SetStartBalance(100_000, 2000);
        new TankUpgrades(vehicle.GetTankID()).PurchaseTank();
        UserSettings.Instance.SelectedTankId = vehicle.GetTankID();
    }

    private static (int, int, int, BoosterId, bool) GetPossessions()
    {
        var settings = UserSettings.Instance;
        var cannon = UserSettings.Instance.OwnedVehicles.GetCannonId(settings.SelectedTankId);
        var booster = new VehicleBoosters(settings.SelectedTankId, UserSettings.Instance)[SlotId.slot02].Id;
        return (settings.Coins, settings.Golds, cannon, booster, Social.Instance.Platoon.State.IsInPlatoon);
    }

    private static string OpenPageName
    {
        get
        {
            if (Scenes.Name != AppConstant.SceneMainMenu) return Scenes.Name;
            if (GameWindow.IsAnyOpen) return "window";
            var page = Registry<IHangarOverlay>.All.ToArray().LastOrDefault(static page => page.IsOpen);
            return page?.GetType().Name ?? MenuManager.Instance!.CurrentPanel?.PanelName ?? "";
        }
    }

    /// <summary>Describes the positions of the pages, of the panels around the hangar, and of the camera.</summary>
    private static string[] DescribeLayout()
    {
        var animators = new List<Animator>();
        var cameras = new List<Camera>();
        Scenes.Root.GetBelow(animators);
        Scenes.Root.GetBelow(cameras);
        var panels = animators.Select(static animator => animator.Node).Where(static panel => panel.Parent?.Name == "MenuScreen");
        return
        [
            .. panels.Select(static panel => $"{panel.Name} {Vector2.Round(panel.Area.VisualOffset)}"),
            // The camera swings from side to side, so only its distance is compared.
            .. cameras.Select(static camera => $"{camera.Node.Position.Length():0} away"),
        ];
    }

    private static GameHost OpenHangar()
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        App.LinkOpener = static _ => { };
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(3, FrameSeconds);
        return game;
    }

    private static void Click(GameHost game, Node button) => Click(game, button.Area.Centre);

    private static void Click(GameHost game, Vector2 position)
    {
        game.MovePointer(position);
        game.PressPointer();
        game.Advance(FrameSeconds, FrameSeconds);
        game.ReleasePointer();
        game.Advance(FrameSeconds, FrameSeconds);
    }

    private static void Press(GameHost game, Key key)
    {
        game.Press(key);
        game.Advance(FrameSeconds, FrameSeconds);
        game.Release(key);
        game.Advance(FrameSeconds, FrameSeconds);
    }
}
