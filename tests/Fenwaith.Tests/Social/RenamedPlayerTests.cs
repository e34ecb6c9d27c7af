using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MenuGames;
using static Fenwaith.Tests.Platoons;

namespace Fenwaith.Tests;

/// <summary>Most players start with a generated name and change it later.</summary>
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
        games.Until("they are a clan", () => games.All.Count(static game => game.Ask(Members) != "") == 3);

        bob.Do(SendPublicMessage, "hello");
        games.Until("all hear him", () => games.All.All(game => game.Ask(Public) == $"{former}: hello"));
        cat.Do(Block, former);
        foreach (var friend in (Client[])[ann, dan]) friend.Do(Befriend, former);
        ann.Do(RequestPrivateChat, former);
        games.Until("he is asked", () => bob.Ask(HasPrivateChat, annsName));
        bob.Do(Read, annsName);
        bob.Do(SendPrivateMessage, (annsName, "psst"));
        games.Until("she hears it", () => ann.Ask(PrivateChats) == $"{former}: psst");

        games.FormPlatoon(0, 1);
        dan.Do(AskToJoin, "Foxes");
        games.Until("the general is asked", () => ann.Ask(Requests) == games.Names[3]);
        dan.Do(PlayAlone);
        games.Until("one is away", () => dan.Ask(Room) != "");

        bob.Do(Rename, "Falcon");
        games.Until("he has his new name", () => ann.Ask(Others).Contains("Falcon", StringComparison.Ordinal));
        dan.Do(ReturnToMenu);
        games.Until("the other one is back", () => dan.Ask(Others).Contains("Falcon", StringComparison.Ordinal));
        dan.Do(Rename, "Eagle");
        bob.Do(SendPublicMessage, "hello again");
        bob.Do(ReloadMessages);
        bob.Do(SendPrivateMessage, (annsName, "it is me"));

        (string What, Client Game, Func<string> Seen, string Right)[] all =
        [
            ("his friend's list", ann, Friends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("that of one who was away", dan, Friends, $"Falcon {StaticIdentifiers.ONLINE}"),
            ("who has blocked him", cat, Blocked, "Falcon"),
            ("what that one hears", cat, Public, ""),
            ("what a friend has heard", ann, Public, "Falcon: hello"),
            ("what he reads of himself", bob, Public, "Falcon: hello|Falcon: hello again"),
            ("the platoon", ann, Mate, "Falcon leads yes"),
            ("the platoon for himself", bob, Mate, $"{annsName} follows yes"),
            ("whether they have found each other", ann, Together, $"{true}"),
            ("the same for himself", bob, Together, $"{true}"),
            ("the talk", ann, PrivateChats, "Falcon: psst|it is me"),
            ("the clan", ann, Members, string.Join(", ", new[] { annsName, "Falcon", games.Names[2] }.Order())),
            ("what the clan is told", ann, ClanNotices, ""),
            ("what he is told", bob, ClanNotices, "You are now in the clan Foxes."),
            ("who wants to join", ann, Requests, "Eagle"),
        ];
        for (var steps = 0; steps < MaxSteps && Wrong() != ""; steps++) games.Advance(0.1);
        Assert.True(Wrong() == "", Wrong());

        games.SearchBattle(0, 1);

        string Wrong()
        {
            var seen = all.Select(static one => (one.What, one.Right, Seen: one.Game.Ask(one.Seen)));
            var wrong = seen.Where(static one => one.Seen != one.Right);
            return string.Join("; ", wrong.Select(static one => $"{one.What}: {one.Seen}"));
        }
    }

    [Fact]
    public void Former_names_lead_to_the_current_name_even_if_it_was_the_first()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(TestGame.BackEnd());
        foreach (var nick in (string[])["Falcon", "Hunter", "Mira"]) UserRelations.AddFriend(nick);
        foreach (var (former, now) in ((string, string)[])[("Hunter", "Falcon"), ("Falcon", "Eagle"), ("Eagle", "Hunter")])
        {
            Nicks.AddChanges([(former, now)]);
            Assert.Equal($"Mira{UserRelations.separate}{now}{UserRelations.separate}", UserSettings.Instance.FriendListForChat);
        }
        Assert.Equal(["Hunter", "Hunter", "Hunter"], new[] { "Hunter", "Falcon", "Eagle" }.Select(Nicks.Now));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Player_who_returned_to_their_first_name_is_found_under_it()
    {
        await using var server = new TestServer();
        var hunter = await server.Join("Falcon");
        using var game = await AccountGame.Enter(server);
        Nicks.AddChanges([("Hunter", "Falcon")]); // the player is in no list of this game
        Assert.Equal(Answers.Ok, await hunter.Ask(Scripts.ChangeNick, ("nnick", "Hunter"), ("free", "1")));
        ChatManager.Instance!.Setup(); // as after a battle
        await game.Until(static () => (Nicks.Now("Hunter"), Nicks.Now("Falcon")) == ("Hunter", "Hunter"));
    }

    [Fact, Trait("Category", "Server")]
    public async Task Message_of_a_mate_is_shown_although_their_new_name_arrives_first()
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

    /// <summary>The server has already changed the name, but the game hasn't received the answer yet.</summary>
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

    // ---- inside a player's game ----

    private static void Look()
    {
        ClanManager.Setup();
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
    }

    private static void ReloadMessages() => PublicMessages.GetMessagesFromBackend();
    private static void Rename(string nick) => BackEndManager.Instance!.ChangeNickFirst(nick);
    private static void PlayAlone() => BottomPanelController.GoPlay();

    private static void SendPublicMessage(string text) => Assert.True(ChatManager.SendAllChatMessage(text));
    private static string Public() => string.Join('|', PublicMessages.Messages.Select(static line => $"{line.Login}: {line.Content}"));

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

    private static string Lines(IEnumerable<ChatMessage> lines) => string.Join('|', lines.Select(static line => line.Content));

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
