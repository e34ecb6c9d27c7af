using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class ClanTests
{
    [Fact]
    public async Task Player_joins_a_clan_only_if_both_agree_and_only_the_general_manages_it()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        var (eve, dan) = (await server.AddPlayer("Eve"), await server.AddPlayer("Dan"));
        Assert.Equal(Replies.No, await CreateClan(ann, "Iron Wolves", "IW")); // Ann can't afford it
        await GiveCoins(server, ann);
        Assert.Equal(Replies.Ok, await CreateClan(ann, "Iron Wolves", "IW"));
        await GiveCoins(server, eve);
        Assert.Equal(Replies.ClanNameTaken, await CreateClan(eve, "IRON wolves", "X"));
        Assert.Equal(Replies.ClanTagTaken, await CreateClan(eve, "Foxes", "iw"));

        await AddMember(bob, "Bob"); // nobody has invited Bob
        await AddMember(ann, "Bob"); // Bob hasn't asked to join
        Assert.Equal("Ann 2", await GetMembers(ann));
        await PostNote(ann, "Bob", NoteCodes.ClanInvitation, "Clan Iron Wolves has sent you the invitation to join");
        await PostNote(dan, "Ann", NoteCodes.ClanRequest, "Player Dan wants to join the Clan");
        await AddMember(bob, "Bob");
        await AddMember(ann, "Dan");
        Assert.Equal("Ann 2, Bob 1, Dan 1", await GetMembers(ann));

        await SetRole(bob, "Dan", ClanRoles.Commander);
        await bob.Ask(Endpoints.DeleteClanUser, ("clanname", "Iron Wolves"), ("clanuser", "Ann"));
        Assert.Equal(403, (await bob.SendRequest(Endpoints.DeleteClan, ("clanname", "Iron Wolves"))).Status);
        Assert.Equal("Ann 2, Bob 1, Dan 1", await GetMembers(ann));
        await SetRole(ann, "Dan", ClanRoles.General);
        Assert.Equal("Ann 1, Bob 1, Dan 2", await GetMembers(ann));
        await bob.Ask(Endpoints.DeleteClanUser, ("clanname", "Iron Wolves"), ("clanuser", "Bob"));
        Assert.Equal("Ann 1, Dan 2", await GetMembers(ann));
        Assert.Equal(Replies.LeftClanRecently, await ann.Ask(Endpoints.IsUserFreeForClan, ("user", "Bob")));
        Assert.Equal(Replies.LeftClanRecently, await CreateClan(bob, "Lone Wolf", "LW"));
        Assert.Equal(Replies.Yes, await ann.Ask(Endpoints.IsUserFreeForClan, ("user", "Eve")));
        Assert.Equal("Iron Wolves[IW]*%&%*", await eve.Ask(Endpoints.FindClan, ("findClan", "wolv")));
        Assert.Equal(Replies.Ok, await dan.Ask(Endpoints.AddClanChat, ("text", "farewell")));
        Assert.Equal(200, (await dan.SendRequest(Endpoints.DeleteClan, ("clanname", "Iron Wolves"))).Status);
        Assert.Equal(Replies.NoClan, await ann.Ask(Endpoints.GetClanList));
        Assert.Equal(0, await server.GetRow<long>("SELECT COUNT(*) FROM message WHERE kind = 'Clan'"));

        static Task<string> AddMember(ServerPlayer sender, string player) =>
            sender.Ask(Endpoints.AddClanUser, ("clanname", "Iron Wolves"), ("newuser", player));
    }

    [Fact]
    public async Task Join_request_is_answered_once_and_disappears_from_all_inboxes()
    {
        await using var server = new TestServer();
        var (ann, bob, cat) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Cat"));
        var (eve, dan, max) = (await server.AddPlayer("Eve"), await server.AddPlayer("Dan"), await server.AddPlayer("Max"));
        foreach (var (player, name) in ((ServerPlayer, string)[])[(ann, "Wolves"), (cat, "Foxes")])
        {
            await GiveCoins(server, player);
            Assert.Equal(Replies.Ok, await CreateClan(player, name, name[..2]));
        }
        await server.Execute(
            "UPDATE account SET clan_id = (SELECT clan_id FROM account WHERE nick = 'Ann'), clan_role = 4 WHERE nick = 'Bob'");
        foreach (var player in (ServerPlayer[])[eve, eve, dan, max])
        {
            var request = $"Player {player.Nick} wants to join the Clan";
            foreach (var officer in (string[])["Ann", "Bob", "Cat"]) await PostNote(player, officer, NoteCodes.ClanRequest, request);
        }
        // Eve asked twice, which counts once.
        Assert.Equal((3, 3, 3), (await CountNotes(ann), await CountNotes(bob), await CountNotes(cat)));

        await AddMember(ann, "Wolves", "Eve"); // Eve joins the clan, so her request can't be refused any more
        await RefuseRequest(bob, "Wolves", "Eve");
        await RefuseRequest(cat, "Foxes", "Eve");
        await RefuseRequest(bob, "Wolves", "Dan"); // Dan's request is refused, so he can't be accepted any more
        await RefuseRequest(ann, "Wolves", "Dan");
        await AddMember(ann, "Wolves", "Dan");
        (string Receiver, string Code, string Text)[] forgedNotes =
        [
            ("Eve", NoteCodes.ClanExclusion, "You have been excluded from the Clan Wolves"),
            ("Eve", NoteCodes.ClanLeft, "Your Brigade has been disbanded"),
            ("Ann", NoteCodes.ClanLeft, "Player Cat left the Brigade."),
            ("Dan", NoteCodes.ClanReply, "Clan Wolves accepted your request to join"),
            ("Max", NoteCodes.ClanReply, "Clan Foxes accepted your request to join"),
            ("Max", NoteCodes.ClanExclusion, "You have been excluded from the Clan Foxes"),
            ("Ann", NoteCodes.ClanReply, "Player Cat did not accept the invitation to join"),
            ("Ann", NoteCodes.WarDeclaration, "Clan Foxes declared war on you and the battle is scheduled for #&*&#2026-12-31 12:00:00"),
        ];
        foreach (var (receiver, code, text) in forgedNotes) await PostNote(cat, receiver, code, text);
        Assert.Equal((0, 1, 0), (await CountNotes(eve), await CountNotes(dan), await CountNotes(max)));
        Assert.Equal("Ann 2, Bob 4, Eve 1", await GetMembers(ann));
        Assert.Equal((1, 1, 2), (await CountNotes(ann), await CountNotes(bob), await CountNotes(cat)));

        await PostNote(cat, "Max", NoteCodes.ClanInvitation, "Clan Foxes has sent you the invitation to join");
        await cat.Ask(Endpoints.DeleteClan, ("clanname", "Foxes")); // also deletes the clan's requests and invitations
        Assert.Equal((0, 0), (await CountNotes(cat), await CountNotes(max)));

        static Task AddMember(ServerPlayer officer, string clan, string nick) =>
            officer.Ask(Endpoints.AddClanUser, ("clanname", clan), ("newuser", nick));

        static Task RefuseRequest(ServerPlayer officer, string clan, string nick) =>
            PostNote(officer, nick, NoteCodes.ClanReply, $"Clan {clan} did not accept your request to join");
    }

    [Fact]
    public async Task Join_requests_are_shown_only_to_members_who_can_answer_them()
    {
        await using var server = new TestServer();
        var (ann, bob, cat) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Cat"));
        var (eve, dan) = (await server.AddPlayer("Eve"), await server.AddPlayer("Dan"));
        await GiveCoins(server, ann);
        Assert.Equal(Replies.Ok, await CreateClan(ann, "Wolves", "W"));
        await server.Execute("""
            UPDATE account SET clan_role = 1, clan_id = (SELECT clan_id FROM account WHERE nick = 'Ann')
            WHERE nick IN ('Bob', 'Cat')
            """);
        await PostNote(eve, "Ann", NoteCodes.ClanRequest, "Player Eve wants to join the Clan");

        await SetRole(ann, "Bob", ClanRoles.General);
        Assert.Equal((0, 1, 0), await CountRequests());
        await PostNote(dan, "Ann", NoteCodes.ClanRequest, "Player Dan wants to join the Clan"); // Dan's list of officers is out of date
        Assert.Equal((0, 2, 0), await CountRequests());
        await SetRole(bob, "Cat", ClanRoles.Recruiter);
        Assert.Equal((0, 2, 2), await CountRequests());
        await SetRole(bob, "Cat", ClanRoles.Soldier);
        Assert.Equal((0, 2, 0), await CountRequests());
        await bob.Ask(Endpoints.AddClanUser, ("clanname", "Wolves"), ("newuser", "Eve"));
        Assert.Equal("Ann 1, Bob 2, Cat 1, Eve 1", await GetMembers(bob));

        var accountRows = string.Join(", ", Enumerable.Range(0, 300).Select(static number => $"('X{number}', 'X{number}', '')"));
        await server.Execute("INSERT INTO account (nick, nick_key, password) VALUES " + accountRows);
        await server.Execute("""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT 0, 'Note', '9', id, (SELECT id FROM account WHERE nick = 'Bob'), '', '' FROM account WHERE nick LIKE 'X%'
            """);
        await SetRole(bob, "Cat", ClanRoles.Recruiter);
        Assert.Equal((0, 100, 100), await CountRequests());

        async Task<(int, int, int)> CountRequests() => (await CountNotes(ann), await CountNotes(bob), await CountNotes(cat));
    }

    [Fact]
    public async Task Clan_notices_reach_each_affected_member_once_even_if_games_send_them_too()
    {
        await using var server = new TestServer();
        var (ann, bob, cat, dan) =
            (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Cat"), await server.AddPlayer("Dan"));
        var (eve, max) = (await server.AddPlayer("Eve"), await server.AddPlayer("Max"));
        foreach (var (player, name) in ((ServerPlayer, string)[])[(ann, "Wolves"), (eve, "Foxes")])
        {
            await GiveCoins(server, player);
            Assert.Equal(Replies.Ok, await CreateClan(player, name, name[..2]));
        }
        (string, string, int)[] members = [("Bob", "Ann", 4), ("Cat", "Ann", 3), ("Dan", "Ann", 1), ("Max", "Eve", 4)];
        foreach (var (nick, general, role) in members)
        {
            await server.Execute(
                "UPDATE account SET clan_role = @role, clan_id = (SELECT clan_id FROM account WHERE nick = @general) WHERE nick = @nick",
                new { nick, general, role });
        }

        await dan.Ask(Endpoints.DeleteClanUser, ("clanname", "Wolves"), ("clanuser", "Dan"));
        await PostNote(dan, "Ann", NoteCodes.ClanLeft, "Player Dan left the Brigade."); // ignored, because the server sends it itself
        Assert.Equal(["Player Dan left the Brigade."], await GetNoteTexts(ann));
        Assert.Equal((1, 0, 0), (await CountNotes(bob), await CountNotes(cat), await CountNotes(dan)));

        await DeclareWar(cat, "Fo");
        Assert.StartsWith("You declared war on  Foxes and", (await GetNoteTexts(bob))[1], StringComparison.Ordinal);
        Assert.StartsWith("Clan Wolves declared war on you and", Assert.Single(await GetNoteTexts(eve)), StringComparison.Ordinal);
        Assert.Equal((2, 1, 0, 0), (await CountNotes(ann), await CountNotes(cat), await CountNotes(dan), await CountNotes(max)));

        await ann.Ask(Endpoints.DeleteClanUser, ("clanname", "Wolves"), ("clanuser", "Cat"));
        Assert.Equal("You have been excluded from the Clan Wolves", (await GetNoteTexts(cat))[1]);
        await ann.Ask(Endpoints.DeleteClan, ("clanname", "Wolves"));
        Assert.Equal("Your Brigade has been disbanded", (await GetNoteTexts(bob))[2]);
        Assert.Equal((2, 2), (await CountNotes(ann), await CountNotes(cat)));

        static async Task<string[]> GetNoteTexts(ServerPlayer reader) =>
        [
            .. Records.SplitRecords(await reader.Ask(Endpoints.GetNotes))
                .Select(static note => Records.Split(note, Separator.Field)[3]),
        ];
    }

    [Theory]
    [InlineData(0, WarStates.ForfeitChallenger)]
    [InlineData(1, WarStates.ForfeitInvited)]
    public async Task Late_teams_still_fight_their_whole_battle_and_a_disbanded_clan_loses(int disbandedClanIndex, string status)
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        foreach (var player in (ServerPlayer[])[ann, bob])
        {
            await GiveCoins(server, player);
            Assert.Equal(Replies.Ok, await CreateClan(player, player.Nick, player.Nick));
        }

        await ann.Ask(Endpoints.AddClanWar, ("invitedClanTag", "Bob"), ("era", "WW2"));
        Assert.Equal("", await ann.Ask(Endpoints.FindClanForWar, ("challengerClanTag", "Ann"), ("findClan", ""))); // Ann already has a war
        foreach (var player in (ServerPlayer[])[ann, bob])
            await player.Ask(Endpoints.ChangeWarTeam, ("msgid", "AddUserToWar"), ("msg", player.Nick + Separator.Clan));

        await AdvanceTime(30 * 60 + 900);
        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.EnterWar, ("roomName", (await GetWar(ann))[3])));
        await AdvanceTime(300); // too late to join, but the teams that have arrived still fight
        Assert.Equal(Replies.No, await bob.Ask(Endpoints.EnterWar, ("roomName", (await GetWar(bob))[3])));
        Assert.Equal("NotStarted", (await GetWar(bob))[6]);

        var (loser, winner) = disbandedClanIndex == 0 ? (ann, bob) : (bob, ann);
        await loser.Ask(Endpoints.DeleteClan, ("clanname", loser.Nick));
        Assert.Equal("1*#%#*0*#%#*0*#%#*0*#%#*0*#%#*0*#%#*30", await winner.Ask(Endpoints.GetClanStatistic));
        var war = await GetWar(winner);
        Assert.Equal(("---", status), (war[disbandedClanIndex], war[6]));
        Assert.Equal(Replies.NoMessage, await winner.Ask(Endpoints.GetWarTeam)); // the next war needs a new team

        static async Task<string[]> GetWar(ServerPlayer player) =>
            Records.Split(Records.SplitRecords(await player.Ask(Endpoints.GetClanWar))[0], Separator.Field);

        Task AdvanceTime(int seconds) => server.Execute("""
            UPDATE clan_war SET
                starts_at = starts_at - @seconds,
                entered_at = entered_at - CASE WHEN entered_at > 0 THEN @seconds ELSE 0 END
            """, new { seconds });
    }

    [Fact]
    public async Task Clan_that_misses_its_wars_cannot_be_challenged_again()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        foreach (var player in (ServerPlayer[])[ann, bob])
        {
            await GiveCoins(server, player);
            Assert.Equal(Replies.Ok, await CreateClan(player, player.Nick, player.Nick));
        }
        Assert.StartsWith(Replies.WarDate, await DeclareWar(ann, "Bob"), StringComparison.Ordinal);
        await server.Execute("UPDATE clan_war SET starts_at = starts_at - 3000");

        // In the second war, Ann comes alone and reports a victory.
        Assert.StartsWith(Replies.WarDate, await DeclareWar(ann, "Bob"), StringComparison.Ordinal);
        await ann.Ask(Endpoints.ChangeWarTeam, ("msgid", "AddUserToWar"), ("msg", "Ann" + Separator.Clan));
        await server.Execute("UPDATE clan_war SET starts_at = starts_at - 2000");
        var room = Records.Split(await ann.Ask(Endpoints.GetClanWar), Separator.Field)[3];
        await ann.Ask(Endpoints.UploadClanWarResult, ("room", room), ("result", "VictoryChallenger"), ("kill", "6"), ("damage", "900"));
        await server.Execute("UPDATE clan_war SET reported_at = reported_at - 100");
        Assert.Equal(Replies.ClanNotReady, await DeclareWar(ann, "Bob"));
        Assert.StartsWith(Replies.WarDate, await DeclareWar(bob, "Ann"), StringComparison.Ordinal);
    }

    /// <param name="invitedReport">The other clan's report, or an empty string if there is none.</param>
    [Theory]
    [InlineData("VictoryChallenger", "VictoryChallenger", "VictoryChallenger", "1*#%#*0*#%#*0*#%#*0*#%#*4*#%#*900*#%#*30")]
    [InlineData("VictoryChallenger", "VictoryInvited", "Draw", "0*#%#*1*#%#*0*#%#*0*#%#*4*#%#*900*#%#*10")]
    [InlineData("VictoryChallenger", "ForfeitChallenger", "VictoryChallenger", "1*#%#*0*#%#*0*#%#*0*#%#*4*#%#*900*#%#*30")] // Bob was late
    [InlineData("VictoryInvited", "", "ProcessingResults", "0*#%#*0*#%#*0*#%#*0*#%#*0*#%#*0*#%#*0")]
    public async Task War_result_follows_from_the_reports_of_both_teams(
        string challengerReport, string invitedReport, string status, string statistics)
    {
        await using var server = new TestServer();
        var (ann, bob, eve) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Eve"));
        foreach (var (player, name) in ((ServerPlayer, string)[])[(ann, "A"), (bob, "B")])
        {
            await GiveCoins(server, player);
            Assert.Equal(Replies.Ok, await CreateClan(player, name, name));
        }
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('clan war', 'minutes', '0')");
        Assert.Equal(Replies.SameClans, await DeclareWar(ann, "A"));
        Assert.Equal(403, (await eve.SendRequest(Endpoints.AddClanWar, ("invitedClanTag", "A"))).Status);
        Assert.StartsWith(Replies.WarDate, await DeclareWar(ann, "B"), StringComparison.Ordinal);
        Assert.Equal(Replies.ClanNotReady, await DeclareWar(bob, "A"));

        var warId = await GetRoomName(ann); // the room's name is hidden because the team is still empty
        foreach (var player in (ServerPlayer[])[ann, bob])
            await player.Ask(Endpoints.ChangeWarTeam, ("msgid", "AddUserToWar"), ("msg", $"{player.Nick};*&*;{player.Nick}*#%#*2*%&%*"));
        Assert.Equal(Replies.Ok, await bob.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1"))); // Bob fights under a new name
        var room = await GetRoomName(ann);
        Assert.Equal((true, room), (room.Length > warId.Length, await GetRoomName(bob)));
        Assert.Equal((Replies.Ok, Replies.No), (await EnterWar(ann, room), await EnterWar(eve, room)));
        await ReportResult(eve, "VictoryInvited");
        await ReportResult(ann, challengerReport);
        await ReportResult(ann, "Draw"); // only the first report of each clan counts
        if (invitedReport != "") await ReportResult(bob, invitedReport);
        Assert.EndsWith($"{status}*%&%*", await bob.Ask(Endpoints.GetClanWar), StringComparison.Ordinal);
        Assert.Equal(statistics, await ann.Ask(Endpoints.GetClanStatistic));

        static Task<string> EnterWar(ServerPlayer sender, string room) => sender.Ask(Endpoints.EnterWar, ("roomName", room));
        static async Task<string> GetRoomName(ServerPlayer sender) =>
            Records.Split(await sender.Ask(Endpoints.GetClanWar), Separator.Field)[3];

        Task<string> ReportResult(ServerPlayer sender, string result) =>
            sender.Ask(Endpoints.UploadClanWarResult, ("room", room), ("result", result), ("kill", "4"), ("damage", "900"));
    }

    private static Task<string> SetRole(ServerPlayer sender, string member, int role) =>
        sender.Ask(
            Endpoints.SetClanRole, ("clanname", ""), ("clanuser", member), ("clanrole", role.ToString(CultureInfo.InvariantCulture)));

    private static Task<string> DeclareWar(ServerPlayer sender, string tag) =>
        sender.Ask(Endpoints.AddClanWar, ("invitedClanTag", tag), ("era", "WW2"));

    private static async Task<int> CountNotes(ServerPlayer player) =>
        Records.SplitRecords(await player.Ask(Endpoints.GetNotes)).Length;

    private static Task<string> CreateClan(ServerPlayer player, string name, string tag) =>
        player.Ask(Endpoints.CreateClan, ("name", name), ("label", tag));

    private static Task PostNote(ServerPlayer sender, string receiver, string code, string text) =>
        sender.Ask(Endpoints.SendNote, ("nickto", receiver), ("msgId", code), ("msg", text));

    private static Task GiveCoins(TestServer server, ServerPlayer player) =>
        server.GetProfile(player, new(new() { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = "1000000" }));

    private static async Task<string> GetMembers(ServerPlayer player)
    {
        var members = Records.SplitRecords(await player.Ask(Endpoints.GetClanList)).Skip(1);
        return string.Join(", ", members.Select(static member => member.Replace(Separator.Field, " ", StringComparison.Ordinal)));
    }
}
