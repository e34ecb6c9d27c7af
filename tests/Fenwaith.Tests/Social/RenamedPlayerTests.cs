using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.PlatoonActions;

namespace Fenwaith.Tests;

/// <summary>
/// Tests players who change their name while others still know the old one. This is common, because most players start with a generated
/// name.
/// </summary>
[Trait("Category", "Slow")]
public sealed class RenamedPlayerTests
{
    private const int MaxSteps = 1000;

    [Fact]
    public void Renamed_player_is_recognised_by_everyone_else()
    {
        using var games = new MenuGames(4);
        var (ann, bob, cat, dan) = (games[0], games[1], games[2], games[3]);
        var (annName, formerName) = (games.Names[0], games.Names[1]);
        games.ChangeDatabase($"""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Foxes', 'FOXES', 'FOX', 'FOX');
            UPDATE account SET clan_id = 1, clan_role = {ClanRoles.Soldier} WHERE nick <> '{games.Names[3]}';
            UPDATE account SET clan_role = {ClanRoles.General} WHERE nick = '{annName}'
            """);
        foreach (var game in games.AllGames) game.Invoke(LoadClanAndPublicChat);
        games.AdvanceUntil("all members see the clan", () => games.AllGames.Count(static game => game.Evaluate(GetClanMembers) != "") == 3);

        bob.Invoke(SendPublicMessage, "hello");
        games.AdvanceUntil("everybody has received Bob's message", () =>
            games.AllGames.All(game => game.Evaluate(GetPublicChat) == $"{formerName}: hello"));
        cat.Invoke(BlockPlayer, formerName);
        foreach (var friend in (Client[])[ann, dan]) friend.Invoke(AddFriend, formerName);
        ann.Invoke(RequestPrivateChat, formerName);
        games.AdvanceUntil("Bob has received the chat request", () => bob.Evaluate(HasPrivateChat, annName));
        bob.Invoke(MarkPrivateChatRead, annName);
        bob.Invoke(SendPrivateMessage, (annName, "psst"));
        games.AdvanceUntil("Ann has received the private message", () => ann.Evaluate(GetPrivateChats) == $"{formerName}: psst");

        games.FormPlatoon(0, 1);
        dan.Invoke(RequestToJoin, "Foxes");
        games.AdvanceUntil("the general has received the request", () => ann.Evaluate(GetClanRequests) == games.Names[3]);
        dan.Invoke(PlayAlone);
        games.AdvanceUntil("Dan is in a room", () => dan.Evaluate(GetLobbyRoom) != "");

        bob.Invoke(RenamePlayer, "Falcon");
        games.AdvanceUntil("Ann sees Bob's new name", () => ann.Evaluate(GetOtherPlayers).Contains("Falcon", StringComparison.Ordinal));
        dan.Invoke(ReturnToMenu);
        games.AdvanceUntil("Dan is back and sees Bob's new name", () =>
            dan.Evaluate(GetOtherPlayers).Contains("Falcon", StringComparison.Ordinal));
        dan.Invoke(RenamePlayer, "Eagle");
        bob.Invoke(SendPublicMessage, "hello again");
        bob.Invoke(ReloadMessages);
        bob.Invoke(SendPrivateMessage, (annName, "it is me"));

        (string Description, Client Game, Func<string> GetActual, string Expected)[] checks =
        [
            ("Ann's friend list", ann, GetFriends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("the friend list of Dan, who was away", dan, GetFriends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("Cat's list of blocked players", cat, GetBlockedPlayers, "Falcon"),
            ("the public chat for Cat, who has blocked Bob", cat, GetPublicChat, ""),
            ("the public chat for Ann", ann, GetPublicChat, "Falcon: hello"),
            ("the public chat for Bob", bob, GetPublicChat, "Falcon: hello|Falcon: hello again"),
            ("the platoon for Ann", ann, GetTeammate, "Falcon leads yes"),
            ("the platoon for Bob", bob, GetTeammate, $"{annName} follows yes"),
            ("whether the platoon is in sync for Ann", ann, GetPlatoonSyncState, $"{true}"),
            ("whether the platoon is in sync for Bob", bob, GetPlatoonSyncState, $"{true}"),
            ("the private chat", ann, GetPrivateChats, "Falcon: psst|it is me"),
            ("the clan members", ann, GetClanMembers, string.Join(", ", new[] { annName, "Falcon", games.Names[2] }.Order())),
            ("the clan's notices for Ann", ann, GetClanNotices, ""),
            ("the clan's notices for Bob", bob, GetClanNotices, "You are now in the clan Foxes."),
            ("the requests to join the clan", ann, GetClanRequests, "Eagle"),
        ];
        for (var step = 0; step < MaxSteps && DescribeMismatches() != ""; step++) games.Advance(0.1);
        Assert.True(DescribeMismatches() == "", DescribeMismatches());

        games.SearchForBattle(0, 1);

        string DescribeMismatches()
        {
            var results = checks.Select(static check => (check.Description, check.Expected, Actual: check.Game.Evaluate(check.GetActual)));
            var mismatches = results.Where(static result => result.Actual != result.Expected);
            return string.Join("; ", mismatches.Select(static result => $"{result.Description}: {result.Actual}"));
        }
    }

    [Fact]
    public void Former_names_lead_to_the_current_name_even_if_it_was_also_the_first()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(TestGame.CreateBackEnd());
        foreach (var nick in (string[])["Falcon", "Hunter", "Mira"]) Social.Instance.Contacts.AddFriend(nick);
        foreach (var (formerName, newName) in ((string, string)[])[("Hunter", "Falcon"), ("Falcon", "Eagle"), ("Eagle", "Hunter")])
        {
            Social.Instance.NicknameTracker.AddNickChanges([(formerName, newName)]);
            Assert.Equal($"Mira{UserRelations.separate}{newName}{UserRelations.separate}", UserSettings.Instance.FriendListForChat);
        }
        Assert.Equal(["Hunter", "Hunter", "Hunter"], new[] { "Hunter", "Falcon", "Eagle" }.Select(Nicknames.GetCurrentNick));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Player_who_returned_to_their_first_name_is_found_under_it()
    {
        await using var server = new TestServer();
        var hunter = await server.AddPlayer("Falcon");
        using var game = await SignedInGame.StartGame(server);
        Social.Instance.NicknameTracker.AddNickChanges([("Hunter", "Falcon")]); // none of this game's player lists contains the player
        Assert.Equal(Replies.Ok, await hunter.Ask(Endpoints.ChangeNick, ("nnick", "Hunter"), ("free", "1")));
        ChatManager.Instance!.Setup(); // the game calls this after each battle
        await game.AdvanceUntil(static () =>
            (Nicknames.GetCurrentNick("Hunter"), Nicknames.GetCurrentNick("Falcon")) == ("Hunter", "Hunter"));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Message_of_a_teammate_is_shown_although_their_new_name_arrives_first()
    {
        await using var server = new TestServer();
        var hunter = await server.AddPlayer("Hunter");
        using var game = await SignedInGame.StartGame(server);
        Social.Instance.PlatoonActions.Invitations.Receive("Hunter", AppConstant.VersionCommCenter);
        Social.Instance.PlatoonActions.Invitations.Accept();
        Assert.Equal(Replies.Ok, await hunter.Ask(Endpoints.AddPlatoonChat, ("text", "wait for me"), ("tonick", SignedInGame.Nick)));
        Social.Instance.Platoon.Chat.Fetch("Hunter");
        Social.Instance.NicknameTracker.AddNickChanges([("Hunter", "Falcon")]);
        await game.AdvanceUntil(static () => Social.Instance.Platoon.Chat.Messages is [{ Login: "Falcon", Content: "wait for me" }]);
    }

    /// <summary>The server has already changed the name, but its response hasn't reached the game yet.</summary>
    [Theory, Trait("Category", "Server")]
    [InlineData(false, 8)] // long enough for the game to reconnect to the menu room
    [InlineData(true, 1)]
    public async Task Game_enters_rooms_with_the_new_name_while_a_rename_is_in_progress(bool isEnteringBattle, int seconds)
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.ChangeNick, ConnectionFault.DelayedReply);
        await server.Execute($"INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', '{Ports.GetAddress(server.Port)}')");
        using var game = await SignedInGame.StartGame(server, port: proxy.Port);
        // Otherwise, a busy server might rename the player before the game enters the room.
        await game.AdvanceUntil(static () => GameNetwork.Client.Room != null);
        RenamePlayer("Falcon");
        await game.AdvanceUntil(() => proxy.IsHoldingReply);
        if (isEnteringBattle) PlayAlone();
        else GameNetwork.DisconnectFromServer();
        var endTime = Clock.Now + seconds;
        await game.AdvanceUntil(() => Clock.Now > endTime);
        proxy.Resume();
        await WaitHelper.WaitUntil(static () => SignedInGame.Nick == "Falcon", () => game.Host.Advance(0.01));
        await game.AdvanceUntil(static () => GameNetwork.Client.Room != null && GameNetwork.IsIdentityCurrent);
    }

    // ---- methods that run inside a player's game ----

    private static void LoadClanAndPublicChat()
    {
        Social.Instance.Clan.Load();
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
    }

    private static void ReloadMessages() => Social.Instance.PublicChat.Fetch();
    private static void RenamePlayer(string nick) => BackEndManager.Instance!.Accounts.ChangeNickForFree(nick);
    private static void PlayAlone() => BottomPanelController.GoPlay();

    private static void SendPublicMessage(string text) => Assert.True(Social.Instance.PublicChat.Send(text));
    private static string GetPublicChat() =>
        string.Join('|', Social.Instance.PublicChat.Messages.Select(static message => $"{message.Login}: {message.Content}"));

    private static void BlockPlayer(string nick) => Social.Instance.Contacts.Block(nick);
    private static string GetBlockedPlayers() => string.Join(", ", Social.Instance.Contacts.BlockedPlayers);
    private static void AddFriend(string nick) => Social.Instance.Contacts.AddFriend(nick);

    private static string GetFriends()
    {
        var friends = Social.Instance.Contacts.Friends.Select(UserInfo.Create);
        return string.Join(", ", friends.Select(static friend => $"{friend.UserName} {friend.ActualState}"));
    }

    private static void RequestPrivateChat(string nick) => Social.Instance.PrivateChats.Request(nick);
    private static bool HasPrivateChat(string nick) => Social.Instance.PrivateChats.Find(nick) != null;
    private static void MarkPrivateChatRead(string nick) => Social.Instance.PrivateChats.OnViewed(Social.Instance.PrivateChats.Find(nick)!);

    private static void SendPrivateMessage((string To, string Text) message) =>
        Assert.True(Social.Instance.PrivateChats.Send(Social.Instance.PrivateChats.Find(message.To)!, message.Text));

    private static string GetPrivateChats() =>
        string.Join(", ", Social.Instance.PrivateChats.All.Select(static chat => $"{chat.UserName}: {FormatMessages(chat.Messages)}"));

    private static string FormatMessages(IEnumerable<ChatMessage> messages) =>
        string.Join('|', messages.Select(static message => message.Content));

    private static void RequestToJoin(string clanName) =>
        BackEndManager.Instance!.Clans.Find(clanName, static clans => Social.Instance.ClanActions.Recruiting.AskToJoin(clans[0], static _ => { }));

    private static string GetClanRequests()
    {
        var requests = Social.Instance.Inbox.Notes.Where(static message => message.MessageCode == NoteCodes.ClanRequest);
        return string.Join(", ", requests.Select(static message => message.FromNick));
    }

    private static string GetPlatoonSyncState() => $"{IsInSyncedPlatoon()}";
    private static string GetClanMembers() => string.Join(", ", Social.Instance.Clan.Members.Select(static member => member.UserNick).Order());
    private static string GetClanNotices() => FormatMessages(Social.Instance.Notices.In(ActualChatPanel.Clan).Messages);
}
