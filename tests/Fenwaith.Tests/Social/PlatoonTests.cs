using Fenwaith.Game;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.PlatoonActions;

namespace Fenwaith.Tests;

/// <summary>Tests platoons between battles, while one of the two players is away.</summary>
[Trait("Category", "Slow")]
public sealed class PlatoonTests : IDisposable
{
    private const int VeteranBattles = 20;

    private readonly MenuGames _games = new(2);

    private Client Ann => _games[0];
    private Client Bob => _games[1];

    public void Dispose() => _games.Dispose();

    [Fact]
    public void Player_is_free_to_play_alone_while_their_teammate_is_away()
    {
        Ann.Invoke(BecomeVeteran);
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is waiting for Bob", () => Ann.Evaluate(IsPlatoonTabOpen));
        Ann.Invoke(CloseMessages);
        _games.Advance(0.5);
        Assert.True(Ann.Evaluate(HasPremiumButton));

        Ann.Invoke(PlayAlone);
        _games.AdvanceUntil("Ann is waiting for a battle alone", () => Ann.Evaluate(GetLobbyRoom) != "");
        Assert.True(Ann.Evaluate(IsNextBattleOffered));
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back in the menu", () => Ann.Evaluate(IsInMenu));
        _games.Advance(1);
        Assert.False(Ann.Evaluate(IsPlatoonTabOpen));

        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann and Bob are a platoon again", () => Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon));
        _games.AdvanceUntil("Bob is told that Ann isn't ready", () =>
            Bob.Evaluate(GetPlatoonNotices).EndsWith("READY button", StringComparison.Ordinal), maxSeconds: 2);
    }

    [Fact]
    public void Platoon_continues_after_a_battle_but_starts_only_if_both_players_are_ready()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("both players are ready", () => AreReady("yes"), maxSeconds: 20);
        _games.AdvanceUntil("Bob is told who starts the battle", () =>
            Bob.Evaluate(GetPlatoonNotices).EndsWith("PLAY button", StringComparison.Ordinal), maxSeconds: 2);

        Bob.Invoke(OpenUpgradePage);
        _games.AdvanceUntil("Ann sees that Bob isn't ready any more", () => AreReady("no"), maxSeconds: 2);
        // Ann can't press Play while she is waiting for Bob.
        Assert.DoesNotContain("PLAY button", Bob.Evaluate(GetPlatoonNotices), StringComparison.Ordinal);
        Bob.Invoke(ToggleReady);
        _games.AdvanceUntil("Bob is ready again", () => AreReady("yes"));
        Bob.Invoke(OpenMessageWindow);
        _games.AdvanceUntil("Bob isn't ready because of the open window", () => AreReady("no"), maxSeconds: 2);
        Bob.Invoke(CloseMessageWindow);
        _games.AdvanceUntil("Bob is ready after closing the window", () => AreReady("yes"), maxSeconds: 2);

        foreach (var (leavingPlayer, isSearching) in ((Client, bool)[])[(Bob, false), (Ann, false), (Ann, true)])
        {
            Ann.Invoke(ClearPlatoonNotices);
            Ann.Invoke(StartBattleSearch);
            _games.AdvanceUntil("Bob is on the way into the battle", () => Bob.Evaluate(IsGoingToBattle));
            if (isSearching) _games.AdvanceUntil("Ann is searching for other players", () => Ann.Evaluate(GetOtherPlayers) == "");
            leavingPlayer.Invoke(OpenUpgradePage);
            _games.AdvanceUntil("both are in the platoon again", () =>
                AreReady("no") && Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon));
            _games.AdvanceUntil("both players can start again", () => !Ann.Evaluate(IsGoingToBattle) && !Bob.Evaluate(IsGoingToBattle));
            Assert.Equal((true, true), (Ann.Evaluate(IsInMenu), Bob.Evaluate(IsInMenu)));
            // Ann was away herself, so she isn't told that Bob is online again.
            Assert.DoesNotContain("ONLINE", Ann.Evaluate(GetPlatoonNotices), StringComparison.Ordinal);
            leavingPlayer.Invoke(ToggleReady); // the other player is still ready
            _games.AdvanceUntil("both players are ready again", () => AreReady("yes"));
        }

        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Ann is searching for other players", () =>
            Bob.Evaluate(IsGoingToBattle) && Ann.Evaluate(GetOtherPlayers) == "");
        foreach (var leavingPlayer in (Client[])[Ann, Bob]) leavingPlayer.Invoke(OpenUpgradePage);
        _games.AdvanceUntil("Ann is told that Bob has turned back too", () =>
            Ann.Evaluate(GetOtherPlayers) != "" && !Ann.Evaluate(IsTeammateReady), maxSeconds: 20);
        foreach (var leavingPlayer in (Client[])[Ann, Bob]) leavingPlayer.Invoke(ToggleReady);
        _games.AdvanceUntil("both players are ready once more", () => AreReady("yes") && !Bob.Evaluate(IsGoingToBattle));
        _games.SearchForBattle(0, 1);

        bool AreReady(string readyText) =>
            Ann.Evaluate(GetTeammate) == $"{_games.Names[1]} leads {readyText}"
                && Bob.Evaluate(GetTeammate) == $"{_games.Names[0]} follows {readyText}";
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Teammate_who_quits_during_the_search_for_a_battle_does_not_count_as_ready(int quitterIndex)
    {
        _games.FormPlatoon(0, 1);
        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Ann is searching for other players", () =>
            Bob.Evaluate(IsGoingToBattle) && Ann.Evaluate(GetOtherPlayers) == "");
        _games[quitterIndex].Invoke(CloseGame);
        var remainingPlayer = _games[1 - quitterIndex];
        _games.AdvanceUntil("the other player is back", () =>
            !remainingPlayer.Evaluate(IsGoingToBattle) && remainingPlayer.Evaluate(IsInLobby), maxSeconds: 30);
        _games.AdvanceUntil("the other player knows that the mate isn't ready", () =>
            !remainingPlayer.Evaluate(IsTeammateReady), maxSeconds: 10);
        _games.AdvanceUntil("the other player stops waiting", () => remainingPlayer.Evaluate(GetTeammate) == "", maxSeconds: 30);
    }

    [Fact]
    public void Platoon_ends_when_its_leader_leaves_during_the_search_for_a_battle()
    {
        _games.FormPlatoon(0, 1);
        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Ann is searching for other players", () =>
            Bob.Evaluate(IsGoingToBattle) && Ann.Evaluate(GetOtherPlayers) == "");
        Ann.Invoke(LeavePlatoon);
        _games.AdvanceUntil("Bob waits for nobody", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 30);
        Assert.DoesNotContain("try again", Ann.Evaluate(GetPlatoonNotices), StringComparison.Ordinal);
    }

    [Fact]
    public void Player_who_cancels_while_entering_a_battle_rejoins_the_platoon_once()
    {
        _games.FormPlatoon(0, 1);
        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Bob has left the menu", () => !Bob.Evaluate(IsInLobby));
        Bob.Invoke(OpenUpgradePage);
        List<bool> platoonStates = [true];
        for (var seconds = 0.0; seconds < 15; seconds += 0.1)
        {
            _games.Advance(0.1);
            platoonStates.Add(Bob.Evaluate(IsInSyncedPlatoon));
        }
        Assert.Equal(
            (1, true), (platoonStates.Zip(platoonStates.Skip(1)).Count(static states => states is (true, false)), platoonStates[^1]));
    }

    [Fact]
    public void Player_without_a_cannon_gets_one_only_for_platoon_battles()
    {
        Bob.Invoke(RemoveCannon);
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        _games.AdvanceUntil("Bob is fighting in a platoon", () => Bob.Evaluate(IsFighting));
        Assert.True(Bob.Evaluate(HasCannon));
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob is back in the menu", () => Bob.Evaluate(IsInMenu));
        Bob.Invoke(PlayAlone);
        _games.AdvanceUntil("Bob is fighting alone", () => Bob.Evaluate(IsFighting));
        Assert.False(Bob.Evaluate(HasCannon));
    }

    [Fact]
    public void Platoon_messages_wait_for_a_teammate_who_is_away()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        Ann.Invoke(SendPlatoonMessage, "good shot");
        Ann.Invoke(SendPlatoonMessage, "are you coming?");
        _games.Advance(2);
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob has received the messages", () => Bob.Evaluate(GetPlatoonMessages) == "good shot|are you coming?");
        _games.AdvanceUntil("Bob sees that Ann is ready", () => Bob.Evaluate(IsTeammateReady));
        Ann.Invoke(SendPlatoonMessage, "there you are");
        _games.AdvanceUntil("the message has arrived", () =>
            Bob.Evaluate(GetPlatoonMessages).EndsWith("|there you are", StringComparison.Ordinal), maxSeconds: 20);

        Bob.Invoke(Disconnect);
        _games.AdvanceUntil("Ann is waiting for Bob", () => !Ann.Evaluate(IsInSyncedPlatoon));
        _games.AdvanceUntil("Bob is back in the platoon", () => Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon));
        Bob.Invoke(SendPlatoonMessage, "dinner is ready");
        Bob.Invoke(SendPlatoonMessage, "see you tomorrow");
        _games.AdvanceUntil("both messages are there", () =>
            Ann.Evaluate(GetPlatoonMessages).EndsWith("|see you tomorrow", StringComparison.Ordinal), maxSeconds: 20);
        Bob.Invoke(CloseGame);
        _games.AdvanceUntil("Ann sees that Bob is gone", () => Ann.Evaluate(GetOtherPlayers) == "" && Ann.Evaluate(GetTeammate) == "");
        // The messages stay visible in case Ann hasn't read them yet.
        Assert.Contains("dinner is ready|see you tomorrow", Ann.Evaluate(GetPlatoonNotices), StringComparison.Ordinal);
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob has returned after all", () => Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon));
    }

    [Fact]
    public void Player_who_leaves_the_platoon_can_still_leave_a_message()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        string[] messages = ["dinner is ready", "see you tomorrow"];
        foreach (var text in messages) Ann.Invoke(SendPlatoonMessage, text);
        _games.AdvanceUntil("the server has received the messages", () => Ann.Evaluate(AreAllMessagesSent));
        Ann.Invoke(LeavePlatoon);
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob isn't waiting for anybody", () =>
            Bob.Evaluate(IsPlatoonTabOpen) && Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
        var expectedNotices = string.Join('|', messages) + '|'; // the messages, followed by the notice that Ann has left
        _games.AdvanceUntil("Bob has received the messages in order", () =>
            Bob.Evaluate(GetPlatoonNotices).Contains(expectedNotices, StringComparison.Ordinal));
    }

    [Fact]
    public void Player_is_told_why_a_platoon_message_cannot_be_sent()
    {
        var bob = _games.Names[1];
        Ann.Invoke(InviteToPlatoon, bob);
        Assert.Equal($"waiting for player {bob} to accept your request", Ann.Evaluate(GetSendError));
        Ann.Invoke(LeavePlatoon); // leaves before Bob has received the invitation
        _games.Advance(3);
        Bob.Invoke(AcceptInvitation);
        _games.AdvanceUntil("Bob isn't waiting for anybody", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
        Ann.Invoke(InviteToPlatoon, bob);
        Ann.Invoke(BlockPlayer, bob); // blocking Bob also withdraws the invitation
        _games.Advance(3);
        Bob.Invoke(AcceptInvitation);
        _games.AdvanceUntil("Bob has stopped waiting again", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
        Ann.Invoke(InviteToPlatoon, bob);
        _games.Advance(3);
        Bob.Invoke(AcceptInvitation);
        Assert.Equal(("", ""), (Ann.Evaluate(GetTeammate), Bob.Evaluate(GetTeammate)));
    }

    [Fact]
    public void Repeated_invitation_after_a_withdrawn_one_can_be_accepted()
    {
        var bob = _games.Names[1];
        Ann.Invoke(InviteToPlatoon, bob);
        Ann.Invoke(LeavePlatoon); // leaves before Bob has received the invitation
        Ann.Invoke(InviteToPlatoon, bob);
        _games.Advance(3);
        Bob.Invoke(AcceptInvitation);
        _games.AdvanceUntil("the platoon has formed", () => Ann.Evaluate(GetTeammate) == $"{bob} leads no", maxSeconds: 20);
    }

    [Fact]
    public void Player_who_lost_the_platoon_and_invites_the_teammate_leads_the_new_one()
    {
        _games.FormPlatoon(0, 1);
        Bob.Invoke(LeavePlatoonSilently);
        Bob.Invoke(InviteToPlatoon, _games.Names[0]);
        _games.AdvanceUntil("Bob is leading the platoon", () => Bob.Evaluate(GetTeammate) == $"{_games.Names[0]} leads no", maxSeconds: 20);
        Assert.Equal($"{_games.Names[1]} follows no", Ann.Evaluate(GetTeammate));
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_does_not_know_about_it_when_the_leader_starts()
    {
        _games.FormPlatoon(0, 1);
        Bob.Invoke(LeavePlatoonSilently);
        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Ann isn't waiting for anybody", () => Ann.Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    [Fact]
    public void Platoon_ends_when_the_teammate_closes_the_game()
    {
        _games.FormPlatoon(0, 1);
        Bob.Invoke(CloseGameWindow);
        _games.Advance(5);
        Assert.Equal("", Ann.Evaluate(GetTeammate));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Platoon_ends_when_a_player_closes_the_game_between_two_battles(int quitterIndex)
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        _games[quitterIndex].Invoke(CloseGameWindow);
        _games.Advance(1);
        if (quitterIndex == 0) Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("the other player isn't waiting for anybody", () =>
            _games[1 - quitterIndex].Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Late_player_rejoins_the_platoon_after_the_teammate_gave_up_waiting(int lateIndex)
    {
        _games.FormPlatoon(0, 1);
        var (awayPlayer, waitingPlayer) = (_games[lateIndex], _games[1 - lateIndex]);
        awayPlayer.Invoke(CloseGame);
        _games.AdvanceUntil("the other player has stopped waiting", () => waitingPlayer.Evaluate(GetTeammate) == "", maxSeconds: 30);
        awayPlayer.Invoke(Reconnect);
        _games.AdvanceUntil(
            "Ann and Bob are a platoon again",
            () => waitingPlayer.Evaluate(GetTeammate) != "" && Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon),
            maxSeconds: 30);
        Assert.Equal(
            ($"{_games.Names[1]} leads no", $"{_games.Names[0]} follows no"), (Ann.Evaluate(GetTeammate), Bob.Evaluate(GetTeammate)));
    }

    [Fact]
    public void Platoon_ends_when_a_player_changes_accounts()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        Ann.Invoke(RenameToFalcon);
        _games.AdvanceUntil("Ann has changed accounts", () => Ann.Evaluate(IsNamedFalcon));
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob isn't waiting for anybody", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    [Fact]
    public void Late_goodbye_does_not_end_a_new_platoon()
    {
        _games.FormPlatoon(0, 1);
        Ann.Invoke(SendGoodbye, _games.Names[1]); // simulates a delayed message from their previous platoon
        Ann.Invoke(SendPlatoonMessage, "good luck");
        _games.AdvanceUntil("Bob has received the goodbye and the message", () => Bob.Evaluate(GetPlatoonMessages) == "good luck");
        _games.Advance(1);
        Assert.Equal($"{_games.Names[0]} follows yes", Bob.Evaluate(GetTeammate));

        Ann.Invoke(SendGoodbye, _games.Names[1]);
        _games.SearchForBattle(0, 1);
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob believes the goodbye, because Ann isn't there", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("both are in the platoon again", () =>
            Bob.Evaluate(GetTeammate) != "" && Ann.Evaluate(IsInSyncedPlatoon) && Bob.Evaluate(IsInSyncedPlatoon), maxSeconds: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_inviting_player_had_left_when_the_invitation_was_accepted()
    {
        Ann.Invoke(InviteToPlatoon, _games.Names[1]);
        _games.AdvanceUntil("the invitation has arrived", () => Bob.Evaluate(GetTeammate) != "");
        Ann.Invoke(CloseGame);
        _games.Advance(2);
        Bob.Invoke(AcceptInvitation);
        _games.AdvanceUntil("Bob isn't waiting for anybody", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 25);
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_never_received_the_invitation()
    {
        var (ann, bob) = (_games.Names[0], _games.Names[1]);
        Ann.Invoke(BlockPlayer, bob);
        Bob.Invoke(InviteToPlatoon, ann);
        _games.Advance(3);
        Ann.Invoke(UnblockPlayer, bob);
        Ann.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("both players have stopped waiting", () =>
            Ann.Evaluate(GetTeammate) == "" && Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_teammate_blocked_the_player_during_the_battle()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchForBattle(0, 1);
        Ann.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Ann is back", () => Ann.Evaluate(IsPlatoonTabOpen));
        Ann.Invoke(BlockPlayer, _games.Names[1]);
        Bob.Invoke(ReturnToMenu);
        _games.AdvanceUntil("Bob is back", () => Bob.Evaluate(IsPlatoonTabOpen));
        _games.AdvanceUntil("Bob isn't waiting for anybody", () => Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    [Fact]
    public void Platoon_ends_when_a_player_is_banned_from_the_chat()
    {
        _games.FormPlatoon(0, 1);
        Bob.Invoke(BanFromChat);
        _games.AdvanceUntil("neither player is in a platoon", () =>
            Ann.Evaluate(GetTeammate) == "" && Bob.Evaluate(GetTeammate) == "", maxSeconds: 20);
    }

    // ---- methods that run inside a player's game ----

    private static void OpenUpgradePage() => UpgradeuUI.Instance!.Open(TankUpgradeEnum.Engine);
    private static void OpenMessageWindow() => WindowManager.ShowWindowSystemMessage()!.SetLabelFreeNick();
    private static void CloseMessageWindow() => WindowManager.ShowWindowSystemMessage()!.Hide();
    private static void ClearPlatoonNotices() => Social.Instance.Notices.In(ActualChatPanel.Platoon).Clear();
    private static string GetPlatoonNotices() =>
        string.Join('|', Social.Instance.Notices.In(ActualChatPanel.Platoon).Messages.Select(static notice => notice.Content));

    /// <summary>Closes the player's game completely, so that it can't reconnect.</summary>
    private static void CloseGame()
    {
        ChatManager.Instance!.Node.IsOn = false;
        GameNetwork.DisconnectFromServer();
    }

    private static void Reconnect()
    {
        ChatManager.Instance!.Node.IsOn = true;
        ChatManager.ConnectToChatRoom();
    }

    private static void CloseGameWindow() => App.Quit();

    private static void RenameToFalcon() => BackEndManager.Instance!.Accounts.Create("Falcon", "secret12");
    private static bool IsNamedFalcon() => UserSettings.Instance.PlayerName == "Falcon" && BackEndManager.IsReady;

    private static void SendGoodbye(string teammate) =>
        BackEndManager.Instance!.Chat.StoreForTeammate(LobbyCalls.PlatoonLeft.Name, teammate);

    private static bool IsInLobby() => ChatManager.Instance is { IsOffline: false };
    private static bool IsGoingToBattle() => ChatManager.Instance is { IsPlatoonActual: true };

    private static void BanFromChat()
    {
        for (var i = 0; i < 2; i++) Social.Instance.ChatBan.CountSpam();
    }

    private static void UnblockPlayer(string nick) => Social.Instance.Contacts.Unblock(nick);

    /// <summary>Leaves the platoon, but loses the message that would notify the teammate.</summary>
    private static void LeavePlatoonSilently() => Social.Instance.Platoon.EndSilently();

    private static void BlockPlayer(string nick) => Social.Instance.Contacts.Block(nick);

    private static string GetSendError()
    {
        Assert.False(Social.Instance.Platoon.Chat.Send("hello"));
        return Social.Instance.Notices.In(ActualChatPanel.Platoon).Messages.LastOrDefault()?.Content ?? "";
    }

    private static void SendPlatoonMessage(string text) => Assert.True(Social.Instance.Platoon.Chat.Send(text));
    private static string GetPlatoonMessages() => string.Join('|', Social.Instance.Platoon.Chat.Messages.Select(static message => message.Content));
    private static bool AreAllMessagesSent() => !Social.Instance.Platoon.Chat.Messages.Any(static message => message.IsUnconfirmed);
    private static bool IsTeammateReady() => Social.Instance.Platoon.State.IsTeammateReady;
    private static void Disconnect() => GameNetwork.DisconnectFromServer();

    private static void BecomeVeteran()
    {
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = VeteranBattles }.SaveTankStats();
        UserSettings.Instance.PlatinumBattles = 5;
    }

    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;
    private static void PlayAlone() => BottomPanelController.GoPlay();
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static bool IsPlatoonTabOpen() => ChatPanelController.Instance is { IsOpen: true, CurrentTab: ActualChatPanel.Platoon };
    private static void CloseMessages() => ChatPanelController.Instance!.GoBack();
    private static bool IsNextBattleOffered() => BattleLauncher.IsNextBattleOffered;

    private static bool HasPremiumButton()
    {
        var buttons = new List<PlatinumButtonController>();
        Scenes.Root.GetBelow(buttons);
        return buttons[0].Button.IsLive;
    }
}
