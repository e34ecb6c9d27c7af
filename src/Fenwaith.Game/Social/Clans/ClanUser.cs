namespace Fenwaith.Game;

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
