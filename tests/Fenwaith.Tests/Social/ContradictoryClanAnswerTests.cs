using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Tests clans whose officers answer a request differently, whose teams arrive late, or which are disbanded before a war.
/// </summary>
[Trait("Category", "Slow")]
public sealed class ContradictoryClanAnswerTests
{
    private const string PlanMessage = "Left side first, then the Outpost";
    private const string DisbandedMessage = "There will be no war: the clan [RF] was disbanded.";
    private const string MissedWarMessage = "The clan war has started without you.";

    private static NotificationMessage[] _rememberedMessages = [];

    static ContradictoryClanAnswerTests() => GameHost.GameStarting += static () => _rememberedMessages = [];

    [Fact]
    public void Clan_members_see_the_same_state_after_contradictory_answers()
    {
        using var games = new MenuGames(5);
        var (general, enemy, recruiter, eve, dan) = (games[0], games[1], games[2], games[3], games[4]);
        var (eveName, danName) = (games.Names[3], games.Names[4]);
        EnsureClanFounded(general, "Iron Wolves", "IW");
        EnsureClanFounded(enemy, "Red Foxes", "RF");
        general.Invoke(InviteToClan, games.Names[2]);
        games.AdvanceUntil("the recruiter has received the invitation", () => recruiter.Evaluate(CountRequests) == 1);
        recruiter.Invoke(AnswerRequest, (games.Names[0], true));
        games.AdvanceUntil("the recruiter has joined the clan", () =>
            recruiter.Evaluate(CountMembers) == 2 && general.Evaluate(CountMembers) == 2);
        general.Invoke(PromoteToRecruiter, games.Names[2]);
        games.AdvanceUntil("the recruiter has been promoted", () => recruiter.Evaluate(IsOfficer));

        foreach (var applicant in (Client[])[eve, dan, dan]) applicant.Invoke(RequestToJoin, "iron");
        games.AdvanceUntil("the officers have both requests", () =>
            general.Evaluate(CountRequests) == 2 && recruiter.Evaluate(CountRequests) == 2);

        // Eve is accepted by one officer, and then refused by another whose list is out of date. Dan is refused first and then accepted.
        foreach (var officer in (Client[])[general, recruiter]) officer.Invoke(RememberMessages);
        general.Invoke(AnswerRequest, (eveName, true));
        recruiter.Invoke(AnswerRequest, (danName, false));
        games.AdvanceUntil("Eve and Dan have received their answers", () =>
            eve.Evaluate(CountMembers) == 3 && dan.Evaluate(GetClanAnswers) != "");
        recruiter.Invoke(AnswerRequest, (eveName, false));
        general.Invoke(AnswerRequest, (danName, true));
        games.AdvanceUntil("no request is left", () => general.Evaluate(CountRequests) + recruiter.Evaluate(CountRequests) == 0);
        string[] expectedMessages = [$"{eveName} has joined the clan", $"{danName} was not accepted into the clan"];
        games.AdvanceUntil("both officers see the same messages", () =>
            expectedMessages.All(HaveBothReceived) && recruiter.Evaluate(CountMembers) == 3);

        games.AdvanceUntil("Eve and Dan have received the clan's messages", () =>
        {
            foreach (var applicant in (Client[])[eve, dan]) applicant.Invoke(LoadInbox);
            games.Advance(3);
            return eve.Evaluate(GetClanAnswers) != "" && dan.Evaluate(GetClanAnswers) != "";
        });
        Assert.Equal("Clan Iron Wolves accepted your request to join", eve.Evaluate(GetClanAnswers));
        Assert.Equal("Clan Iron Wolves did not accept your request to join", dan.Evaluate(GetClanAnswers));
        Assert.Equal((3, 3, 0), (general.Evaluate(CountMembers), eve.Evaluate(CountMembers), dan.Evaluate(CountMembers)));
        Assert.False(eve.Evaluate(HasReceived, expectedMessages[1]));
        Assert.True(general.Evaluate(HasReceived, "Congratulations! Your Clan has been established"));

        // A player who joins the team later can read earlier messages.
        StartWar();
        ChooseFighter(general, games.Names[0]);
        general.Invoke(SendTeamMessage, PlanMessage);
        games.Advance(2);
        ChooseFighter(general, eveName);
        ChooseFighter(enemy, games.Names[1]);
        games.AdvanceUntil("Eve has received the plan", () => eve.Evaluate(HasReceived, PlanMessage));

        recruiter.Invoke(BlockPlayer, games.Names[0]); // blocking affects private chats, not clan membership
        ChooseFighter(general, games.Names[2]);
        recruiter.Invoke(SetBusy, true); // the recruiter arrives after the battle has begun
        games.ChangeDatabase("UPDATE clan_war SET starts_at = CAST(strftime('%s', 'now') AS INTEGER) - 300");
        foreach (var game in games.AllGames) game.Invoke(ReloadClan);
        Client[] fighters = [general, enemy, eve];
        games.AdvanceUntil("the battle has begun", () => fighters.All(static game => game.Evaluate(CountFighters) == 3));

        recruiter.Invoke(SetBusy, false);
        games.AdvanceUntil("the recruiter is told that the battle has already begun", () =>
            recruiter.Evaluate(HasReceived, MissedWarMessage));
        Assert.Equal([3, 3, 3], fighters.Select(static game => game.Evaluate(CountFighters)));

        eve.Invoke(LoseConnection); // only Eve's connection is lost
        eve.Invoke(MenuGames.ReturnToMenu);
        games.AdvanceUntil("Eve is in the menu", () => eve.Evaluate(IsInMenu));
        games.AdvanceUntil("Eve is told in the menu that the battle has already begun", () =>
        {
            Assert.True(eve.Evaluate(IsInMenu));
            return eve.Evaluate(HasReceived, MissedWarMessage);
        });
        Assert.Equal([3, 3, 0], fighters.Select(static game => game.Evaluate(CountFighters)));

        foreach (var game in fighters) game.Invoke(MenuGames.ReturnToMenu);
        games.AdvanceUntil("all players are back in the menu", games.AreAllInMenu);

        games.ChangeDatabase("DELETE FROM clan_war");
        StartWar();
        enemy.Invoke(DisbandClan);
        Client[] members = [general, recruiter, eve];
        games.AdvanceUntil("nobody expects a war any more, and everybody knows why", () =>
            games.AllGames.All(static game => !game.Evaluate(IsWarScheduled))
                && members.All(static game => game.Evaluate(HasReceived, DisbandedMessage)));

        general.Invoke(ExcludeFromClan, games.Names[2]);
        games.AdvanceUntil("the recruiter has been excluded and notified", () =>
            recruiter.Evaluate(CountMembers) == 0 && recruiter.Evaluate(IsExcluded));
        dan.Invoke(RequestToJoin, "iron");
        games.AdvanceUntil("the general has received the request", () => general.Evaluate(CountRequests) == 1);
        general.Invoke(PromoteToGeneral, eveName);
        games.AdvanceUntil("only Eve still has to answer", () => eve.Evaluate(CountRequests) == 1 && general.Evaluate(CountRequests) == 0);

        void EnsureClanFounded(Client leader, string name, string tag) => games.AdvanceUntil("the clan has been founded", () =>
        {
            if (leader.Evaluate(CountMembers) == 0) leader.Invoke(FoundClan, (name, tag));
            games.Advance(0.5);
            return leader.Evaluate(CountMembers) > 0;
        });

        bool HaveBothReceived(string message) => general.Evaluate(HasReceived, message) && recruiter.Evaluate(HasReceived, message);

        void StartWar()
        {
            general.Invoke(DeclareWar);
            games.AdvanceUntil("all know of the war", () =>
                new[] { general, enemy, recruiter, eve }.All(static game => game.Evaluate(IsWarScheduled)));
        }

        void ChooseFighter(Client commander, string nick)
        {
            commander.Invoke(AddToTeam, nick);
            games.AdvanceUntil("the player is in the team", () => commander.Evaluate(IsInTeam, nick));
        }
    }

    // ---- methods that run inside a player's game ----

    private static void FoundClan((string Name, string Tag) clan)
    {
        UserManager.Instance.Wallet.SetStartBalance(2 * ClanFounding.Price, 0);
        Social.Instance.ClanActions.Founding.Found(clan.Name, clan.Tag, static _ => { });
    }

    private static int CountMembers() => Social.Instance.Clan.Members.Count;
    private static bool IsOfficer() => Social.Instance.Clan.OwnMember is { CanRecruit: true };
    private static void InviteToClan(string nick) => Social.Instance.ClanActions.Recruiting.Invite(nick);
    private static void PromoteToRecruiter(string nick) => Social.Instance.ClanActions.Membership.SetRole(nick, ClanRoles.Recruiter);
    private static void PromoteToGeneral(string nick) => Social.Instance.ClanActions.Membership.SetRole(nick, ClanRoles.General);
    private static void RequestToJoin(string clanName) =>
        BackEndManager.Instance!.Clans.Find(clanName, static clans => Social.Instance.ClanActions.Recruiting.AskToJoin(clans[0], static _ => { }));
    private static void BlockPlayer(string nick) => Social.Instance.Contacts.Block(nick);
    private static void ExcludeFromClan(string nick) => Social.Instance.ClanActions.Membership.Exclude(nick);
    private static bool IsExcluded() => Social.Instance.Inbox.Notes.Any(static message => message.MessageCode == NoteCodes.ClanExclusion);
    private static int CountRequests() => Social.Instance.Inbox.Notes.Count(IsRequest);
    private static bool IsRequest(NotificationMessage message) => message.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;

    private static string GetClanAnswers()
    {
        var answers = Social.Instance.Inbox.Notes.Where(static message => message.MessageCode == NoteCodes.ClanReply);
        return string.Join(", ", answers.Select(static message => message.Message));
    }

    private static void LoadInbox() => Social.Instance.Inbox.Load();
    private static void RememberMessages() => _rememberedMessages = [.. Social.Instance.Inbox.Notes];

    /// <summary>Answers the request in the state in which the officer saw it, even if it has changed since.</summary>
    private static void AnswerRequest((string From, bool IsWelcome) answer)
    {
        var request = _rememberedMessages.Concat(Social.Instance.Inbox.Notes).First(message => message.FromNick == answer.From);
        Social.Instance.ClanActions.Answers.Answer(request, answer.IsWelcome, static _ => { });
    }

    private static bool HasReceived(string text)
    {
        var messages = Social.Instance.Notices.In(ActualChatPanel.Clan).Messages
            .Concat(Social.Instance.Notices.In(ActualChatPanel.BrigadeBattle).Messages)
            .Concat(Social.Instance.Wars.Team.Messages);
        return messages.Any(message => message.Content == text);
    }

    private static void DeclareWar() =>
        BackEndManager.Instance!.Clans.FindOpponents("", static clans => Social.Instance.Wars.Declaration.Declare(clans[0], static _ => { }));

    private static bool IsWarScheduled() => Social.Instance.Wars.Schedule.CurrentWar is { SecondsLeft: > 0 };
    private static void AddToTeam(string nick) => Social.Instance.Wars.TeamSelection.Add(nick);
    private static bool IsInTeam(string nick) => Social.Instance.Wars.Team.Players.Contains(nick);
    private static void SendTeamMessage(string text) => Social.Instance.Wars.Team.SendMessage(text);
    private static void SetBusy(bool isBusy) =>
        TeamPlay.War = isBusy ? new() { ClanTag = "", RoomName = "", Team = 1 } : null;
    private static void ReloadClan() => Social.Instance.Clan.Load();
    private static int CountFighters() =>
        GameManager.IsReady && GameManager.Instance!.IsGameStarted ? GameConfig.startingList!.All.Count() : 0;
    private static bool IsInMenu() => Scenes.Name == AppConstant.SceneMainMenu;
    private static void LoseConnection() => GameManager.Instance!.End.OnReconnectCancelled();
    private static void DisbandClan() => Social.Instance.ClanActions.Membership.Disband();
}
