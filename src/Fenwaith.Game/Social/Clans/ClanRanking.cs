namespace Fenwaith.Game;

/// <summary>A clan in the part of the ranking around the player's clan.</summary>
/// <param name="IsBelow">Whether the clan is ranked below the player's clan.</param>
public sealed record RankedClan(string Tag, int Points, bool HasStar, bool IsBelow = false);

/// <summary>The rank and points of the player's clan, and the clans around it, from best to worst.</summary>
internal sealed record ClanRanking(int Rank, int Points, IReadOnlyList<RankedClan> ClansAbove, IReadOnlyList<RankedClan> ClansBelow)
{
    /// <returns>The ranking, or null if the server's reply is incomplete.</returns>
    public static ClanRanking? Read(string reply)
    {
        if (Records.Split(reply, Separator.Ranking) is not [var ownRecord, var clansAbove, var clansBelow]) return null;
        var fields = new FieldReader(Records.SplitRecords(ownRecord).FirstOrDefault());
        var (rank, points) = (fields.ReadInt(), fields.ReadInt());
        return fields.HasFailed ? null : new(rank, points, ReadClans(clansAbove, isBelow: false), ReadClans(clansBelow, isBelow: true));
    }

    private static List<RankedClan> ReadClans(string clanRecords, bool isBelow) => Records.Read(
        clanRecords, fields => new RankedClan(fields.ReadText(), fields.ReadInt(), fields.ReadText() == "1", isBelow));
}
