namespace Fenwaith.Game;

/// <summary>A member of a clan, and what his rank lets him do. The server looks again.</summary>
/// <param name="UserFunction">One of <see cref="Fenwaith.Net.ClanRoles"/>.</param>
public sealed record ClanUser(string UserNick, int UserFunction)
{
    public bool IsGeneral => UserFunction == StaticIdentifiers.GeneralID;
    public bool CanISendClanInvitation => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.RecruiterID;

    /// <summary>Chooses the team of a war, and declares one.</summary>
    public bool CanIAddOrRemoveFromBattle => UserFunction is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID;
}
