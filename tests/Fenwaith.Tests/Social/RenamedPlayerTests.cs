using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.Platoons;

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
        var (annsName, former) = (games.Names[0], games.Names[1]);
        games.Change($"""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Foxes', 'FOXES', 'FOX', 'FOX');
            UPDATE account SET clan_id = 1, clan_role = {ClanRoles.Soldier} WHERE nick <> '{games.Names[3]}';
            UPDATE account SET clan_role = {ClanRoles.General} WHERE nick = '{annsName}'
            """);
        foreach (var game in games.All) game.Do(Look);
        games.Until("all members see the clan", () => games.All.Count(static game => game.Ask(Members) != "") == 3);

        bob.Do(SendPublicMessage, "hello");
        games.Until("everybody has received Bob's message", () =>
            games.All.All(game => game.Ask(Public) == $"{former}: hello"));
        cat.Do(Block, former);
        foreach (var friend in (Client[])[ann, dan]) friend.Do(Befriend, former);
        ann.Do(RequestPrivateChat, former);
        games.Until("Bob has received the chat request", () => bob.Ask(HasPrivateChat, annsName));
        bob.Do(Read, annsName);
        bob.Do(SendPrivateMessage, (annsName, "psst"));
        games.Until("Ann has received the private message", () => ann.Ask(PrivateChats) == $"{former}: psst");

        games.FormPlatoon(0, 1);
        dan.Do(AskToJoin, "Foxes");
        games.Until("the general has received the request", () => ann.Ask(Requests) == games.Names[3]);
        dan.Do(PlayAlone);
        games.Until("Dan is in a room", () => dan.Ask(Room) != "");

        bob.Do(Rename, "Falcon");
        games.Until("Ann sees Bob's new name", () => ann.Ask(Others).Contains("Falcon", StringComparison.Ordinal));
        dan.Do(ReturnToMenu);
        games.Until("Dan is back and sees Bob's new name", () =>
            dan.Ask(Others).Contains("Falcon", StringComparison.Ordinal));
        dan.Do(Rename, "Eagle");
        bob.Do(SendPublicMessage, "hello again");
        bob.Do(ReloadMessages);
        bob.Do(SendPrivateMessage, (annsName, "it is me"));

        (string Description, Client Game, Func<string> GetActual, string Expected)[] checks =
        [
            ("Ann's friend list", ann, Friends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("the friend list of Dan, who was away", dan, Friends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("Cat's list of blocked players", cat, Blocked, "Falcon"),
            ("the public chat for Cat, who has blocked Bob", cat, Public, ""),
            ("the public chat for Ann", ann, Public, "Falcon: hello"),
            ("the public chat for Bob", bob, Public, "Falcon: hello|Falcon: hello again"),
            ("the platoon for Ann", ann, Mate, "Falcon leads yes"),
            ("the platoon for Bob", bob, Mate, $"{annsName} follows yes"),
            ("whether the platoon is in sync for Ann", ann, Together, $"{true}"),
            ("whether the platoon is in sync for Bob", bob, Together, $"{true}"),
            ("the private chat", ann, PrivateChats, "Falcon: psst|it is me"),
            ("the clan members", ann, Members, string.Join(", ", new[] { annsName, "Falcon", games.Names[2] }.Order())),
            ("the clan's notices for Ann", ann, ClanNotices, ""),
            ("the clan's notices for Bob", bob, ClanNotices, "You are now in the clan Foxes."),
            ("the requests to join the clan", ann, Requests, "Eagle"),
        ];
        for (var step = 0; step < MaxSteps && DescribeMismatches() != ""; step++) games.Advance(0.1);
        Assert.True(DescribeMismatches() == "", DescribeMismatches());

        games.SearchBattle(0, 1);

        string DescribeMismatches()
        {
            var results = checks.Select(static check => (check.Description, check.Expected, Actual: check.Game.Ask(check.GetActual)));
            var mismatches = results.Where(static result => result.Actual != result.Expected);
            return string.Join("; ", mismatches.Select(static result => $"{result.Description}: {result.Actual}"));
        }
    }

    [Fact]
    public void Former_names_lead_to_the_current_name_even_if_it_was_also_the_first()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(TestGame.BackEnd());
        foreach (var nick in (string[])["Falcon", "Hunter", "Mira"]) UserRelations.AddFriend(nick);
        foreach (var (former, now) in ((string, string)[])[("Hunter", "Falcon"), ("Falcon", "Eagle"), ("Eagle", "Hunter")])
        {
            Nicks.AddChanges([(former, now)]);
            Assert.Equal($"Mira{UserRelations.separate}{now}{UserRelations.separate}", UserSettings.Instance.FriendListForChat);
        }
        Assert.Equal(["Hunter", "Hunter", "Hunter"], new[] { "Hunter", "Falcon", "Eagle" }.Select(Nicks.GetCurrent));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Player_who_returned_to_their_first_name_is_found_under_it()
    {
        await using var server = new TestServer();
        var hunter = await server.Join("Falcon");
        using var game = await AccountGame.Enter(server);
        Nicks.AddChanges([("Hunter", "Falcon")]); // the player isn't on any list in this game
        Assert.Equal(Answers.Ok, await hunter.Ask(Scripts.ChangeNick, ("nnick", "Hunter"), ("free", "1")));
        ChatManager.Instance!.Setup(); // the game calls this after each battle
        await game.Until(static () =>
            (Nicks.GetCurrent("Hunter"), Nicks.GetCurrent("Falcon")) == ("Hunter", "Hunter"));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Message_of_a_teammate_is_shown_although_their_new_name_arrives_first()
    {
        await using var server = new TestServer();
        var hunter = await server.Join("Hunter");
        using var game = await AccountGame.Enter(server);
        PlatoonController.HandleInvitation("Hunter", AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        Assert.Equal(Answers.Ok, await hunter.Ask(Scripts.AddPlatoonChat, ("text", "wait for me"), ("tonick", AccountGame.Nick)));
        BackEndManager.Instance!.GetPlatoonChatMessage("Hunter");
        Nicks.AddChanges([("Hunter", "Falcon")]);
        await game.Until(static () => PlatoonController.Messages is [{ Login: "Falcon", Content: "wait for me" }]);
    }

    /// <summary>The server has already changed the name, but its response hasn't reached the game yet.</summary>
    [Theory, Trait("Category", "Server")]
    [InlineData(false, 8)] // long enough for the game to reconnect to the menu room
    [InlineData(true, 1)]
    public async Task Game_enters_rooms_with_the_new_name_while_a_rename_is_in_progress(bool goesIntoBattle, int seconds)
    {
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.ChangeNick, Loss.Time);
        await server.Do($"INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', '{Ports.Address(server.Port)}')");
        using var game = await AccountGame.Enter(server, port: line.Port);
        await game.Until(static () => GameNetwork.Client.Room != null); // otherwise a busy server might rename the player first
        Rename("Falcon");
        await game.Until(() => line.IsDelaying);
        if (goesIntoBattle) PlayAlone();
        else GameNetwork.DisconnectFromServer();
        var end = Clock.Now + seconds;
        await game.Until(() => Clock.Now > end);
        line.Resume();
        await LongWait.Until(static () => AccountGame.Nick == "Falcon", () => game.Host.Advance(0.01));
        await game.Until(static () => GameNetwork.Client.Room != null && GameNetwork.IsIdentityCurrent);
    }

    // ---- methods that run inside a player's game ----

    private static void Look()
    {
        ClanManager.Setup();
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
    }

    private static void ReloadMessages() => PublicMessages.GetMessagesFromBackend();
    private static void Rename(string nick) => BackEndManager.Instance!.ChangeNickFirst(nick);
    private static void PlayAlone() => BottomPanelController.GoPlay();

    private static void SendPublicMessage(string text) => Assert.True(ChatManager.SendAllChatMessage(text));
    private static string Public() =>
        string.Join('|', PublicMessages.Messages.Select(static line => $"{line.Login}: {line.Content}"));

    private static void Block(string nick) => UserRelations.AddToBlacklist(nick);
    private static string Blocked() => string.Join(", ", UserRelations.Blocked);
    private static void Befriend(string nick) => UserRelations.AddFriend(nick);

    private static string Friends()
    {
        var friends = UserRelations.Friends.Select(UserInfo.Of);
        return string.Join(", ", friends.Select(static friend => $"{friend.UserName} {friend.ActualState}"));
    }

    private static void RequestPrivateChat(string nick) => RequestController.SendPrivateRequest(nick);
    private static bool HasPrivateChat(string nick) => PrivateUserCollection.Find(nick) != null;
    private static void Read(string nick) => RequestController.MarkPrivateRead(PrivateUserCollection.Find(nick)!);

    private static void SendPrivateMessage((string To, string Text) line) =>
        Assert.True(RequestController.SendPrivateMessage(PrivateUserCollection.Find(line.To)!, line.Text));

    private static string PrivateChats() =>
        string.Join(", ", PrivateUserCollection.UserMessages.Select(static talk => $"{talk.UserName}: {Lines(talk.Messages)}"));

    private static string Lines(IEnumerable<ChatMessage> lines) =>
        string.Join('|', lines.Select(static line => line.Content));

    private static void AskToJoin(string clan) =>
        BackEndManager.Instance!.FindClan(clan, static clans => ClanManager.JoinToClan(clans[0], static _ => { }));

    private static string Requests()
    {
        var requests = NotificationController.Notes.Where(static note => note.MessageCode == NoteCodes.ClanRequest);
        return string.Join(", ", requests.Select(static note => note.FromNick));
    }

    private static string Together() => $"{IsInSyncedPlatoon()}";
    private static string Members() => string.Join(", ", ClanManager.Users.Select(static user => user.UserNick).Order());
    private static string ClanNotices() => Lines(RequestController.NoticesOf(ActualChatPanel.Clan));
}
