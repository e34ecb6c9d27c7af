namespace Fenwaith.Server;

/// <summary>Tells players how their clan has done in its wars, and how it compares with other clans.</summary>
internal static class ClanRanking
{
    private const int MaxClansPerSide = 10;

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleRead(Endpoints.GetClanStatistic, static async (transaction, request) =>
            await Clan.FindById(transaction, request.Sender.ClanId) is { } clan ? FormatStatistics(clan) : "");
        endpoints.HandleRead(Endpoints.GetClanRanking, static async (transaction, request) =>
            await Clan.FindById(transaction, request.Sender.ClanId) is { } clan ? await FormatRanking(transaction, clan) : "");
    }

    private static string FormatStatistics(Clan clan) => string.Join(Separator.Field,
        clan.Wins, clan.Draws, clan.Forfeits, clan.Defeats, clan.Kills, clan.Damage, clan.Points);

    /// <summary>Returns the clan's rank by points, and the clans ranked just above and below it.</summary>
    private static async Task<string> FormatRanking(Transaction transaction, Clan ownClan)
    {
        const string aboveCondition = "points > @Points OR points = @Points AND id < @Id";
        const string belowCondition = "points < @Points OR points = @Points AND id > @Id";
        var rank = 1 + await transaction.QueryFirst<long>($"SELECT COUNT(*) FROM clan WHERE {aboveCondition}", ownClan);
        var clansAbove = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {aboveCondition} ORDER BY points, id DESC LIMIT {MaxClansPerSide}", ownClan);
        var clansBelow = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {belowCondition} ORDER BY points DESC, id LIMIT {MaxClansPerSide}", ownClan);
        var ownEntry = $"{rank}{Separator.Field}{ownClan.Points}{Separator.Record}";
        return string.Join(Separator.Ranking, ownEntry, FormatClans(clansAbove.Reverse()), FormatClans(clansBelow));

        static string FormatClans(IEnumerable<Clan> clans) =>
            Records.JoinRecords(clans.Select(static clan => string.Join(Separator.Field, clan.Tag, clan.Points, clan.Star ? "1" : "0")));
    }
}
