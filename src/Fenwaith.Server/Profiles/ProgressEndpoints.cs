using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores players' balances and records in their profiles after battles and purchases. The reasons for a change are
/// only written to the event log, because the game sends the new balance separately.
/// </summary>
internal static class ProgressEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.SaveToProfile(Endpoints.SaveCoins, ("coins", Keys.Coins));
        endpoints.SaveToProfile(Endpoints.SaveGold, ("gold", Keys.Gold));
        endpoints.SaveToProfile(Endpoints.SaveBalances, ("coin", Keys.Coins), ("gold", Keys.Gold));
        endpoints.SaveToProfile(Endpoints.SavePremiumBattles, ("battles", Keys.PremiumBattles));
        endpoints.LogRequests(Endpoints.ReportPrice, Endpoints.ReportSpending, Endpoints.ReportIncome);
        endpoints.LogRequests(Endpoints.ReportWatchedAd, Endpoints.ReportShopping);
        endpoints.HandleProfileChange(Endpoints.SaveVehicleRecord, SaveVehicleRecord);
        endpoints.Handle(Endpoints.GetRank, async request =>
        {
            await endpoints.Write(request, SaveRankPoints);
            return await endpoints.Database.Read(transaction => GetRank(transaction, request));
        });
        endpoints.Handle(Endpoints.UploadGameResults, async request =>
        {
            await endpoints.Database.Write(transaction => EventLog.AddEvent(transaction, request));
            return request.Sender.Banned ? Replies.Cheater : "";
        });
    }

    private static Task<EndpointReply> SaveRankPoints(Transaction transaction, Account sender, EndpointRequest request) =>
        ProfileChanges.Apply(transaction, sender, request, static (profile, request) =>
            profile.SetFields(request, ("vask", Keys.RankPoints)));

    /// <summary>Returns the sender's rank among all players, where 1 is the best. Players with equal points share a rank.</summary>
    private static async Task<EndpointReply> GetRank(Transaction transaction, EndpointRequest request)
    {
        // Count all better players with the database's index, then subtract the sender. A query that excludes the
        // sender right away would have to read all of their profiles.
        var betterPlayerCount = await transaction.QueryFirst<int>("""
            SELECT COUNT(*) - (SELECT COUNT(*) FROM profile WHERE rank_points > @points AND account_id = @Id)
            FROM profile WHERE rank_points > @points
            """, new { points = request.GetInteger("vask"), request.Sender.Id });
        return (betterPlayerCount + 1).ToString(CultureInfo.InvariantCulture);
    }

    private static void SaveVehicleRecord(Profile profile, EndpointRequest request)
    {
        // Experience never decreases, so a request with a lower value arrived late or comes from an outdated device.
        if (request.GetInteger("xp") < profile.GetInteger(Keys.XP)) return;
        profile.SetFields(request,
            ("coin", Keys.Coins), ("xp", Keys.XP), ("vasks", Keys.RankPoints),
            ("ts", VehicleKeys.GetBattlesKey(request.GetInteger("tid"))));
    }
}
