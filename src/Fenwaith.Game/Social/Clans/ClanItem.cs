using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A clan and its members, as received from the server.</summary>
public sealed record ClanItem(string Name, string Tag, bool HasStar, IReadOnlyList<ClanUser> Users)
{
    /// <returns>The clan, or null if it doesn't exist.</returns>
    internal static ClanItem? Read(string reply)
    {
        var records = Records.SplitRecords(reply);
        if (records.Length == 0 || reply == Answers.NoClan || reply.StartsWith(Answers.NoSuchClan, StringComparison.Ordinal)) return null;
        var head = new FieldReader(records[0]);
        var (name, tag, star) = (head.Text(), head.Text(), head.Text());
        if (head.HasFailed) return null;
        var users = Records.Read(Records.JoinRecords(records.Skip(1)), static fields => new ClanUser(fields.Text(), fields.Int()));
        return new(name, tag, star == "1", users);
    }
}
