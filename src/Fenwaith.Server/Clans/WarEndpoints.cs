namespace Fenwaith.Server;

/// <summary>Handles the game's requests about clan wars: declaring them, joining them and reporting their results.</summary>
internal static class WarEndpoints
{
    private const int MaxPreviousWars = 5;

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        // The game shows the time that remains until a war.
        endpoints.Handle(Endpoints.GetServerTime, static _ => Task.FromResult<EndpointReply>(Timestamps.Format(Timestamps.Now)));
        endpoints.Handle(Endpoints.GetClanWar, request => endpoints.Database.Write(transaction => ListWars(transaction, request)));
        endpoints.HandleLockedWrite(Endpoints.AddClanWar, DeclareWar);
        endpoints.HandleWrite(Endpoints.EnterWar, EnterWar);
        endpoints.HandleLockedWrite(Endpoints.UploadClanWarResult, ReportResult);
    }

    /// <summary>
    /// Lists the clan's next war and the previous ones, and finishes those that are over. Only players in the team get
    /// the name of the war's room, because nobody else should join it. Others get another unique text.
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
        var startTime = await WarDeclarations.TryDeclare(transaction, sender, enemyClanId, request["era"]);
        return startTime == null ? Replies.ClanNotReady : Replies.WarDate + Timestamps.Format(startTime.Value);
    }

    private static async Task<EndpointReply> EnterWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        var war = await Wars.FindByRoom(transaction, request["roomName"]);
        if (war == null || !war.IsJoinableAt(Timestamps.Now)) return Replies.No;
        if (!await Rosters.IsInTeam(transaction, sender)) return Replies.No;
        return await Wars.TryEnter(transaction, war) ? Replies.Ok : Replies.No;
    }

    private static async Task<EndpointReply> ReportResult(Transaction transaction, Account sender, EndpointRequest request)
    {
        var result = request["result"];
        if (!WarStates.IsResult(result) || await Wars.FindByRoom(transaction, request["room"]) is not { } war) return "";
        await WarReports.Accept(transaction, war, sender, result, request.GetInteger("kill"), request.GetInteger("damage"));
        return "";
    }
}
