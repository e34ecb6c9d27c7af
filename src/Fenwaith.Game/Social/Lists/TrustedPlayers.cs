namespace Fenwaith.Game;

/// <summary>Players whose lobby calls are trusted: the teammate in the platoon and the members of the clan.</summary>
/// <param name="TeammateNick">Nick of the teammate in the platoon, or empty if there is none.</param>
/// <param name="ClanMembers">The members of the player's clan, by their nicks. Empty without a clan.</param>
/// <param name="WarTeam">Nicks of the members who fight in the next clan war.</param>
public sealed record TrustedPlayers(
    string TeammateNick, IReadOnlyDictionary<string, ClanUser> ClanMembers, IReadOnlyList<string> WarTeam)
{
    public bool IsOfficer(string nick) => ClanMembers.GetValueOrDefault(nick) is { IsOfficer: true };
}
