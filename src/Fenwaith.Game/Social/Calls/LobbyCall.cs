namespace Fenwaith.Game;

/// <summary>Who receives a lobby call: a chosen player, the one named in a field of its text, or a group of players.</summary>
public enum CallTarget { ChosenPlayer, FirstField, SecondField, Teammate, Clan, Officers, WarTeam, Everybody }

/// <summary>Who may send a lobby call: anybody, the player named in its first field, the teammate, or members of the same clan.</summary>
public enum CallSender { Anybody, FirstField, Teammate, ClanMember, ClanOfficer }

/// <summary>Whose calls are ignored: those of players blocked by the receiver, and those of players banned from the chats.</summary>
public enum ExcludedCaller { None, Blocked, Banned, BlockedOrBanned }

/// <summary>A type of remote call between players in the lobby room. All types are defined in <see cref="LobbyCalls"/>.</summary>
/// <param name="Separator">Text that separates the fields of the call.</param>
public sealed record LobbyCall(string Name, CallTarget Target, CallSender Sender, ExcludedCaller Excluded, string Separator)
{
    public bool RequiresChatAccess => Excluded is ExcludedCaller.Banned or ExcludedCaller.BlockedOrBanned;
    public bool IsIgnoredFromBlocked => Excluded is ExcludedCaller.Blocked or ExcludedCaller.BlockedOrBanned;

    /// <summary>Whether this caller may send the call. Their name comes from the room server, because the text could be forged.</summary>
    public bool IsAllowed(string caller, string text, TrustedPlayers trustedPlayers) => Sender switch
    {
        CallSender.FirstField => GetNameInField(text, fieldIndex: 0) == caller,
        CallSender.Teammate => trustedPlayers.TeammateNick == caller,
        CallSender.ClanMember => trustedPlayers.ClanMembers.ContainsKey(caller),
        CallSender.ClanOfficer => trustedPlayers.IsOfficer(caller),
        _ => true,
    };

    /// <summary>Returns the nicks of the players who should receive the call, whether or not they are online.</summary>
    internal IEnumerable<string> GetReceivers(string text, string chosenNick, TrustedPlayers trustedPlayers) => Target switch
    {
        CallTarget.FirstField => [GetNameInField(text, fieldIndex: 0)],
        CallTarget.SecondField => [GetNameInField(text, fieldIndex: 1)],
        CallTarget.Teammate => [trustedPlayers.TeammateNick],
        CallTarget.Clan => trustedPlayers.ClanMembers.Keys,
        CallTarget.Officers => trustedPlayers.ClanMembers.Keys.Where(trustedPlayers.IsOfficer),
        CallTarget.WarTeam => trustedPlayers.WarTeam,
        _ => [chosenNick],
    };

    private string GetNameInField(string text, int fieldIndex) =>
        Records.Split(text, Separator).ElementAtOrDefault(fieldIndex)?.Trim() ?? "";
}

/// <summary>Players whose lobby calls are trusted: the teammate in the platoon and the members of the clan.</summary>
/// <param name="TeammateNick">Nick of the teammate in the platoon, or empty if there is none.</param>
/// <param name="ClanMembers">The members of the player's clan, by their nicks. Empty without a clan.</param>
/// <param name="WarTeam">Nicks of the members who fight in the next clan war.</param>
public sealed record TrustedPlayers(
    string TeammateNick, IReadOnlyDictionary<string, ClanUser> ClanMembers, IReadOnlyList<string> WarTeam)
{
    public bool IsOfficer(string nick) => ClanMembers.GetValueOrDefault(nick) is { IsOfficer: true };
}
