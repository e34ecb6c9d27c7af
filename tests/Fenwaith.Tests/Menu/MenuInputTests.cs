using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Uses the menu with the keyboard alone, and like an impatient player.</summary>
[Trait("Category", "Slow")]
public sealed partial class MenuInputTests
{
    private const double Frame = 1 / 30.0;

    [Fact]
    public void All_pages_of_the_hangar_can_be_reached_with_keys_alone()
    {
        using var game = Open();
        var seen = new HashSet<string>();
        Explore("");
        Explore("MenuButton");
        string[] wanted =
        [
            PanelState.AccountPanelName, PanelState.OptionsPanelName,
            nameof(MenuPanelController), nameof(TankSelectorController), nameof(PanelSelectorInfouUI),
            nameof(VehicleInfoDynauUI), nameof(UpgradeuUI), nameof(ShopPanelController),
            "window", AppConstant.SceneLobby,
        ];
        Assert.Equal([], wanted.Except(seen));

        // Presses all buttons of a page, one after the other.
        void Explore(string page)
        {
            var pressed = new HashSet<string>();
            var next = "";
            while (true)
            {
                if (page != "") Enter(page);
                if (!GoTo(name => pressed.Add(next = name))) break;
                Enter(next);
                seen.Add(OpenPages);
                for (var escapes = 0; OpenPages != ""; escapes++)
                {
                    Assert.True(escapes < 4, $"{next} has no way back from {OpenPages}.");
                    Press(game, Key.Escape);
                    game.Advance(1.5, Frame);
                    // Escape has opened the menu over the battle.
                    if (AppConstant.SceneGames.Contains(OpenPages)) Enter(Words.Leave.Name);
                }
            }
        }

        void Enter(string name)
        {
            Assert.True(GoTo(focused => focused == name), $"No key leads to {name}.");
            Press(game, Key.Enter);
            game.Advance(1, Frame);
        }

        bool GoTo(Func<string, bool> isWanted)
        {
            var passed = new HashSet<Widget>();
            while (true)
            {
                Press(game, Key.Tab);
                var at = Widgets.FindKeyboardNavigation()!.Current!;
                if (isWanted(at.Node.Name)) return true;
                if (!passed.Add(at)) return false;
            }
        }
    }

    [Fact]
    public void Clicks_during_animations_leave_all_panels_in_place()
    {
        using var game = Open();
        var chance = new Random(3);
        var places = Places();
        string[] names = ["MenuButton", "Garage", "Account", "Options", "Vehicle", "Engine", "Back", "Rating"];
        for (var round = 0; round < 20; round++)
        {
            for (var clicks = 0; clicks < 12; clicks++)
            {
                if (Scenes.Find(names[chance.Next(names.Length)]) is { } button) Click(game, button);
                if (chance.Next(4) == 0) Press(game, Key.Escape);
                game.Advance(chance.NextDouble() * 0.2, Frame);
            }
            for (var escapes = 0; OpenPages != "" && escapes < 6; escapes++) Press(game, Key.Escape);
            game.Advance(3, Frame);
            Assert.Equal("", OpenPages);
            Assert.Equal(places, Places());
        }
    }

    /// <summary>A player clicks the wrong button, and then quickly the right one, but by then a page has opened in its place.</summary>
    [Theory]
    [InlineData("Engine", "Play")] // the click would pay for an upgrade
    [InlineData("Cannon", "Play")] // the click would remove the cannon
    [InlineData("slot02", "Play")] // the click would empty the slot
    [InlineData("Messages", "Play")] // the click would leave the platoon
    [InlineData("MoreCoins", "Cannon")] // the click would buy coins for gold
    public void Click_on_a_page_that_has_just_opened_has_no_effect(string wrong, string wanted)
    {
        using var game = Open();
        Own(Tanks.Hunter);
        var hunter = Tanks.Hunter.GetTankID();
        new BoosterManagerUUI(hunter).SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(BoosterId.Armor1, hunter));
        JoinPlatoon();
        game.Advance(1, Frame);
        var before = Possessions();
        var there = CentreOf(MenuManager.Instance!.Node.Find(wanted)!);
        Click(game, MenuManager.Instance!.Node.Find(wrong)!);
        game.Advance(0.7, Frame);
        Click(game, there);
        Assert.Equal(before, Possessions());
        game.Advance(0.3, Frame);
        Click(game, there); // by now the player has seen the page, so the click is intended
        Assert.NotEqual(before, Possessions());
    }

    [Fact]
    public void On_a_slow_machine_clicks_are_ignored_until_a_page_was_visible_long_enough()
    {
        using var game = Open();
        Own(Tanks.Hunter);
        game.Advance(1, Frame);
        var before = Possessions();
        var play = CentreOf(MenuManager.Instance!.Node.Find("Play")!);
        Click(game, MenuManager.Instance!.Node.Find("Engine")!);
        game.Advance(1.5, 1.5);
        Click(game, play);
        Assert.Equal(before, Possessions());
    }

    [Theory]
    [InlineData(0.4, false)] // too early: the click was meant for the page that was open before
    [InlineData(0.6, true)] // late enough: the click was meant for the vehicle
    public void Vehicle_can_be_selected_half_a_second_after_it_appeared(double seconds, bool isTaken)
    {
        using var game = Open();
        Own(Tanks.Trident);
        TankSelectorController.Instance!.ShowPanel();
        game.Advance(1.5, Frame);
        var other = CentreOf(Scenes.Find(Words.SteelGarage.Name)!);
        Click(game, Scenes.Find(Words.MossGarage.Name)!);
        game.Advance(seconds, Frame);
        Click(game, other);
        Assert.Equal((isTaken ? Tanks.Mosquito : Tanks.Trident).GetTankID(), UserSettings.Instance.SelectedTankId);
    }

    [Fact]
    public void Menu_row_is_highlighted_under_the_pointer()
    {
        const float ground = 0.13f;
        using var game = Open();
        Click(game, Scenes.Find("MenuButton")!);
        game.Advance(1, Frame);
        var row = Scenes.Find(Words.Garage.Name)!;
        game.MovePointer(CentreOf(row));
        game.Advance(0.5, Frame);
        var color = row.Get<RoundBox>()!.Color;
        Assert.InRange(float.Lerp(ground, color.R, color.A), ground + 0.05f, 1);
    }

    [Fact]
    public void Escape_leads_from_an_account_form_to_its_page_and_then_to_the_hangar()
    {
        using var game = Open();
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Advance(1, Frame);
        var account = AccountPanelController.Instance!;
        account.SwitchView(AccountPanelController.View.Password);
        game.Advance(1, Frame);
        Press(game, Key.Escape);
        Assert.Equal((PanelState.AccountPanelName, false), (OpenPages, account.IsEditing));
        Press(game, Key.Escape);
        Assert.Equal("", OpenPages);
    }

    [Fact]
    public void Name_field_is_focused_once_the_player_can_afford_a_new_name()
    {
        using var game = Open();
        UserSettings.Instance.IsFreeNickChange = true; // the free name change has been used
        UserManager.Instance.SetStartBalance(0, 0);
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        var account = AccountPanelController.Instance!;
        account.SwitchView(AccountPanelController.View.Nick);
        game.Advance(1, Frame);
        Press(game, Key.Escape);
        UserManager.Instance.AddCoins(1_000_000);
        game.Advance(1, Frame);
        account.SwitchView(AccountPanelController.View.Nick);
        game.Advance(Frame, Frame);
        game.Type("Kestrel");
        game.Advance(Frame, Frame);
        Assert.Equal("Kestrel", account.Nick.Entry.Text);
    }

    /// <summary>Platoon members find each other by name, and another account has another name.</summary>
    [Fact]
    public void Player_in_a_platoon_cannot_change_accounts()
    {
        using var game = Open();
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        JoinPlatoon();
        game.Advance(1, Frame);
        Assert.False(HasWay());
        PlatoonController.Leave();
        game.Advance(1, Frame);
        Assert.True(HasWay());

        static bool HasWay() => Scenes.Find(Words.UseOtherAccount.Name) is { } way && Fade.IsShown(way);
    }

    private static void JoinPlatoon()
    {
        PlatoonController.HandleInvitation("Bob", AppConstant.VersionCommCenter);
        PlatoonController.Accept();
    }

    private static void Own(Tank tank)
    {
        UserManager.Instance.SetStartBalance(100_000, 2000);
        new TankUpgrades(tank.GetTankID()).PurchaseTank();
        UserSettings.Instance.SelectedTankId = tank.GetTankID();
    }

    private static (int, int, int, BoosterId, bool) Possessions()
    {
        var settings = UserSettings.Instance;
        var cannon = TankManager.Instance.GetCannonId(settings.SelectedTankId);
        var booster = new BoosterManagerUUI(settings.SelectedTankId).Slot2Booster.Id;
        return (settings.Coins, settings.Golds, cannon, booster, PlatoonController.IsInPlatoon);
    }

    private static string OpenPages
    {
        get
        {
            if (Scenes.Name != AppConstant.SceneMainMenu) return Scenes.Name;
            if (WindowManager.IsActiveWindowGameMenuOrOptions) return "window";
            var page = Registry<IHangarOverlay>.All.ToArray().LastOrDefault(static page => page.ShowNow);
            return page?.GetType().Name ?? MenuManager.Instance!.CurrentPanel?.PanelName ?? "";
        }
    }

    /// <summary>Describes where the pages, the panels around the hangar and the camera are.</summary>
    private static string[] Places()
    {
        var slides = new List<Animator>();
        var cameras = new List<Camera>();
        Scenes.Root.GetBelow(slides);
        Scenes.Root.GetBelow(cameras);
        var panels = slides.Select(static slide => slide.Node).Where(static panel => panel.Parent?.Name == "MenuScreen");
        return
        [
            .. panels.Select(static panel => $"{panel.Name} {Vector2.Round(panel.Area.Shift)}"),
            // Only the distance, because the camera swings in front of the vehicle.
            .. cameras.Select(static camera => $"{camera.Node.Position.Length():0} away"),
        ];
    }

    private static GameHost Open()
    {
        var game = GameHost.Start(new() { Content = WholeGame.Content, Seed = 1 });
        App.Browser = static _ => { };
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(3, Frame);
        return game;
    }

    private static Vector2 CentreOf(Node button) => (button.Area.Corner(0) + button.Area.Corner(2)) / 2;
    private static void Click(GameHost game, Node button) => Click(game, CentreOf(button));

    private static void Click(GameHost game, Vector2 at)
    {
        game.MovePointer(at);
        game.PressPointer();
        game.Advance(Frame, Frame);
        game.ReleasePointer();
        game.Advance(Frame, Frame);
    }

    private static void Press(GameHost game, Key key)
    {
        game.Press(key);
        game.Advance(Frame, Frame);
        game.Release(key);
        game.Advance(Frame, Frame);
    }
}
