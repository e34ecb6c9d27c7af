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

/// <summary>A member of a clan, with the permissions of their rank. The server also checks these permissions.</summary>
/// <param name="UserFunction">The member's rank, one of <see cref="Fenwaith.Net.ClanRoles"/>.</param>
public sealed record ClanUser(string UserNick, int UserFunction)
{
    public bool IsGeneral => UserFunction == StaticIdentifiers.GeneralID;
    public bool IsOfficer => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID or StaticIdentifiers.RecruiterID;
    public bool CanISendClanInvitation => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.RecruiterID;

    /// <summary>Whether the member receives requests to join the clan, and is notified when players join or leave.</summary>
    public bool CanISeeNotification => CanISendClanInvitation;
    public bool CanISendExclusionFromClan => IsGeneral;
    public bool CanISetCommander => IsGeneral;
    public bool CanISetRecruit => IsGeneral;
    public bool CanISetSoldier => IsGeneral;
    public bool CanIRequestClanInvitation => IsOfficer;

    /// <summary>Whether the member can declare wars and choose the players for them.</summary>
    public bool CanIAddOrRemoveFromBattle => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID;
}
