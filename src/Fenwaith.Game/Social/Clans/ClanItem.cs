using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A clan and its members, as received from the server.</summary>
public sealed record ClanItem(string Name, string Tag, bool HasStar, IReadOnlyList<ClanUser> Users)
{
    /// <returns>The clan, or null if it doesn't exist.</returns>
    internal static ClanItem? Read(string reply)
    {
        var records = Records.SplitRecords(reply);
        if (records.Length == 0 || reply == Replies.NoClan || reply.StartsWith(Replies.NoSuchClan, StringComparison.Ordinal)) return null;
        var header = new FieldReader(records[0]);
        var (name, tag, starField) = (header.ReadText(), header.ReadText(), header.ReadText());
        if (header.HasFailed) return null;
        var users = Records.Read(Records.JoinRecords(records.Skip(1)), static fields => new ClanUser(fields.ReadText(), fields.ReadInt()));
        return new(name, tag, starField == "1", users);
    }
}
