namespace Fenwaith.Game;

public sealed record ClanItem(string Name, string Tag, bool HasStar, IReadOnlyList<ClanUser> Users)
{
    /// <returns>The clan, or null if it doesn't exist.</returns>
    internal static ClanItem? Read(string reply)
    {
        var records = Records.SplitRecords(reply);
        if (records.Length == 0 || reply == Replies.NoClan || reply.StartsWith(Replies.NoSuchClan, StringComparison.Ordinal))
            return null;
        var header = new FieldReader(records[0]);
        var (name, tag, starField) = (header.ReadText(), header.ReadText(), header.ReadText());
        if (header.HasFailed) return null;
        var users = Records.Read(Records.JoinRecords(records.Skip(1)), static fields => new ClanUser(fields.ReadText(), fields.ReadInt()));
        return new(name, tag, starField == "1", users);
    }
}

/// <summary>A member of a clan, with the permissions of their rank. The server also checks these permissions.</summary>
/// <param name="UserFunction">The member's rank, one of <see cref="ClanRoles"/>.</param>
public sealed partial record ClanUser(string UserNick, int UserFunction)
{
    public bool IsGeneral => UserFunction == ClanRoles.General;
    public bool IsOfficer => IsGeneral || UserFunction is ClanRoles.Commander or ClanRoles.Recruiter;

    /// <summary>Whether the member can invite players and answer requests to join. They are notified when players join or leave.</summary>
    public bool CanRecruit => IsGeneral || UserFunction == ClanRoles.Recruiter;

    /// <summary>Whether the member can declare wars and choose the players for them.</summary>
    public bool CanManageWars => IsGeneral || UserFunction == ClanRoles.Commander;
}
