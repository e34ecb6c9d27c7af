using Fenwaith.Game;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.Platoons;

namespace Fenwaith.Tests;

/// <summary>Tests platoons between battles, while one of the two players is away.</summary>
[Trait("Category", "Slow")]
public sealed class PlatoonTests : IDisposable
{
    private const int BattlesOfVeteran = 20;

    private readonly MenuGames _games = new(2);

    private Client Ann => _games[0];
    private Client Bob => _games[1];

    public void Dispose() => _games.Dispose();

    [Fact]
    public void Player_is_free_to_play_alone_while_their_teammate_is_away()
    {
        Ann.Do(BecomeVeteran);
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is waiting for Bob", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(CloseMessages);
        _games.Advance(0.5);
        Assert.True(Ann.Ask(HasPremiumButton));

        Ann.Do(PlayAlone);
        _games.Until("Ann is waiting for a battle alone", () => Ann.Ask(Room) != "");
        Assert.True(Ann.Ask(IsNextOffered));
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back in the menu", () => Ann.Ask(IsInMenu));
        _games.Advance(1);
        Assert.False(Ann.Ask(IsPlatoonTabOpen));

        Bob.Do(ReturnToMenu);
        _games.Until("Ann and Bob are a platoon again", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
        _games.Until("Bob is told that Ann isn't ready", () =>
            Bob.Ask(News).EndsWith("READY button", StringComparison.Ordinal), atMost: 2);
    }

    [Fact]
    public void Platoon_continues_after_a_battle_but_starts_only_if_both_players_are_ready()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        Bob.Do(ReturnToMenu);
        _games.Until("both players are ready", () => AreReady("yes"), atMost: 20);
        _games.Until("Bob is told who starts the battle", () =>
            Bob.Ask(News).EndsWith("PLAY button", StringComparison.Ordinal), atMost: 2);

        Bob.Do(LookAtUpgrades);
        _games.Until("Ann sees that Bob isn't ready any more", () => AreReady("no"), atMost: 2);
        Assert.DoesNotContain("PLAY button", Bob.Ask(News), StringComparison.Ordinal); // Ann is waiting for Bob
        Bob.Do(Ready);
        _games.Until("Bob is ready again", () => AreReady("yes"));
        Bob.Do(OpenMessageWindow);
        _games.Until("Bob isn't ready because of the open window", () => AreReady("no"), atMost: 2);
        Bob.Do(CloseMessageWindow);
        _games.Until("Bob is ready after closing the window", () => AreReady("yes"), atMost: 2);

        foreach (var (deserter, isLate) in ((Client, bool)[])[(Bob, false), (Ann, false), (Ann, true)])
        {
            Ann.Do(ClearPlatoonNotices);
            Ann.Do(Play);
            _games.Until("Bob is on the way into the battle", () => Bob.Ask(IsGoingToBattle));
            if (isLate) _games.Until("Ann is searching for other players", () => Ann.Ask(Others) == "");
            deserter.Do(LookAtUpgrades);
            _games.Until("both are in the platoon again", () =>
                AreReady("no") && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
            _games.Until("both players can start again", () => !Ann.Ask(IsGoingToBattle) && !Bob.Ask(IsGoingToBattle));
            Assert.Equal((true, true), (Ann.Ask(IsInMenu), Bob.Ask(IsInMenu)));
            Assert.DoesNotContain("ONLINE", Ann.Ask(News), StringComparison.Ordinal); // only Ann was away
            deserter.Do(Ready); // the other player is still ready
            _games.Until("both players are ready again", () => AreReady("yes"));
        }

        Ann.Do(Play);
        _games.Until("Ann is searching for other players", () =>
            Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        foreach (var deserter in (Client[])[Ann, Bob]) deserter.Do(LookAtUpgrades);
        _games.Until("Ann is told that Bob has turned back too", () =>
            Ann.Ask(Others) != "" && !Ann.Ask(IsMateReady), atMost: 20);
        foreach (var deserter in (Client[])[Ann, Bob]) deserter.Do(Ready);
        _games.Until("both players are ready once more", () => AreReady("yes") && !Bob.Ask(IsGoingToBattle));
        _games.SearchBattle(0, 1);

        bool AreReady(string answer) =>
            Ann.Ask(Mate) == $"{_games.Names[1]} leads {answer}"
                && Bob.Ask(Mate) == $"{_games.Names[0]} follows {answer}";
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Teammate_who_quits_during_the_search_for_a_battle_does_not_count_as_ready(int quitter)
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Ann is searching for other players", () =>
            Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        _games[quitter].Do(Quit);
        var left = _games[1 - quitter];
        _games.Until("the other player is back", () =>
            !left.Ask(IsGoingToBattle) && left.Ask(IsInLobby), atMost: 30);
        _games.Until("the other player knows that the mate isn't ready", () =>
            !left.Ask(IsMateReady), atMost: 10);
        _games.Until("the other player stops waiting", () => left.Ask(Mate) == "", atMost: 30);
    }

    [Fact]
    public void Platoon_ends_when_its_leader_leaves_during_the_search_for_a_battle()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Ann is searching for other players", () =>
            Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        Ann.Do(Leave);
        _games.Until("Bob waits for nobody", () => Bob.Ask(Mate) == "", atMost: 30);
        Assert.DoesNotContain("try again", Ann.Ask(News), StringComparison.Ordinal);
    }

    [Fact]
    public void Player_who_cancels_while_entering_a_battle_rejoins_the_platoon_once()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Bob has left the menu", () => !Bob.Ask(IsInLobby));
        Bob.Do(LookAtUpgrades);
        List<bool> areTogether = [true];
        for (var seconds = 0.0; seconds < 15; seconds += 0.1)
        {
            _games.Advance(0.1);
            areTogether.Add(Bob.Ask(IsInSyncedPlatoon));
        }
        Assert.Equal(
            (1, true), (areTogether.Zip(areTogether.Skip(1)).Count(static look => look is (true, false)), areTogether[^1]));
    }

    [Fact]
    public void Player_without_a_cannon_gets_one_only_for_platoon_battles()
    {
        Bob.Do(RemoveCannon);
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        _games.Until("Bob is fighting in a platoon", () => Bob.Ask(IsFighting));
        Assert.True(Bob.Ask(HasCannon));
        Bob.Do(ReturnToMenu);
        _games.Until("Bob is back in the menu", () => Bob.Ask(IsInMenu));
        Bob.Do(PlayAlone);
        _games.Until("Bob is fighting alone", () => Bob.Ask(IsFighting));
        Assert.False(Bob.Ask(HasCannon));
    }

    [Fact]
    public void Platoon_messages_wait_for_a_teammate_who_is_away()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(Write, "good shot");
        Ann.Do(Write, "are you coming?");
        _games.Advance(2);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob has received the messages", () => Bob.Ask(Lines) == "good shot|are you coming?");
        _games.Until("Bob sees that Ann is ready", () => Bob.Ask(IsMateReady));
        Ann.Do(Write, "there you are");
        _games.Until("the message has arrived", () =>
            Bob.Ask(Lines).EndsWith("|there you are", StringComparison.Ordinal), atMost: 20);

        Bob.Do(Disconnect);
        _games.Until("Ann is waiting for Bob", () => !Ann.Ask(IsInSyncedPlatoon));
        _games.Until("Bob is back in the platoon", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
        Bob.Do(Write, "dinner is ready");
        Bob.Do(Write, "see you tomorrow");
        _games.Until("both messages are there", () =>
            Ann.Ask(Lines).EndsWith("|see you tomorrow", StringComparison.Ordinal), atMost: 20);
        Bob.Do(Quit);
        _games.Until("Ann sees that Bob is gone", () => Ann.Ask(Others) == "" && Ann.Ask(Mate) == "");
        // The messages stay visible in case Ann hasn't read them yet.
        Assert.Contains("dinner is ready|see you tomorrow", Ann.Ask(News), StringComparison.Ordinal);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob has returned after all", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
    }

    [Fact]
    public void Player_who_leaves_the_platoon_can_still_leave_a_message()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        string[] why = ["dinner is ready", "see you tomorrow"];
        foreach (var line in why) Ann.Do(Write, line);
        _games.Until("the server has received the messages", () => Ann.Ask(HasSentAll));
        Ann.Do(Leave);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob isn't waiting for anybody", () =>
            Bob.Ask(IsPlatoonTabOpen) && Bob.Ask(Mate) == "", atMost: 20);
        var before = string.Join('|', why) + '|'; // the notices that come before the one that Ann has left
        _games.Until("Bob has received the messages in order", () =>
            Bob.Ask(News).Contains(before, StringComparison.Ordinal));
    }

    [Fact]
    public void Player_is_told_why_a_platoon_message_cannot_be_sent()
    {
        var bob = _games.Names[1];
        Ann.Do(Invite, bob);
        Assert.Equal($"waiting for player {bob} to accept your request", Ann.Ask(SendError));
        Ann.Do(Leave); // leaves before Bob has received the invitation
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("Bob isn't waiting for anybody", () => Bob.Ask(Mate) == "", atMost: 20);
        Ann.Do(Invite, bob);
        Ann.Do(Block, bob); // blocking Bob also withdraws the invitation
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("Bob has stopped waiting again", () => Bob.Ask(Mate) == "", atMost: 20);
        Ann.Do(Invite, bob);
        _games.Advance(3);
        Bob.Do(Accept);
        Assert.Equal(("", ""), (Ann.Ask(Mate), Bob.Ask(Mate)));
    }

    [Fact]
    public void Repeated_invitation_after_a_withdrawn_one_can_be_accepted()
    {
        var bob = _games.Names[1];
        Ann.Do(Invite, bob);
        Ann.Do(Leave); // leaves before Bob has received the invitation
        Ann.Do(Invite, bob);
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("the platoon has formed", () => Ann.Ask(Mate) == $"{bob} leads no", atMost: 20);
    }

    [Fact]
    public void Player_who_lost_the_platoon_and_invites_the_teammate_leads_the_new_one()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(LeavePlatoonSilently);
        Bob.Do(Invite, _games.Names[0]);
        _games.Until("Bob is leading the platoon", () => Bob.Ask(Mate) == $"{_games.Names[0]} leads no", atMost: 20);
        Assert.Equal($"{_games.Names[1]} follows no", Ann.Ask(Mate));
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_does_not_know_about_it_when_the_leader_starts()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(LeavePlatoonSilently);
        Ann.Do(Play);
        _games.Until("Ann isn't waiting for anybody", () => Ann.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_when_the_teammate_closes_the_game()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(CloseWindow);
        _games.Advance(5);
        Assert.Equal("", Ann.Ask(Mate));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Platoon_ends_when_a_player_closes_the_game_between_two_battles(int quitter)
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        _games[quitter].Do(CloseWindow);
        _games.Advance(1);
        if (quitter == 0) Bob.Do(ReturnToMenu);
        _games.Until("the other player isn't waiting for anybody", () =>
            _games[1 - quitter].Ask(Mate) == "", atMost: 20);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Late_player_rejoins_the_platoon_after_the_teammate_gave_up_waiting(int late)
    {
        _games.FormPlatoon(0, 1);
        var (away, waiting) = (_games[late], _games[1 - late]);
        away.Do(Quit);
        _games.Until("the other player has stopped waiting", () => waiting.Ask(Mate) == "", atMost: 30);
        away.Do(ComeOnline);
        _games.Until(
            "Ann and Bob are a platoon again",
            () => waiting.Ask(Mate) != "" && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon),
            atMost: 30);
        Assert.Equal(
            ($"{_games.Names[1]} leads no", $"{_games.Names[0]} follows no"), (Ann.Ask(Mate), Bob.Ask(Mate)));
    }

    [Fact]
    public void Platoon_ends_when_a_player_changes_accounts()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(RenameToFalcon);
        _games.Until("Ann has changed accounts", () => Ann.Ask(IsNamedFalcon));
        Bob.Do(ReturnToMenu);
        _games.Until("Bob isn't waiting for anybody", () => Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Late_goodbye_does_not_end_a_new_platoon()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(SayGoodbyeTo, _games.Names[1]); // simulates a delayed message from their previous platoon
        Ann.Do(Write, "good luck");
        _games.Until("Bob has received the goodbye and the message", () => Bob.Ask(Lines) == "good luck");
        _games.Advance(1);
        Assert.Equal($"{_games.Names[0]} follows yes", Bob.Ask(Mate));

        Ann.Do(SayGoodbyeTo, _games.Names[1]);
        _games.SearchBattle(0, 1);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob believes the goodbye, because Ann isn't there", () => Bob.Ask(Mate) == "", atMost: 20);
        Ann.Do(ReturnToMenu);
        _games.Until("both are in the platoon again", () =>
            Bob.Ask(Mate) != "" && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon), atMost: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_inviting_player_had_left_when_the_invitation_was_accepted()
    {
        Ann.Do(Invite, _games.Names[1]);
        _games.Until("the invitation has arrived", () => Bob.Ask(Mate) != "");
        Ann.Do(Quit);
        _games.Advance(2);
        Bob.Do(Accept);
        _games.Until("Bob isn't waiting for anybody", () => Bob.Ask(Mate) == "", atMost: 25);
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_never_received_the_invitation()
    {
        var (ann, bob) = (_games.Names[0], _games.Names[1]);
        Ann.Do(Block, bob);
        Bob.Do(Invite, ann);
        _games.Advance(3);
        Ann.Do(Unblock, bob);
        Ann.Do(Invite, bob);
        _games.Until("both players have stopped waiting", () =>
            Ann.Ask(Mate) == "" && Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_blocked_the_player_during_the_battle()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(Block, _games.Names[1]);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob is back", () => Bob.Ask(IsPlatoonTabOpen));
        _games.Until("Bob isn't waiting for anybody", () => Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_when_a_player_is_banned_from_the_chat()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(Ban);
        _games.Until("neither player is in a platoon", () =>
            Ann.Ask(Mate) == "" && Bob.Ask(Mate) == "", atMost: 20);
    }

    // ---- methods that run inside a player's game ----

    private static void LookAtUpgrades() => UpgradeuUI.Instance!.Open(TankUpgradeEnum.Engine);
    private static void OpenMessageWindow() => WindowManager.ShowWindowSystemMessage()!.SetLabelFreeNick();
    private static void CloseMessageWindow() => WindowManager.ShowWindowSystemMessage()!.HideThis();
    private static void ClearPlatoonNotices() => RequestController.ClearNotices(ActualChatPanel.Platoon);
    private static string News() =>
        string.Join('|', RequestController.NoticesOf(ActualChatPanel.Platoon).Select(static line => line.Content));

    /// <summary>Closes the player's game completely, so that it can't reconnect.</summary>
    private static void Quit()
    {
        ChatManager.Instance!.Node.IsOn = false;
        GameNetwork.DisconnectFromServer();
    }

    private static void ComeOnline()
    {
        ChatManager.Instance!.Node.IsOn = true;
        ChatManager.ConnectToChatRoom();
    }

    private static void CloseWindow() => App.Quit();

    private static void RenameToFalcon() => BackEndManager.Instance!.CreateAccount("Falcon", "secret12");
    private static bool IsNamedFalcon() => UserSettings.Instance.PlayerName == "Falcon" && BackEndManager.IsReady;

    private static void SayGoodbyeTo(string mate) =>
        BackEndManager.Instance!.LeaveMessage(LobbyCalls.IDisconnectFromPlatoonChat.Name, mate);

    private static bool IsInLobby() => ChatManager.Instance is { IsOffline: false };
    private static bool IsGoingToBattle() => ChatManager.Instance is { IsPlatoonActual: true };

    private static void Ban() => ChatBanController.AddStrike(most: 1);

    private static void Unblock(string nick) => UserRelations.RemoveFromBlacklist(nick);

    /// <summary>Leaves the platoon, but loses the message that would notify the teammate.</summary>
    private static void LeavePlatoonSilently() => PlatoonController.ResetPlatoonInfo(tellsMate: false);

    private static void Block(string nick) => UserRelations.AddToBlacklist(nick);

    private static string SendError()
    {
        Assert.False(PlatoonController.SendMessage("hello"));
        return RequestController.NoticesOf(ActualChatPanel.Platoon).LastOrDefault()?.Content ?? "";
    }

    private static void Write(string text) => Assert.True(PlatoonController.SendMessage(text));
    private static string Lines() => string.Join('|', PlatoonController.Messages.Select(static line => line.Content));
    private static bool HasSentAll() => !PlatoonController.Messages.Any(static line => line.IsUnconfirmed);
    private static bool IsMateReady() => PlatoonController.IsFriendReady;
    private static void Disconnect() => GameNetwork.DisconnectFromServer();

    private static void BecomeVeteran()
    {
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = BattlesOfVeteran }.SaveTankStats();
        UserSettings.Instance.PlatinumBattles = 5;
    }

    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;
    private static void PlayAlone() => BottomPanelController.GoPlay();
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static bool IsPlatoonTabOpen() => ChatPanelController.Instatce is { ShowNow: true, ActualChatType: ActualChatPanel.Platoon };
    private static void CloseMessages() => ChatPanelController.Instatce!.GoBack();
    private static bool IsNextOffered() => GameResultsManageruUI.IsNextBattleOffered;

    private static bool HasPremiumButton()
    {
        var found = new List<PlatinumButtonController>();
        Scenes.Root.GetBelow(found);
        return found[0].Button.IsLive;
    }
}
