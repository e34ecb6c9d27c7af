namespace Fenwaith.Game;

/// <summary>A member of a clan, and what his rank lets him do. The server looks again.</summary>
/// <param name="UserFunction">One of <see cref="Fenwaith.Net.ClanRoles"/>.</param>
public sealed record ClanUser(string UserNick, int UserFunction)
{
    public bool IsGeneral => UserFunction == StaticIdentifiers.GeneralID;
    public bool CanISendClanInvitation => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.RecruiterID;

    /// <summary>Gets the requests of those who want to join, and reads who comes and goes.</summary>
    public bool CanISeeNotification => CanISendClanInvitation;
    public bool CanISendExclusionFromClan => IsGeneral;
    public bool CanISetCommander => IsGeneral;
    public bool CanISetRecruit => IsGeneral;
    public bool CanISetSoldier => IsGeneral;
    public bool CanIRequestClanInvitation =>
        UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID or StaticIdentifiers.RecruiterID;

    /// <summary>Chooses the team of a war, and declares one.</summary>
    public bool CanIAddOrRemoveFromBattle => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID;
}
