using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The menu by keys alone, and by somebody who waits for nothing.</summary>
public sealed class MenuByHandTests
{
    private const double Frame = 1 / 30.0;

    [Fact]
    public void Keys_alone_lead_to_every_page_of_the_hangar_and_back()
    {
        using var game = Open();
        var seen = new HashSet<string>();
        Explore("");
        Explore("MenuButton");
        string[] wanted =
        [
            PanelState.AccountPanelName, PanelState.OptionsPanelName, nameof(MenuPanelController), nameof(TankSelectorController), nameof(PanelSelectorInfouUI),
            nameof(VehicleInfoDynauUI), nameof(UpgradeuUI), nameof(ShopPanelController), "window", AppConstant.SceneLobby,
        ];
        Assert.Equal([], wanted.Except(seen));

        // Presses all that a page has, one after the other.
        void Explore(string page)
        {
            for (var (pressed, next) = (new HashSet<string>(), ""); ;)
            {
                if (page != "") Enter(page);
                if (!GoTo(name => pressed.Add(next = name))) break;
                Enter(next);
                seen.Add(WhatIsOpen);
                for (var escapes = 0; WhatIsOpen != ""; escapes++)
                {
                    Assert.True(escapes < 4, $"{next} has no way back from {WhatIsOpen}.");
                    Press(game, Key.Escape);
                    game.Advance(1.5, Frame);
                    if (AppConstant.SceneGames.Contains(WhatIsOpen)) Enter(Words.Quit.Name); // Escape has opened the menu over it
                }
            }
        }

        void Enter(string name)
        {
            Assert.True(GoTo(at => at == name), $"No key leads to {name}.");
            Press(game, Key.Enter);
            game.Advance(1, Frame);
        }

        bool GoTo(Func<string, bool> isWanted)
        {
            for (var passed = new HashSet<Widget>(); ;)
            {
                Press(game, Key.Tab);
                var at = Widgets.FindWalk()!.At!;
                if (isWanted(at.Node.Name)) return true;
                if (!passed.Add(at)) return false;
            }
        }
    }

    [Fact]
    public void Whoever_clicks_while_panels_move_finds_all_in_its_place_afterwards()
    {
        using var game = Open();
        var (chance, places) = (new Random(3), Places());
        string[] names = ["MenuButton", "Garage", "Account", "Options", "Vehicle", "Engine", "Back", "Rating"];
        for (var round = 0; round < 20; round++)
        {
            for (var clicks = 0; clicks < 12; clicks++)
            {
                if (Scenes.Find(names[chance.Next(names.Length)]) is { } button) Click(game, button);
                if (chance.Next(4) == 0) Press(game, Key.Escape);
                game.Advance(chance.NextDouble() * 0.2, Frame);
            }
            for (var escapes = 0; WhatIsOpen != "" && escapes < 6; escapes++) Press(game, Key.Escape);
            game.Advance(3, Frame);
            Assert.Equal("", WhatIsOpen);
            Assert.Equal(places, Places());
        }
    }

    /// <summary>A hand that has hit the wrong card goes on at once to what it wanted. By then a page lies there.</summary>
    [Theory]
    [InlineData("Engine", "Play")] // its price
    [InlineData("Cannon", "Play")] // takes it off
    [InlineData("slot02", "Play")] // empties it
    [InlineData("Messages", "Play")] // leaves the platoon
    [InlineData("MoreCoins", "Cannon")] // buys coins for gold
    public void A_wrong_click_that_is_corrected_at_once_costs_and_changes_nothing(string wrong, string wanted)
    {
        using var game = Open();
        Own(Tanks.Hunter);
        new BoosterManagerUUI(Tanks.Hunter.GetTankID()).SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(BoosterId.Armor1, Tanks.Hunter.GetTankID()));
        PlatoonController.TakeInvitation("Bob", AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        game.Advance(1, Frame);
        var (before, there) = (Belongings(), Middle(MenuManager.Instance!.Node.Find(wanted)!));
        Click(game, MenuManager.Instance!.Node.Find(wrong)!);
        game.Advance(0.7, Frame);
        Click(game, there);
        Assert.Equal(before, Belongings());
        game.Advance(0.3, Frame);
        Click(game, there); // he has seen it, and means it
        Assert.NotEqual(before, Belongings());
    }

    /// <summary>A friend who was chosen last time still is, with all that can be done to him where Play was.</summary>
    [Fact]
    public void A_hasty_click_among_the_messages_loses_no_friend()
    {
        using var game = Open();
        UserRelations.AddFriend("Bob");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        var lists = new List<UserList>();
        Scenes.Root.GetBelow(lists);
        lists.First(static list => list.Node.IsLive).Choose("Bob");
        ChatPanelController.Instatce.HidePanel();
        game.Advance(1.5, Frame);
        var play = Middle(MenuManager.Instance!.Node.Find("Play")!);
        Click(game, MenuManager.Instance.Node.Find("Messages")!);
        game.Advance(0.7, Frame);
        Click(game, play);
        Assert.Equal(["Bob"], UserRelations.Friends);
        game.Advance(0.3, Frame);
        Click(game, play);
        Assert.Empty(UserRelations.Friends);
    }

    [Fact]
    public void Whoever_opens_a_talk_or_comes_back_to_it_writes_there_at_once()
    {
        using var game = Open();
        PublicChatTab.Talk("Bob");
        Write("psst");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        ChatPanelController.Instatce.Open(ActualChatPanel.Private);
        Write("still there?");
        PublicChatTab.Talk("Ann");
        Write("hello");
        Assert.Equal(["psst", "still there?"], LinesTo("Bob"));
        Assert.Equal(["hello"], LinesTo("Ann"));

        void Write(string line)
        {
            game.Advance(1, Frame);
            game.Type(line);
            game.Advance(0.1, Frame);
            Press(game, Key.Enter);
        }

        static IEnumerable<string> LinesTo(string nick) => PrivateUserCollection.Find(nick)!.Messages.Select(static line => line.Content);
    }

    [Fact]
    public void On_a_slow_machine_nobody_has_seen_a_page_while_it_was_built()
    {
        using var game = Open();
        Own(Tanks.Hunter);
        game.Advance(1, Frame);
        var (before, play) = (Belongings(), Middle(MenuManager.Instance!.Node.Find("Play")!));
        Click(game, MenuManager.Instance!.Node.Find("Engine")!);
        game.Advance(1.5, 1.5);
        Click(game, play);
        Assert.Equal(before, Belongings());
    }

    [Theory]
    [InlineData(0.4, false)] // he wanted the garage that lay there
    [InlineData(0.6, true)] // he knows the way
    public void A_vehicle_is_taken_along_as_soon_as_it_can_have_been_seen(double seconds, bool isTaken)
    {
        using var game = Open();
        Own(Tanks.Trident);
        TankSelectorController.Instance!.ShowPanel();
        game.Advance(1.5, Frame);
        var other = Middle(Scenes.Find(Words.SteelGarage.Name)!);
        Click(game, Scenes.Find(Words.MossGarage.Name)!);
        game.Advance(seconds, Frame);
        Click(game, other);
        Assert.Equal((isTaken ? Tanks.Mosquito : Tanks.Trident).GetTankID(), UserSettings.Instance.SelectedTankId);
    }

    [Fact]
    public void A_clan_that_has_found_its_war_is_offered_none_with_the_same_enemy()
    {
        using var game = Open();
        ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.General}*%&%*");
        ChatPanelController.Instatce!.Open(ActualChatPanel.BrigadeBattle);
        game.Advance(1, Frame);
        Click(game, Scenes.Find(Words.DeclareWar.Name)!);
        var (opponents, lists) = (Scenes.Find("Opponents")!, new List<UserList>());
        opponents.GetBelow(lists);
        Assert.True(IsOffered([new("Wolves", "WLF", HasStar: false, [])]));
        Assert.False(IsOffered([]));

        bool IsOffered(ClanItem[] clans)
        {
            BrigadeBattlesController.PasteClans(clans);
            game.Advance(1, Frame);
            if (clans.Length > 0) lists[0].Choose("Wolves [WLF]");
            game.Advance(1, Frame);
            return opponents.Find(Words.DeclareWar.Name, liveOnly: true) != null;
        }
    }

    [Fact]
    public void The_player_finds_himself_among_the_members_of_his_clan_and_can_leave_from_there()
    {
        using var game = Open();
        ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*Ann*#%#*{ClanRoles.General}*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Clan);
        game.Advance(1, Frame);
        var labels = new List<Label>();
        Scenes.Root.GetBelow(labels);
        Assert.Equal([ChatManager.OwnName], labels.Where(static label => label.IsLive && label.Color == Theme.Action && label.Node.GetAbove<PersonRow>() != null).Select(static label => label.Text));

        var lists = new List<UserList>();
        ChatPanelController.Instatce.Panes[ActualChatPanel.Clan].GetBelow(lists);
        lists.Find(static list => list.IsLive)!.Choose(ChatManager.OwnName);
        game.Advance(1, Frame);
        Assert.True(Scenes.Find(Words.LeaveClan.Name) is { IsLive: true });
    }

    [Fact]
    public void A_row_of_the_list_grows_lighter_under_the_pointer()
    {
        const float ground = 0.13f;
        using var game = Open();
        Click(game, Scenes.Find("MenuButton")!);
        game.Advance(1, Frame);
        var row = Scenes.Find(Words.Garage.Name)!;
        game.MovePointer(Middle(row));
        game.Advance(0.5, Frame);
        var color = row.Get<Plate>()!.Color;
        Assert.InRange(float.Lerp(ground, color.R, color.A), ground + 0.05f, 1);
    }

    private static void Own(Tank tank)
    {
        UserManager.Instance.BeginWith(100_000, 2000);
        new TankUpgrades(tank.GetTankID()).PurchaseTank();
        UserSettings.Instance.SelectedTankId = tank.GetTankID();
    }

    private static (int, int, int, BoosterId, bool) Belongings()
    {
        var (settings, tankId) = (UserSettings.Instance, UserSettings.Instance.SelectedTankId);
        return (settings.Coins, settings.Golds, TankManager.Instance.GetCannonId(tankId), new BoosterManagerUUI(tankId).Slot2Booster.Id, PlatoonController.IsInPlatoon);
    }

    private static string WhatIsOpen =>
        Scenes.Name != AppConstant.SceneMainMenu ? Scenes.Name
        : WindowManager.IsActiveWindowGameMenuOrOptions ? "window"
        : Known<IOverHangar>.All.ToArray().LastOrDefault(static page => page.ShowNow)?.GetType().Name ?? MenuManager.Instance!.CurrentPanel?.PanelName ?? "";

    /// <summary>Where the pages, the panels around the hangar and the camera stand.</summary>
    private static string[] Places()
    {
        var (slides, cameras) = (new List<Motions>(), new List<Camera>());
        Scenes.Root.GetBelow(slides);
        Scenes.Root.GetBelow(cameras);
        return [.. slides.Where(static slide => slide.Node.Parent?.Name == "MenuScreen").Select(static slide => $"{slide.Node.Name} {Vector2.Round(slide.Node.Area.Shift)}"), .. cameras.Select(static camera => $"{camera.Node.Position.Length():0} away")]; // it swings before the vehicle
    }

    private static GameHost Open()
    {
        var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly], Seed = 1 });
        App.Browser = static _ => { };
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(3, Frame);
        return game;
    }

    private static Vector2 Middle(Node button) => (button.Area.Corner(0) + button.Area.Corner(2)) / 2;
    private static void Click(GameHost game, Node button) => Click(game, Middle(button));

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
