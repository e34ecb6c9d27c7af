using Fenwaith.Game;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.PlatoonActions;

namespace Fenwaith.Tests;

/// <summary>Tests players who chat in the menu and enter battles together.</summary>
[Trait("Category", "Slow")]
public sealed class ChatAndPlatoonTests : IDisposable
{
    private const int PlayerCount = 6;

    private readonly MenuGames _games = new(PlayerCount);

    private IReadOnlyList<string> Names => _games.Names;
    private Client Ann => _games[0];
    private Client Bob => _games[1];
    private Client Eve => _games[2];

    public void Dispose() => _games.Dispose();

    [Fact]
    public void Players_chat_and_form_a_platoon()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        for (var i = 0; i < PlayerCount; i++) _games[i].Invoke(OpenPublicChat);
        // Players could miss messages that are sent before their chat has loaded.
        _games.AdvanceUntil("all chats are loaded", () => _games.AllGames.All(static game => game.Evaluate(IsPublicChatLoaded)));
        Ann.Invoke(SendPublicMessage, "Hello all");
        _games.AdvanceUntil("both others receive it", () =>
            Bob.Evaluate(GetPublicChat) == $"{ann}: hello all" && Eve.Evaluate(GetPublicChat) == $"{ann}: hello all");
        Bob.Invoke(SendPublicMessage, "hi");
        _games.AdvanceUntil("Ann has received Bob's message", () => Ann.Evaluate(GetPublicChat) == $"{ann}: hello all|{bob}: hi");
        Assert.Equal($"{ann}: hello all|{bob}: hi", Bob.Evaluate(GetPublicChat)); // the players' own messages appear only once

        Ann.Invoke(RequestPrivateChat, bob);
        _games.AdvanceUntil("Bob has received the chat request", () => Bob.Evaluate(HasChatRequestFrom, ann));
        Bob.Invoke(MarkPrivateChatRead, ann);
        _games.AdvanceUntil("Ann sees that Bob has accepted", () => Ann.Evaluate(IsAccepted, bob));
        Ann.Invoke(SendPrivateMessage, (bob, "psst"));
        _games.AdvanceUntil("Bob has received the private message", () => Bob.Evaluate(GetPrivateChat, ann) == $"{ann}: psst");
        Bob.Invoke(Disconnect);
        Ann.Invoke(SendPrivateMessage, (bob, "still there?")); // Ann can't know yet that Bob is gone
        Ann.Invoke(SendPublicMessage, "where is he?");
        _games.AdvanceUntil("Bob is back and has missed no messages", () =>
            Bob.Evaluate(GetPrivateChat, ann) == $"{ann}: psst|{ann}: still there?"
            && Bob.Evaluate(GetPublicChat).EndsWith($"{ann}: where is he?", StringComparison.Ordinal));
        Bob.Invoke(SendPrivateMessage, (ann, "here again"));
        Bob.Invoke(Disconnect); // disconnects before Bob has notified Ann
        _games.AdvanceUntil("Ann has received the message that Bob sent before he disconnected", () =>
            Ann.Evaluate(GetPrivateChat, bob).EndsWith($"{bob}: here again", StringComparison.Ordinal), maxSeconds: 40);

        Ann.Invoke(DeletePrivateChat, bob); // as if Ann's game had crashed
        Bob.Invoke(Disconnect);
        Ann.Invoke(RequestPrivateChat, bob);
        _games.AdvanceUntil("Bob is back, without the chat request", () =>
            Bob.Evaluate(GetOtherPlayers).Contains(ann, StringComparison.Ordinal));
        Bob.Invoke(SendPrivateMessage, (ann, "what happened?"));
        _games.AdvanceUntil("Bob's message counts as accepting the chat", () => Ann.Evaluate(IsAccepted, bob));

        Bob.Invoke(LeavePrivateChat, ann);
        _games.AdvanceUntil("Ann is told that Bob has left the chat", () => Ann.Evaluate(HasLeftChat, bob));
        Ann.Invoke(RequestPrivateChat, bob);
        _games.AdvanceUntil("Bob has received another chat request", () => Bob.Evaluate(HasChatRequestFrom, ann));
        Bob.Invoke(MarkPrivateChatRead, ann);
        Ann.Invoke(SendPrivateMessage, (bob, "one more thing"));
        _games.AdvanceUntil("the new chat contains only the new message", () =>
            Bob.Evaluate(GetPrivateChat, ann) == $"{ann}: one more thing");

        Ann.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("Bob is invited", () => Bob.Evaluate(GetTeammate) == $"{ann} invites");
        Eve.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("Eve's invitation comes too late", () => Eve.Evaluate(GetTeammate) == "");
        Bob.Invoke(InviteToPlatoon, ann); // Bob clicks the invitation button in his inbox
        _games.AdvanceUntil("the platoon has formed", () =>
            Ann.Evaluate(GetTeammate) == $"{bob} leads no" && Bob.Evaluate(GetTeammate) == $"{ann} follows no");
        Assert.Equal("", Eve.Evaluate(GetTeammate));
        _games.AdvanceUntil("the answered invitation no longer counts as unread", () => HasUnreadMessagesFrom(Bob, eve));
        Bob.Invoke(BlockPlayer, ann);
        _games.AdvanceUntil("the platoon has ended", () => Ann.Evaluate(GetTeammate) == "" && Bob.Evaluate(GetTeammate) == "");
    }

    [Fact]
    public void Platoons_meet_in_one_battle_and_return_as_platoons()
    {
        _games.FormPlatoon(0, 1);
        _games.FormPlatoon(2, 3);
        _games.SearchForBattle(0, 1);
        _games[2].Invoke(StartBattleSearch);
        _games.AdvanceUntil("both platoons are in one room", () => _games[2].Evaluate(GetLobbyRoom) == Ann.Evaluate(GetLobbyRoom)
            && _games[3].Evaluate(GetLobbyRoom) == Ann.Evaluate(GetLobbyRoom));
        Assert.Equal(Ann.Evaluate(GetTeamPlayId), Bob.Evaluate(GetTeamPlayId));
        Assert.Equal(_games[2].Evaluate(GetTeamPlayId), _games[3].Evaluate(GetTeamPlayId));
        Assert.NotEqual(Ann.Evaluate(GetTeamPlayId), _games[2].Evaluate(GetTeamPlayId));

        for (var i = 0; i < 4; i++) _games[i].Invoke(ReturnToMenu);
        _games.AdvanceUntil("both platoons are ready again", () =>
            Enumerable.Range(0, 4).All(i =>
                _games[i].Evaluate(IsInSyncedPlatoon) && _games[i].Evaluate(GetTeammate).EndsWith("yes", StringComparison.Ordinal)));
    }

    [Fact]
    public void Friends_who_start_one_after_the_other_meet_in_one_room()
    {
        _games.FormPlatoon(0, 1);
        _games.FormPlatoon(2, 3);
        Ann.Invoke(StartBattleSearch);
        _games.Advance(0.5); // the worst moment: Ann has looked for other players, and is returning to the menu to fetch Bob
        _games[4].Invoke(PlayAlone);
        _games.Advance(0.1);
        Eve.Invoke(StartBattleSearch);
        _games.Advance(0.4);
        _games[5].Invoke(PlayAlone);
        _games.AdvanceUntil("all players are waiting for the same battle", () =>
        {
            var rooms = EvaluateInAllGames(GetLobbyRoom);
            return rooms[0] != "" && rooms.Distinct().Count() == 1;
        }, maxSeconds: 15);
    }

    [Fact]
    public void Mutual_invitations_form_one_platoon_which_ends_when_one_player_leaves()
    {
        var (ann, bob) = (Names[0], Names[1]);
        Ann.Invoke(InviteToPlatoon, bob);
        Bob.Invoke(InviteToPlatoon, ann);
        _games.AdvanceUntil("Ann and Bob are in one platoon", () =>
        {
            string[] platoonStates = [Ann.Evaluate(GetTeammate), Bob.Evaluate(GetTeammate)];
            return platoonStates.All(static state => state.Contains(" no"))
                && platoonStates.Count(static state => state.Contains("leads")) == 1;
        });
        Bob.Invoke(LeavePlatoon);
        _games.AdvanceUntil("Ann is alone", () => Ann.Evaluate(GetTeammate) == "");
        Assert.Equal("", Bob.Evaluate(GetPlatoonNotices)); // notices about the platoon disappear when the platoon ends
    }

    [Fact]
    public void Words_forbidden_by_a_moderator_reach_all_players()
    {
        _games.ChangeDatabase($"UPDATE account SET is_moderator = 1 WHERE nick = '{Names[0]}'");
        foreach (var word in _wordsToForbid)
        {
            Ann.Invoke(ForbidWord, word);
            _games.Advance(0.3);
        }
        _games.AdvanceUntil("Bob's game has all forbidden words", () =>
        {
            _games.Advance(5);
            return Bob.Evaluate(GetAllowedWords) == "";
        });
    }

    [Fact]
    public void Declined_unanswered_or_blocked_invitation_leaves_the_sender_free()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        Ann.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("Bob is invited", () => Bob.Evaluate(GetTeammate) == $"{ann} invites");
        Bob.Invoke(LeavePlatoon);
        _games.AdvanceUntil("Ann is told that Bob has declined", () => Ann.Evaluate(GetTeammate) == "");
        _games.AdvanceUntil("the declined invitation no longer counts as unread", () => HasUnreadMessagesFrom(Bob, ""));
        Ann.Invoke(InviteToPlatoon, eve);
        _games.AdvanceUntil("Eve is invited", () => Eve.Evaluate(GetTeammate) == $"{ann} invites");
        _games.AdvanceUntil("nobody is waiting any more", () => Ann.Evaluate(GetTeammate) == "" && Eve.Evaluate(GetTeammate) == "");

        for (var i = 0; i < PlayerCount; i++) _games[i].Invoke(OpenPublicChat);
        Eve.Invoke(AddFriend, ann);
        Bob.Invoke(BlockPlayer, ann);
        Ann.Invoke(SendPublicMessage, "hello?");
        Ann.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("Eve has received Ann's message", () =>
            Eve.Evaluate(GetPublicChat) == $"{ann}: hello?" && Eve.Evaluate(GetFriends) == ann);
        _games.AdvanceUntil("Ann has stopped waiting for an answer", () => Ann.Evaluate(GetTeammate) == "");
        Assert.Equal(("", ""), (Bob.Evaluate(GetPublicChat), Bob.Evaluate(GetTeammate)));
        Ann.Invoke(Disconnect);
        var expectedNotices = $"player {ann} is now OFFLINE|player {ann} is now ONLINE";
        _games.AdvanceUntil("Eve is told that Ann went offline and came back", () =>
            Eve.Evaluate(GetPublicNotices).EndsWith(expectedNotices, StringComparison.Ordinal));
    }

    [Fact]
    public void Forged_calls_and_invalid_data_have_no_effect_on_other_players()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        Ann.Invoke(InviteToPlatoon, bob);
        _games.AdvanceUntil("Bob is invited", () => Bob.Evaluate(GetTeammate) == $"{ann} invites");
        Bob.Invoke(AcceptInvitation);
        _games.AdvanceUntil("the platoon has formed", () => Ann.Evaluate(GetTeammate) == $"{bob} leads no");

        string[] texts =
        [
            $"{bob}*%&%*{ann}*%&%*Ready",
            $"{bob}**%**{ann}",
            $"{bob}*#%#*{ann}*#%#*boo",
            $"{bob}&{ann}#Private room#x#1",
            "*%&%*",
            new('x', 3000),
        ];
        foreach (var callName in Eve.Evaluate(GetCallNames).Split(','))
            foreach (var text in texts)
            {
                Eve.Invoke(SendRawCall, (callName, text));
                _games.Advance(0.25);
            }

        Assert.Equal(($"{bob} leads no", $"{ann} follows no"), (Ann.Evaluate(GetTeammate), Bob.Evaluate(GetTeammate)));
        Assert.Equal(("", ""), (Ann.Evaluate(GetPublicChat), Bob.Evaluate(GetPrivateChat, ann)));
        Assert.Equal(AppConstant.SceneMainMenu, Ann.Evaluate(GetSceneName));
        Assert.Contains(eve, Ann.Evaluate(GetOtherPlayers), StringComparison.Ordinal);
    }

    [Fact]
    public void Platoon_does_not_enter_a_strangers_battle_before_both_players_are_there()
    {
        _games.FormPlatoon(0, 1);
        Eve.Invoke(PlayAlone);
        _games.AdvanceUntil("a stranger is waiting for a battle", () => Eve.Evaluate(GetLobbyRoom) != "");
        Ann.Invoke(StartBattleSearch);
        _games.AdvanceUntil("Bob is on the way into the battle", () => Bob.Evaluate(IsGoingToBattle));
        Bob.Invoke(LeavePlatoonSilently);
        _games.Advance(15);
        Assert.Equal((AppConstant.SceneMainMenu, AppConstant.SceneMainMenu), (Ann.Evaluate(GetSceneName), Bob.Evaluate(GetSceneName)));
    }

    private string[] EvaluateInAllGames(Func<string> getValue) => [.. _games.AllGames.Select(game => game.Evaluate(getValue))];

    /// <param name="senders">The names of all expected senders, separated by commas.</param>
    private bool HasUnreadMessagesFrom(Client game, string senders)
    {
        game.Invoke(LoadInbox);
        _games.Advance(1);
        return game.Evaluate(GetUnreadSenders) == senders;
    }

    // ---- methods that run inside a player's game ----

    private static void LoadInbox() => Social.Instance.Inbox.Load();

    private static string GetUnreadSenders()
    {
        var unreadMessages = Social.Instance.Inbox.Notes.Where(static message => message.IsNew);
        return string.Join(',', unreadMessages.Select(static message => message.FromNick));
    }

    private static readonly string[] _wordsToForbid = ["Apple", "Banana", "Cherry", "Damson", "Elderberry", "Fig leaf"];

    private static void ForbidWord(string word)
    {
        BanManagerController.Instance!.WordEntry.Text = word;
        BanManagerController.Instance.SendNewVulgarWord();
    }

    private static string GetAllowedWords() => string.Join(',', _wordsToForbid.Where(VulgarWordList.GetCheckedSentence));
    private static string GetPlatoonNotices() => GetNotices(ActualChatPanel.Platoon);
    private static void PlayAlone() => BottomPanelController.GoPlay();
    private static bool IsGoingToBattle() => ChatManager.Instance!.IsPlatoonActual;

    /// <summary>
    /// Leaves the platoon without notifying the teammate. After that, the player no longer learns where the platoon meets.
    /// </summary>
    private static void LeavePlatoonSilently() => Social.Instance.Platoon.EndSilently();

    private static void OpenPublicChat() => ChatPanelController.Instance!.Open(ActualChatPanel.Public);

    private static string FormatMessages(IEnumerable<ChatMessage> messages) =>
        string.Join('|', messages.Select(static message => $"{message.Login}: {message.Content}"));

    private static void SendPublicMessage(string text) => Assert.True(Social.Instance.PublicChat.Send(text));
    private static string GetPublicChat() => FormatMessages(Social.Instance.PublicChat.Messages);
    private static bool IsPublicChatLoaded() => Social.Instance.PublicChat.IsLoaded;

    private static void RequestPrivateChat(string nick) => Social.Instance.PrivateChats.Request(nick);
    private static bool HasChatRequestFrom(string nick) => Social.Instance.PrivateChats.Find(nick) is { IsOwnRequest: false, HasNewMessage: true };
    private static void MarkPrivateChatRead(string nick) => Social.Instance.PrivateChats.OnViewed(Social.Instance.PrivateChats.Find(nick)!);
    private static void LeavePrivateChat(string nick) => Social.Instance.PrivateChats.End(Social.Instance.PrivateChats.Find(nick)!);
    private static void DeletePrivateChat(string nick) => Social.Instance.PrivateChats.Remove(nick);
    private static bool HasLeftChat(string nick) => Social.Instance.PrivateChats.Find(nick) is { IsActive: false };
    private static bool IsAccepted(string nick) => Social.Instance.PrivateChats.Find(nick) is { HasBegun: true };

    private static void SendPrivateMessage((string To, string Text) message) =>
        Assert.True(Social.Instance.PrivateChats.Send(Social.Instance.PrivateChats.Find(message.To)!, message.Text));

    private static string GetPrivateChat(string nick) => FormatMessages(Social.Instance.PrivateChats.Find(nick)?.Messages ?? []);

    private static void Disconnect() => GameNetwork.DisconnectFromServer();
    private static string GetPublicNotices() => GetNotices(ActualChatPanel.Public);

    private static string GetNotices(ActualChatPanel page) =>
        string.Join('|', Social.Instance.Notices.In(page).Messages.Select(static message => message.Content));

    private static void AddFriend(string nick) => Social.Instance.Contacts.AddFriend(nick);
    private static void BlockPlayer(string nick) => Social.Instance.Contacts.Block(nick);
    private static string GetFriends() => string.Join(',', Social.Instance.Contacts.Friends);
    private static int GetTeamPlayId() => TeamPlay.TeamPlayId;

    private static string GetSceneName() => Scenes.Name;
    private static string GetCallNames() => string.Join(',', typeof(LobbyCalls).GetFields().Select(static field => field.Name));

    /// <summary>Sends a call that an honest game would never send.</summary>
    private static void SendRawCall((string CallName, string Text) rawCall)
    {
        if (GameNetwork.Client.TryFindView(1, out var netView)) netView.CallOthers("Hear", rawCall.CallName, rawCall.Text);
    }
}
