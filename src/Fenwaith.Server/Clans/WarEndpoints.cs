using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Handles the game's requests about clan wars: declaring them, joining them and reporting their results.</summary>
internal static class WarEndpoints
{
    private const int MaxPreviousWars = 5;

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetServerTime, static _ => Task.FromResult<EndpointReply>(Timestamps.Format(Timestamps.Now)));
        endpoints.Handle(Endpoints.GetClanWar, request => database.Write(transaction => ListWars(transaction, request)));
        endpoints.Handle(
            Endpoints.AddClanWar, request =>
                request.WriteLocked(database, (transaction, sender) => DeclareWar(transaction, sender, request)));
        endpoints.Handle(Endpoints.ControlClanBattleWar, request =>
            request.Write(database, (transaction, sender) => EnterWar(transaction, sender, request)));
        endpoints.Handle(Endpoints.UploadClanWarResult, request =>
            request.WriteLocked(database, (transaction, sender) => ReportResult(transaction, sender, request)));
    }

    /// <summary>
    /// Lists the clan's next war and the previous ones. Only players in the team get the name of the war's room, because nobody else should
    /// join it.
    /// </summary>
    private static async Task<EndpointReply> ListWars(Transaction transaction, EndpointRequest request)
    {
        var ownClanId = request.Sender.ClanId;
        if (ownClanId == 0) return "";
        var wars = await Wars.FindLatest(transaction, ownClanId, maxWars: MaxPreviousWars + 1);
        var isFighter = await Rosters.IsInTeam(transaction, request.Sender);
        List<string> entries = [];
        foreach (var war in wars)
        {
            var status = await Wars.FinishIfOver(transaction, war);
            var room = isFighter ? war.Room : $"{war.Id}";
            entries.Add(string.Join(Separator.Field,
                war.Challenger, war.Invited, Timestamps.Format(war.StartsAt), room, war.Era, war.Map, status));
        }
        return Records.JoinRecords(entries);
    }

    private static async Task<EndpointReply> DeclareWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!sender.IsCommander) return request.Refusal;
        if (await Clan.FindIdByTag(transaction, request["invitedClanTag"]) is not { } enemyClanId) return Replies.ClanNotReady;
        if (enemyClanId == sender.ClanId) return Replies.SameClans;
        return await WarDeclarations.TryDeclare(transaction, sender, enemyClanId, request["era"]) is { } startTime
            ? Replies.WarDate + Timestamps.Format(startTime) : Replies.ClanNotReady;
    }

    /// <summary>Lets a player of the team join the war.</summary>
    private static async Task<EndpointReply> EnterWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await Wars.FindByRoom(transaction, request["roomName"]) is not { } war || !war.IsJoinableAt(Timestamps.Now)) return Replies.No;
        return await Rosters.IsInTeam(transaction, sender) && await Wars.TryEnter(transaction, war) ? Replies.Ok : Replies.No;
    }

    /// <summary>Returns a player's team and the seconds until the war starts, for the room server that lets the player in.</summary>
    public static async Task<WarAssignment> GetWarAssignment(Transaction transaction, string nick, string room)
    {
        if (await Wars.FindByRoom(transaction, room) is not { } war
            || await AccountTable.FindByNick(transaction, nick) is not { } player) return default;
        var team = player.ClanId == war.ChallengerId ? 1 : player.ClanId == war.InvitedId ? 2 : 0;
        return new(await Rosters.IsInTeam(transaction, player) ? team : 0, war.StartsAt - Timestamps.Now);
    }

    private static async Task<EndpointReply> ReportResult(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (WarStates.IsResult(request["result"]) && await Wars.FindByRoom(transaction, request["room"]) is { } war)
        {
            await WarReports.Accept(
                transaction, war, sender, request["result"], request.GetInteger("kill"), request.GetInteger("damage"));
        }
        return "";
    }
}
