using Fenwaith.Game;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.Platoons;

namespace Fenwaith.Tests;

/// <summary>Tests players who chat in the menu and enter battles together.</summary>
[Trait("Category", "Slow")]
public sealed class ChatAndPlatoonTests : IDisposable
{
    private const int Players = 6;

    private readonly MenuGames _games = new(Players);

    private IReadOnlyList<string> Names => _games.Names;
    private Client Ann => _games[0];
    private Client Bob => _games[1];
    private Client Eve => _games[2];

    public void Dispose() => _games.Dispose();

    [Fact]
    public void Players_chat_and_form_a_platoon()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        for (var i = 0; i < Players; i++) _games[i].Do(Look);
        // Players could miss messages that are sent before their chat has loaded.
        _games.Until("all chats are loaded", () => _games.All.All(static game => game.Ask(IsRead)));
        Ann.Do(SendPublicMessage, "Hello all");
        _games.Until("both others receive it", () =>
            Bob.Ask(Public) == $"{ann}: hello all" && Eve.Ask(Public) == $"{ann}: hello all");
        Bob.Do(SendPublicMessage, "hi");
        _games.Until("Ann has received Bob's message", () => Ann.Ask(Public) == $"{ann}: hello all|{bob}: hi");
        Assert.Equal($"{ann}: hello all|{bob}: hi", Bob.Ask(Public)); // the players' own messages appear only once

        Ann.Do(RequestPrivateChat, bob);
        _games.Until("Bob has received the chat request", () => Bob.Ask(HasChatRequestFrom, ann));
        Bob.Do(Read, ann);
        _games.Until("Ann sees that Bob has accepted", () => Ann.Ask(IsAccepted, bob));
        Ann.Do(SendPrivateMessage, (bob, "psst"));
        _games.Until("Bob has received the private message", () => Bob.Ask(PrivateChatWith, ann) == $"{ann}: psst");
        Bob.Do(Disconnect);
        Ann.Do(SendPrivateMessage, (bob, "still there?")); // Ann can't know yet that Bob is gone
        Ann.Do(SendPublicMessage, "where is he?");
        _games.Until("Bob is back and has missed no messages", () =>
            Bob.Ask(PrivateChatWith, ann) == $"{ann}: psst|{ann}: still there?"
            && Bob.Ask(Public).EndsWith($"{ann}: where is he?", StringComparison.Ordinal));
        Bob.Do(SendPrivateMessage, (ann, "here again"));
        Bob.Do(Disconnect); // disconnects before Bob has notified Ann
        _games.Until("Ann has received the message that Bob sent before he disconnected", () =>
            Ann.Ask(PrivateChatWith, bob).EndsWith($"{bob}: here again", StringComparison.Ordinal), atMost: 40);

        Ann.Do(DeletePrivateChat, bob); // as if Ann's game had crashed
        Bob.Do(Disconnect);
        Ann.Do(RequestPrivateChat, bob);
        _games.Until("Bob is back, without the chat request", () =>
            Bob.Ask(Others).Contains(ann, StringComparison.Ordinal));
        Bob.Do(SendPrivateMessage, (ann, "what happened?"));
        _games.Until("Bob's message counts as accepting the chat", () => Ann.Ask(IsAccepted, bob));

        Bob.Do(LeavePrivateChat, ann);
        _games.Until("Ann is told that Bob has left the chat", () => Ann.Ask(HasLeftChat, bob));
        Ann.Do(RequestPrivateChat, bob);
        _games.Until("Bob has received another chat request", () => Bob.Ask(HasChatRequestFrom, ann));
        Bob.Do(Read, ann);
        Ann.Do(SendPrivateMessage, (bob, "one more thing"));
        _games.Until("the new chat contains only the new message", () =>
            Bob.Ask(PrivateChatWith, ann) == $"{ann}: one more thing");

        Ann.Do(Invite, bob);
        _games.Until("Bob is invited", () => Bob.Ask(Mate) == $"{ann} invites");
        Eve.Do(Invite, bob);
        _games.Until("Eve's invitation comes too late", () => Eve.Ask(Mate) == "");
        Bob.Do(Invite, ann); // Bob uses this button in his inbox
        _games.Until("the platoon has formed", () =>
            Ann.Ask(Mate) == $"{bob} leads no" && Bob.Ask(Mate) == $"{ann} follows no");
        Assert.Equal("", Eve.Ask(Mate));
        _games.Until("the answered invitation no longer counts as unread", () => HasUnreadMessagesFrom(Bob, eve));
        Bob.Do(Block, ann);
        _games.Until("the platoon has ended", () => Ann.Ask(Mate) == "" && Bob.Ask(Mate) == "");
    }

    [Fact]
    public void Platoons_meet_in_one_battle_and_return_as_platoons()
    {
        _games.FormPlatoon(0, 1);
        _games.FormPlatoon(2, 3);
        _games.SearchBattle(0, 1);
        _games[2].Do(Play);
        _games.Until("both platoons are in one room", () => _games[2].Ask(Room) == Ann.Ask(Room)
            && _games[3].Ask(Room) == Ann.Ask(Room));
        Assert.Equal(Ann.Ask(Platoon), Bob.Ask(Platoon));
        Assert.Equal(_games[2].Ask(Platoon), _games[3].Ask(Platoon));
        Assert.NotEqual(Ann.Ask(Platoon), _games[2].Ask(Platoon));

        for (var i = 0; i < 4; i++) _games[i].Do(ReturnToMenu);
        _games.Until("both platoons are ready again", () =>
            Enumerable.Range(0, 4).All(i =>
                _games[i].Ask(IsInSyncedPlatoon) && _games[i].Ask(Mate).EndsWith("yes", StringComparison.Ordinal)));
    }

    [Fact]
    public void Friends_who_start_one_after_the_other_meet_in_one_room()
    {
        _games.FormPlatoon(0, 1);
        _games.FormPlatoon(2, 3);
        Ann.Do(Play);
        _games.Advance(0.5); // the worst moment: Ann has searched for others, and returns to the menu to fetch Bob
        _games[4].Do(PlayAlone);
        _games.Advance(0.1);
        Eve.Do(Play);
        _games.Advance(0.4);
        _games[5].Do(PlayAlone);
        _games.Until("all players are waiting for the same battle", () =>
        {
            var rooms = All(Room);
            return rooms[0] != "" && rooms.Distinct().Count() == 1;
        }, atMost: 15);
    }

    [Fact]
    public void Mutual_invitations_form_one_platoon_which_ends_when_one_player_leaves()
    {
        var (ann, bob) = (Names[0], Names[1]);
        Ann.Do(Invite, bob);
        Bob.Do(Invite, ann);
        _games.Until("Ann and Bob are in one platoon", () =>
        {
            string[] mates = [Ann.Ask(Mate), Bob.Ask(Mate)];
            return mates.All(static mate => mate.Contains(" no"))
                && mates.Count(static mate => mate.Contains("leads")) == 1;
        });
        Bob.Do(Leave);
        _games.Until("Ann is alone", () => Ann.Ask(Mate) == "");
        Assert.Equal("", Bob.Ask(PlatoonNotices)); // notices about the platoon disappear when the platoon ends
    }

    [Fact]
    public void Words_forbidden_by_a_moderator_reach_all_players()
    {
        _games.Change($"UPDATE account SET is_moderator = 1 WHERE nick = '{Names[0]}'");
        foreach (var word in _fruits)
        {
            Ann.Do(Forbid, word);
            _games.Advance(0.3);
        }
        _games.Until("Bob's game has all forbidden words", () =>
        {
            _games.Advance(5);
            return Bob.Ask(AllowedWords) == "";
        });
    }

    [Fact]
    public void Declined_unanswered_or_blocked_invitation_leaves_the_sender_free()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        Ann.Do(Invite, bob);
        _games.Until("Bob is invited", () => Bob.Ask(Mate) == $"{ann} invites");
        Bob.Do(Leave);
        _games.Until("Ann is told that Bob has declined", () => Ann.Ask(Mate) == "");
        _games.Until("the declined invitation no longer counts as unread", () => HasUnreadMessagesFrom(Bob, ""));
        Ann.Do(Invite, eve);
        _games.Until("Eve is invited", () => Eve.Ask(Mate) == $"{ann} invites");
        _games.Until("nobody is waiting any more", () => Ann.Ask(Mate) == "" && Eve.Ask(Mate) == "");

        for (var i = 0; i < Players; i++) _games[i].Do(Look);
        Eve.Do(Befriend, ann);
        Bob.Do(Block, ann);
        Ann.Do(SendPublicMessage, "hello?");
        Ann.Do(Invite, bob);
        _games.Until("Eve has received Ann's message", () =>
            Eve.Ask(Public) == $"{ann}: hello?" && Eve.Ask(Friends) == ann);
        _games.Until("Ann has stopped waiting for an answer", () => Ann.Ask(Mate) == "");
        Assert.Equal(("", ""), (Bob.Ask(Public), Bob.Ask(Mate)));
        Ann.Do(Disconnect);
        var news = $"player {ann} is now OFFLINE|player {ann} is now ONLINE";
        _games.Until("Eve is told that Ann went offline and came back", () =>
            Eve.Ask(Notices).EndsWith(news, StringComparison.Ordinal));
    }

    [Fact]
    public void Forged_calls_and_invalid_data_have_no_effect_on_other_players()
    {
        var (ann, bob, eve) = (Names[0], Names[1], Names[2]);
        Ann.Do(Invite, bob);
        _games.Until("Bob is invited", () => Bob.Ask(Mate) == $"{ann} invites");
        Bob.Do(Accept);
        _games.Until("the platoon has formed", () => Ann.Ask(Mate) == $"{bob} leads no");

        string[] texts =
        [
            $"{bob}*%&%*{ann}*%&%*Ready",
            $"{bob}**%**{ann}",
            $"{bob}*#%#*{ann}*#%#*boo",
            $"{bob}&{ann}#Private room#x#1",
            "*%&%*",
            new('x', 3000),
        ];
        foreach (var call in Eve.Ask(Calls).Split(','))
            foreach (var text in texts)
            {
                Eve.Do(SendRawCall, (call, text));
                _games.Advance(0.25);
            }

        Assert.Equal(($"{bob} leads no", $"{ann} follows no"), (Ann.Ask(Mate), Bob.Ask(Mate)));
        Assert.Equal(("", ""), (Ann.Ask(Public), Bob.Ask(PrivateChatWith, ann)));
        Assert.Equal(AppConstant.SceneMainMenu, Ann.Ask(Scene));
        Assert.Contains(eve, Ann.Ask(Others), StringComparison.Ordinal);
    }

    [Fact]
    public void Platoon_does_not_enter_a_strangers_battle_before_both_players_are_there()
    {
        _games.FormPlatoon(0, 1);
        Eve.Do(PlayAlone);
        _games.Until("a stranger is waiting for a battle", () => Eve.Ask(Room) != "");
        Ann.Do(Play);
        _games.Until("Bob is on the way into the battle", () => Bob.Ask(IsGoingToBattle));
        Bob.Do(LeavePlatoonSilently);
        _games.Advance(15);
        Assert.Equal((AppConstant.SceneMainMenu, AppConstant.SceneMainMenu), (Ann.Ask(Scene), Bob.Ask(Scene)));
    }

    private string[] All(Func<string> what) => [.. _games.All.Select(game => game.Ask(what))];

    /// <param name="senders">The names of all expected senders, separated by commas.</param>
    private bool HasUnreadMessagesFrom(Client game, string senders)
    {
        game.Do(LoadInbox);
        _games.Advance(1);
        return game.Ask(UnreadSenders) == senders;
    }

    // ---- methods that run inside a player's game ----

    private static void LoadInbox() => NotificationController.GetNotification();

    private static string UnreadSenders()
    {
        var letters = NotificationController.Notes.Where(static note => note.IsNew);
        return string.Join(',', letters.Select(static letter => letter.FromNick));
    }

    private static readonly string[] _fruits = ["Apple", "Banana", "Cherry", "Damson", "Elderberry", "Fig leaf"];

    private static void Forbid(string word)
    {
        BanManagerController.Instance!.Word.Text = word;
        BanManagerController.Instance.SendNewVulgarWord();
    }

    private static string AllowedWords() => string.Join(',', _fruits.Where(VulgarWordList.GetCheckedSentence));
    private static string PlatoonNotices() => NoticesOf(ActualChatPanel.Platoon);
    private static void PlayAlone() => BottomPanelController.GoPlay();
    private static bool IsGoingToBattle() => ChatManager.Instance!.IsPlatoonActual;

    /// <summary>
    /// Leaves the platoon without notifying the teammate. After that, the player no longer learns where the platoon meets.
    /// </summary>
    private static void LeavePlatoonSilently() => PlatoonController.ResetPlatoonInfo(tellsMate: false);

    private static void Look() => ChatPanelController.Instatce!.Open(ActualChatPanel.Public);

    private static string Shown(IEnumerable<ChatMessage> lines) =>
        string.Join('|', lines.Select(static line => $"{line.Login}: {line.Content}"));

    private static void SendPublicMessage(string text) => Assert.True(ChatManager.SendAllChatMessage(text));
    private static string Public() => Shown(PublicMessages.Messages);
    private static bool IsRead() => PublicMessages.IsLoaded;

    private static void RequestPrivateChat(string nick) => RequestController.SendPrivateRequest(nick);
    private static bool HasChatRequestFrom(string nick) => PrivateUserCollection.Find(nick) is { ISender: false, NewMessage: true };
    private static void Read(string nick) => RequestController.MarkPrivateRead(PrivateUserCollection.Find(nick)!);
    private static void LeavePrivateChat(string nick) => RequestController.EndPrivateChat(PrivateUserCollection.Find(nick)!);
    private static void DeletePrivateChat(string nick) => PrivateUserCollection.RemoveUserMessage(nick);
    private static bool HasLeftChat(string nick) => PrivateUserCollection.Find(nick) is { Left: true };
    private static bool IsAccepted(string nick) => PrivateUserCollection.Find(nick) is { Accepted: true };

    private static void SendPrivateMessage((string To, string Text) line) =>
        Assert.True(RequestController.SendPrivateMessage(PrivateUserCollection.Find(line.To)!, line.Text));

    private static string PrivateChatWith(string nick) => Shown(PrivateUserCollection.Find(nick)?.Messages ?? []);

    private static void Disconnect() => GameNetwork.DisconnectFromServer();
    private static string Notices() => NoticesOf(ActualChatPanel.Public);

    private static string NoticesOf(ActualChatPanel tab) =>
        string.Join('|', RequestController.NoticesOf(tab).Select(static line => line.Content));

    private static void Befriend(string nick) => UserRelations.AddFriend(nick);
    private static void Block(string nick) => UserRelations.AddToBlacklist(nick);
    private static string Friends() => string.Join(',', UserRelations.Friends);
    private static int Platoon() => TeamPlay.TeamPlayId;

    private static string Scene() => Scenes.Name;
    private static string Calls() => string.Join(',', typeof(LobbyCalls).GetFields().Select(static field => field.Name));

    /// <summary>Sends a call that an honest game would never send.</summary>
    private static void SendRawCall((string Call, string Text) what)
    {
        if (GameNetwork.Client.TryFindView(1, out var view)) view.Call("Hear", what.Call, what.Text);
    }
}
