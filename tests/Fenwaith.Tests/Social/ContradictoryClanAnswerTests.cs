using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Tests clans whose officers answer a request differently, whose teams arrive late, or which are disbanded before a war.
/// </summary>
[Trait("Category", "Slow")]
public sealed class ContradictoryClanAnswerTests
{
    private const string Plan = "Left side first, then the Outpost";
    private const string NoWar = "There will be no war: the clan [RF] was disbanded.";
    private const string Missed = "The war's battle goes on without you.";

    private static NotificationMessage[] _rememberedMessages = [];

    static ContradictoryClanAnswerTests() => GameHost.Starting += static () => _rememberedMessages = [];

    [Fact]
    public void Clan_members_see_the_same_state_after_contradictory_answers()
    {
        using var games = new MenuGames(5);
        var (general, enemy, recruiter, eve, dan) = (games[0], games[1], games[2], games[3], games[4]);
        var (evesName, dansName) = (games.Names[3], games.Names[4]);
        Lead(general, "Iron Wolves", "IW");
        Lead(enemy, "Red Foxes", "RF");
        general.Do(Invite, games.Names[2]);
        games.Until("the recruiter has received the invitation", () => recruiter.Ask(CountRequests) == 1);
        recruiter.Do(Answer, (games.Names[0], true));
        games.Until("the recruiter has joined the clan", () =>
            recruiter.Ask(Members) == 2 && general.Ask(Members) == 2);
        general.Do(Promote, games.Names[2]);
        games.Until("the recruiter has been promoted", () => recruiter.Ask(IsOfficer));

        foreach (var asking in (Client[])[eve, dan, dan]) asking.Do(AskToJoin, "iron");
        games.Until("the officers have both requests", () =>
            general.Ask(CountRequests) == 2 && recruiter.Ask(CountRequests) == 2);

        // Eve is accepted by one officer, and then refused by another whose list is out of date. Dan is refused first and then accepted.
        foreach (var officer in (Client[])[general, recruiter]) officer.Do(Remember);
        general.Do(Answer, (evesName, true));
        recruiter.Do(Answer, (dansName, false));
        games.Until("Eve and Dan have received their answers", () =>
            eve.Ask(Members) == 3 && dan.Ask(ClanMessages) != "");
        recruiter.Do(Answer, (evesName, false));
        general.Do(Answer, (dansName, true));
        games.Until("no request is left", () => general.Ask(CountRequests) + recruiter.Ask(CountRequests) == 0);
        string[] lines = [$"{evesName} has joined the clan", $"{dansName} was not accepted into the clan"];
        games.Until("both officers see the same messages", () =>
            lines.All(HaveBothRead) && recruiter.Ask(Members) == 3);

        games.Until("Eve and Dan have received the clan's messages", () =>
        {
            foreach (var asking in (Client[])[eve, dan]) asking.Do(LoadInbox);
            games.Advance(3);
            return eve.Ask(ClanMessages) != "" && dan.Ask(ClanMessages) != "";
        });
        Assert.Equal("Clan Iron Wolves accepted your request to join", eve.Ask(ClanMessages));
        Assert.Equal("Clan Iron Wolves did not accept your request to join", dan.Ask(ClanMessages));
        Assert.Equal((3, 3, 0), (general.Ask(Members), eve.Ask(Members), dan.Ask(Members)));
        Assert.False(eve.Ask(HasRead, lines[1]));
        Assert.True(general.Ask(HasRead, "Congratulations! Your Clan has been established"));

        // A player who joins the team later can read earlier messages. All players are five minutes late.
        Declare();
        Choose(general, games.Names[0]);
        general.Do(Say, Plan);
        games.Advance(2);
        Choose(general, evesName);
        Choose(enemy, games.Names[1]);
        games.Until("Eve has received the plan", () => eve.Ask(HasRead, Plan));

        recruiter.Do(Block, games.Names[0]); // blocking affects private chats, not clan membership
        Choose(general, games.Names[2]);
        recruiter.Do(Wait, true); // the recruiter arrives after the battle has begun
        games.Change("UPDATE clan_war SET starts_at = CAST(strftime('%s', 'now') AS INTEGER) - 300");
        foreach (var game in games.All) game.Do(ReloadClan);
        Client[] fighters = [general, enemy, eve];
        games.Until("the battle has begun", () => fighters.All(static game => game.Ask(CountFighters) == 3));

        recruiter.Do(Wait, false);
        games.Until("the recruiter is told that the battle has already begun", () =>
            recruiter.Ask(HasRead, Missed));
        Assert.Equal([3, 3, 3], fighters.Select(static game => game.Ask(CountFighters)));

        eve.Do(LoseConnection); // only Eve's connection is lost
        eve.Do(MenuGames.ReturnToMenu);
        games.Until("Eve is in the menu", () => eve.Ask(IsInMenu));
        games.Until("Eve is told in the menu that the battle has already begun", () =>
        {
            Assert.True(eve.Ask(IsInMenu));
            return eve.Ask(HasRead, Missed);
        });
        Assert.Equal([3, 3, 0], fighters.Select(static game => game.Ask(CountFighters)));

        foreach (var game in fighters) game.Do(MenuGames.ReturnToMenu);
        games.Until("all players are back in the menu", games.AreAllInMenu);

        games.Change("DELETE FROM clan_war");
        Declare();
        enemy.Do(Disband);
        Client[] members = [general, recruiter, eve];
        games.Until("nobody expects a war any more, and everybody knows why", () =>
            games.All.All(static game => !game.Ask(IsWarScheduled))
                && members.All(static game => game.Ask(HasRead, NoWar)));

        general.Do(Exclude, games.Names[2]);
        games.Until("the recruiter has been excluded and notified", () =>
            recruiter.Ask(Members) == 0 && recruiter.Ask(IsExcluded));
        dan.Do(AskToJoin, "iron");
        games.Until("the general has received the request", () => general.Ask(CountRequests) == 1);
        general.Do(MakeLeader, evesName);
        games.Until("only Eve still has to answer", () => eve.Ask(CountRequests) == 1 && general.Ask(CountRequests) == 0);

        void Lead(Client leader, string name, string tag) => games.Until("the clan has been founded", () =>
        {
            if (leader.Ask(Members) == 0) leader.Do(FoundClan, (name, tag));
            games.Advance(0.5);
            return leader.Ask(Members) > 0;
        });

        bool HaveBothRead(string line) => general.Ask(HasRead, line) && recruiter.Ask(HasRead, line);

        void Declare()
        {
            general.Do(DeclareWar);
            games.Until("all know of the war", () =>
                new[] { general, enemy, recruiter, eve }.All(static game => game.Ask(IsWarScheduled)));
        }

        void Choose(Client commander, string nick)
        {
            commander.Do(AddToTeam, nick);
            games.Until("the player is in the team", () => commander.Ask(IsInTeam, nick));
        }
    }

    // ---- methods that run inside a player's game ----

    private static void FoundClan((string Name, string Tag) clan)
    {
        UserManager.Instance.SetStartBalance(2 * ClanManager.CoinCount, 0);
        ClanManager.CreateClan(clan.Name, clan.Tag, static _ => { });
    }

    private static int Members() => ClanManager.Users.Count;
    private static bool IsOfficer() => ClanManager.MyUser is { CanISeeNotification: true };
    private static void Invite(string nick) => ClanManager.SendClanInvitation(nick);
    private static void Promote(string nick) => ClanManager.SetRole(nick, ClanRoles.Recruiter);
    private static void MakeLeader(string nick) => ClanManager.SetRole(nick, ClanRoles.General);
    private static void AskToJoin(string clan) =>
        BackEndManager.Instance!.FindClan(clan, static clans => ClanManager.JoinToClan(clans[0], static _ => { }));
    private static void Block(string nick) => UserRelations.AddToBlacklist(nick);
    private static void Exclude(string nick) => ClanManager.SendExclusionFromClan(nick);
    private static bool IsExcluded() => NotificationController.Notes.Any(static note => note.MessageCode == NoteCodes.ClanExclusion);
    private static int CountRequests() => NotificationController.Notes.Count(IsRequest);
    private static bool IsRequest(NotificationMessage note) => note.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;

    private static string ClanMessages()
    {
        var letters = NotificationController.Notes.Where(static note => note.MessageCode == NoteCodes.ClanAnswer);
        return string.Join(", ", letters.Select(static letter => letter.Message));
    }

    private static void LoadInbox() => NotificationController.GetNotification();
    private static void Remember() => _rememberedMessages = [.. NotificationController.Notes];

    /// <summary>Answers the request in the state in which the officer saw it, even if it has changed since.</summary>
    private static void Answer((string From, bool IsWelcome) answer)
    {
        var question = _rememberedMessages.Concat(NotificationController.Notes).First(note => note.FromNick == answer.From);
        ClanManager.Answer(question, answer.IsWelcome, static _ => { });
    }

    private static bool HasRead(string line)
    {
        var lines = RequestController.NoticesOf(ActualChatPanel.Clan)
            .Concat(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle))
            .Concat(BrigadeBattlesController.Messages);
        return lines.Any(read => read.Content == line);
    }

    private static void DeclareWar() =>
        BackEndManager.Instance!.FindClanForWar("", static clans => BrigadeBattlesController.DeclareBattle(clans[0], static _ => { }));

    private static bool IsWarScheduled() => BrigadeBattlesController.ActualBrigadeWar is { SecondsLeft: > 0 };
    private static void AddToTeam(string nick) => BrigadeBattlesController.AddUserToBattle(nick);
    private static bool IsInTeam(string nick) => BrigadeBattlesController.WarPlayers.Contains(nick);
    private static void Say(string line) => BrigadeBattlesController.SendMessage(line);
    private static void Wait(bool isBusy) => TeamPlay.IsBrigadeWar = isBusy;
    private static void ReloadClan() => ClanManager.Setup();
    private static int CountFighters() =>
        GameManager.IsReady && GameManager.Instance!.IsGameStarted ? GameConfig.startingList!.All.Count() : 0;
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static void LoseConnection() => GameManager.Instance!.LeaveLostBattle();
    private static void Disband() => ClanManager.Dismiss();
}
