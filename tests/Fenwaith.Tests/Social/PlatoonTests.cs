using Fenwaith.Game;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.Platoons;

namespace Fenwaith.Tests;

/// <summary>A platoon between battles, when one of its two players is away.</summary>
[Trait("Category", "Slow")]
public sealed class PlatoonTests : IDisposable
{
    private const int BattlesOfVeteran = 20;

    private readonly MenuGames _games = new(2);

    private Client Ann => _games[0];
    private Client Bob => _games[1];

    public void Dispose() => _games.Dispose();

    [Fact]
    public void Player_is_free_to_play_alone_while_their_mate_is_away()
    {
        Ann.Do(BecomeVeteran);
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is where she waits for Bob", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(CloseMessages);
        _games.Advance(0.5);
        Assert.True(Ann.Ask(HasPremiumButton));

        Ann.Do(PlayAlone);
        _games.Until("she waits for a battle of her own", () => Ann.Ask(Room) != "");
        Assert.True(Ann.Ask(IsNextOffered));
        Ann.Do(ReturnToMenu);
        _games.Until("she is back", () => Ann.Ask(IsInMenu));
        _games.Advance(1);
        Assert.False(Ann.Ask(IsPlatoonTabOpen));

        Bob.Do(ReturnToMenu);
        _games.Until("they are a platoon again", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
        _games.Until("he reads that she isn't ready", () => Bob.Ask(News).EndsWith("READY button", StringComparison.Ordinal), atMost: 2);
    }

    [Fact]
    public void Platoon_continues_after_a_battle_but_starts_only_if_both_players_are_ready()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        Bob.Do(ReturnToMenu);
        _games.Until("both are ready", () => AreReady("yes"), atMost: 20);
        _games.Until("he reads who starts", () => Bob.Ask(News).EndsWith("PLAY button", StringComparison.Ordinal), atMost: 2);

        Bob.Do(LookAtUpgrades);
        _games.Until("Ann sees that he isn't any more", () => AreReady("no"), atMost: 2);
        Assert.DoesNotContain("PLAY button", Bob.Ask(News), StringComparison.Ordinal); // Ann is waiting for Bob
        Bob.Do(Ready);
        _games.Until("he is again", () => AreReady("yes"));
        Bob.Do(OpenMessageWindow);
        _games.Until("it holds him up", () => AreReady("no"), atMost: 2);
        Bob.Do(CloseMessageWindow);
        _games.Until("he goes on", () => AreReady("yes"), atMost: 2);

        foreach (var (deserter, isLate) in ((Client, bool)[])[(Bob, false), (Ann, false), (Ann, true)])
        {
            Ann.Do(ClearPlatoonNotices);
            Ann.Do(Play);
            _games.Until("Bob is called", () => Bob.Ask(IsGoingToBattle));
            if (isLate) _games.Until("Ann looks for others", () => Ann.Ask(Others) == "");
            deserter.Do(LookAtUpgrades);
            _games.Until("both are back", () => AreReady("no") && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
            _games.Until("they can start again", () => !Ann.Ask(IsGoingToBattle) && !Bob.Ask(IsGoingToBattle));
            Assert.Equal((true, true), (Ann.Ask(IsInMenu), Bob.Ask(IsInMenu)));
            Assert.DoesNotContain("ONLINE", Ann.Ask(News), StringComparison.Ordinal); // Ann was away, not Bob
            deserter.Do(Ready); // the other player is still ready
            _games.Until("both are ready again", () => AreReady("yes"));
        }

        Ann.Do(Play);
        _games.Until("Ann looks for others", () => Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        foreach (var deserter in (Client[])[Ann, Bob]) deserter.Do(LookAtUpgrades);
        _games.Until("she hears that he has turned away too", () => Ann.Ask(Others) != "" && !Ann.Ask(IsMateReady), atMost: 20);
        foreach (var deserter in (Client[])[Ann, Bob]) deserter.Do(Ready);
        _games.Until("both are ready once more", () => AreReady("yes") && !Bob.Ask(IsGoingToBattle));
        _games.SearchBattle(0, 1);

        bool AreReady(string answer) =>
            Ann.Ask(Mate) == $"{_games.Names[1]} leads {answer}" && Bob.Ask(Mate) == $"{_games.Names[0]} follows {answer}";
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Mate_who_quits_during_the_search_for_a_battle_does_not_count_as_ready(int quitter)
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Ann looks for others", () => Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        _games[quitter].Do(Quit);
        var left = _games[1 - quitter];
        _games.Until("the other one is back", () => !left.Ask(IsGoingToBattle) && left.Ask(IsInLobby), atMost: 30);
        _games.Until("he knows that he has to wait", () => !left.Ask(IsMateReady), atMost: 10);
        _games.Until("and not for good", () => left.Ask(Mate) == "", atMost: 30);
    }

    [Fact]
    public void Platoon_ends_when_its_leader_leaves_during_the_search_for_a_battle()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Ann looks for others", () => Bob.Ask(IsGoingToBattle) && Ann.Ask(Others) == "");
        Ann.Do(Leave);
        _games.Until("Bob waits for nobody", () => Bob.Ask(Mate) == "", atMost: 30);
        Assert.DoesNotContain("try again", Ann.Ask(News), StringComparison.Ordinal);
    }

    [Fact]
    public void Player_who_cancels_on_the_way_into_a_battle_rejoins_the_platoon_once()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(Play);
        _games.Until("Bob is on the way", () => !Bob.Ask(IsInLobby));
        Bob.Do(LookAtUpgrades);
        List<bool> areTogether = [true];
        for (var seconds = 0.0; seconds < 15; seconds += 0.1)
        {
            _games.Advance(0.1);
            areTogether.Add(Bob.Ask(IsInSyncedPlatoon));
        }
        Assert.Equal((1, true), (areTogether.Zip(areTogether.Skip(1)).Count(static look => look is (true, false)), areTogether[^1]));
    }

    [Fact]
    public void Player_without_a_cannon_gets_one_only_for_platoon_battles()
    {
        Bob.Do(RemoveCannon);
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        _games.Until("they fight", () => Bob.Ask(IsFighting));
        Assert.True(Bob.Ask(HasCannon));
        Bob.Do(ReturnToMenu);
        _games.Until("he is back", () => Bob.Ask(IsInMenu));
        Bob.Do(PlayAlone);
        _games.Until("he fights", () => Bob.Ask(IsFighting));
        Assert.False(Bob.Ask(HasCannon));
    }

    [Fact]
    public void Platoon_messages_wait_for_a_mate_who_is_away()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(Write, "good shot");
        Ann.Do(Write, "are you coming?");
        _games.Advance(2);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob reads it", () => Bob.Ask(Lines) == "good shot|are you coming?");
        _games.Until("he sees that she is ready", () => Bob.Ask(IsMateReady));
        Ann.Do(Write, "there you are");
        _games.Until("he reads that at once", () => Bob.Ask(Lines).EndsWith("|there you are", StringComparison.Ordinal), atMost: 20);

        Bob.Do(Disconnect);
        _games.Until("she waits for him", () => !Ann.Ask(IsInSyncedPlatoon));
        _games.Until("he is back in the platoon", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
        Bob.Do(Write, "dinner is ready");
        Bob.Do(Write, "see you tomorrow");
        _games.Until("it is there", () => Ann.Ask(Lines).EndsWith("|see you tomorrow", StringComparison.Ordinal), atMost: 20);
        Bob.Do(Quit);
        _games.Until("he is gone", () => Ann.Ask(Others) == "" && Ann.Ask(Mate) == "");
        Assert.Contains("dinner is ready|see you tomorrow", Ann.Ask(News), StringComparison.Ordinal); // Ann may not have looked yet
        Bob.Do(ReturnToMenu);
        _games.Until("he is back after all", () => Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon));
    }

    [Fact]
    public void Player_who_leaves_the_platoon_can_still_leave_a_message()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        string[] why = ["dinner is ready", "see you tomorrow"];
        foreach (var line in why) Ann.Do(Write, line);
        _games.Until("the server has it", () => Ann.Ask(HasSentAll));
        Ann.Do(Leave);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob waits for nobody", () => Bob.Ask(IsPlatoonTabOpen) && Bob.Ask(Mate) == "", atMost: 20);
        var before = string.Join('|', why) + '|'; // the notice that Ann has left
        _games.Until("he reads why, in its order", () => Bob.Ask(News).Contains(before, StringComparison.Ordinal));
    }

    [Fact]
    public void Player_is_told_why_a_platoon_message_cannot_be_sent()
    {
        var bob = _games.Names[1];
        Ann.Do(Invite, bob);
        Assert.Equal($"waiting for player {bob} to accept your request", Ann.Ask(SendError));
        Ann.Do(Leave); // before Bob has received the invitation
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("Bob waits for nobody", () => Bob.Ask(Mate) == "", atMost: 20);
        Ann.Do(Invite, bob);
        Ann.Do(Block, bob); // like leaving, this withdraws the invitation
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("he waits for nobody again", () => Bob.Ask(Mate) == "", atMost: 20);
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
        Ann.Do(Leave); // before Bob has received it
        Ann.Do(Invite, bob);
        _games.Advance(3);
        Bob.Do(Accept);
        _games.Until("a platoon stands", () => Ann.Ask(Mate) == $"{bob} leads no", atMost: 20);
    }

    [Fact]
    public void Player_who_lost_the_platoon_and_invites_the_mate_leads_the_new_one()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(LeavePlatoonSilently);
        Bob.Do(Invite, _games.Names[0]);
        _games.Until("Bob leads", () => Bob.Ask(Mate) == $"{_games.Names[0]} leads no", atMost: 20);
        Assert.Equal($"{_games.Names[1]} follows no", Ann.Ask(Mate));
    }

    [Fact]
    public void Platoon_ends_if_the_mate_does_not_know_about_it_when_the_leader_starts()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(LeavePlatoonSilently);
        Ann.Do(Play);
        _games.Until("she waits for nobody", () => Ann.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_when_the_mate_closes_the_game()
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
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        _games[quitter].Do(CloseWindow);
        _games.Advance(1);
        if (quitter == 0) Bob.Do(ReturnToMenu);
        _games.Until("the other one waits for nobody", () => _games[1 - quitter].Ask(Mate) == "", atMost: 20);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Late_player_rejoins_the_platoon_after_the_mate_gave_up_waiting(int late)
    {
        _games.FormPlatoon(0, 1);
        var (away, waiting) = (_games[late], _games[1 - late]);
        away.Do(Quit);
        _games.Until("the other one waits no more", () => waiting.Ask(Mate) == "", atMost: 30);
        away.Do(ComeOnline);
        _games.Until("they are a platoon again", () => waiting.Ask(Mate) != "" && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon), atMost: 30);
        Assert.Equal(($"{_games.Names[1]} leads no", $"{_games.Names[0]} follows no"), (Ann.Ask(Mate), Bob.Ask(Mate)));
    }

    [Fact]
    public void Platoon_ends_when_a_player_changes_accounts()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(RenameToFalcon);
        _games.Until("she is somebody else", () => Ann.Ask(IsNamedFalcon));
        Bob.Do(ReturnToMenu);
        _games.Until("Bob waits for nobody", () => Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Late_goodbye_does_not_end_a_new_platoon()
    {
        _games.FormPlatoon(0, 1);
        Ann.Do(SayGoodbyeTo, _games.Names[1]); // like a message delayed since their last platoon
        Ann.Do(Write, "good luck");
        _games.Until("Bob has read both", () => Bob.Ask(Lines) == "good luck");
        _games.Advance(1);
        Assert.Equal($"{_games.Names[0]} follows yes", Bob.Ask(Mate));

        Ann.Do(SayGoodbyeTo, _games.Names[1]);
        _games.SearchBattle(0, 1);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob believes it, since she is not there", () => Bob.Ask(Mate) == "", atMost: 20);
        Ann.Do(ReturnToMenu);
        _games.Until("she is, and they are a platoon", () => Bob.Ask(Mate) != "" && Ann.Ask(IsInSyncedPlatoon) && Bob.Ask(IsInSyncedPlatoon), atMost: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_inviting_player_was_gone_when_it_was_accepted()
    {
        Ann.Do(Invite, _games.Names[1]);
        _games.Until("an invitation comes", () => Bob.Ask(Mate) != "");
        Ann.Do(Quit);
        _games.Advance(2);
        Bob.Do(Accept);
        _games.Until("he waits for nobody", () => Bob.Ask(Mate) == "", atMost: 25);
    }

    [Fact]
    public void Platoon_ends_if_the_mate_never_received_the_invitation()
    {
        var (ann, bob) = (_games.Names[0], _games.Names[1]);
        Ann.Do(Block, bob);
        Bob.Do(Invite, ann);
        _games.Advance(3);
        Ann.Do(Unblock, bob);
        Ann.Do(Invite, bob);
        _games.Until("both have given up", () => Ann.Ask(Mate) == "" && Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_if_the_mate_blocked_the_player_during_the_battle()
    {
        _games.FormPlatoon(0, 1);
        _games.SearchBattle(0, 1);
        Ann.Do(ReturnToMenu);
        _games.Until("Ann is back first", () => Ann.Ask(IsPlatoonTabOpen));
        Ann.Do(Block, _games.Names[1]);
        Bob.Do(ReturnToMenu);
        _games.Until("Bob is back", () => Bob.Ask(IsPlatoonTabOpen));
        _games.Until("he waits for nobody", () => Bob.Ask(Mate) == "", atMost: 20);
    }

    [Fact]
    public void Platoon_ends_when_a_player_is_banned_from_the_chat()
    {
        _games.FormPlatoon(0, 1);
        Bob.Do(Ban);
        _games.Until("both are alone", () => Ann.Ask(Mate) == "" && Bob.Ask(Mate) == "", atMost: 20);
    }

    // ---- inside a player's game ----

    private static void LookAtUpgrades() => UpgradeuUI.Instance!.Open(TankUpgradeEnum.Engine);
    private static void OpenMessageWindow() => WindowManager.ShowWindowSystemMessage()!.SetLabelFreeNick();
    private static void CloseMessageWindow() => WindowManager.ShowWindowSystemMessage()!.HideThis();
    private static void ClearPlatoonNotices() => RequestController.ClearNotices(ActualChatPanel.Platoon);
    private static string News() =>
        string.Join('|', RequestController.NoticesOf(ActualChatPanel.Platoon).Select(static line => line.Content));

    /// <summary>Closes the player's game, so that nothing reconnects it.</summary>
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

    /// <summary>The player has left the platoon, but the message to the mate was lost.</summary>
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
