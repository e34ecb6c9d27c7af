using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Who receives a call: a player chosen by the caller, the player named in the first or second field of its text, or a whole group.
/// </summary>
public enum CallTarget { Chosen, First, Second, Mate, Clan, WarTeam, Officers, Everybody }

/// <summary>
/// Who may make a call. A signer has to be named in the first field of the text. The partner is the platoon mate; members and officers are
/// those of the player's own clan.
/// </summary>
public enum CallSender { Anybody, Signer, Partner, Member, Officer }

/// <summary>A short remote call between players in the menu. All of them are in <see cref="LobbyCalls"/>.</summary>
/// <param name="Separator">Separates the fields of the text.</param>
public sealed record LobbyCall(string Name, CallTarget Target, CallSender Sender, string Separator)
{
    /// <summary>Whether the call requires access to the chat, which banned players don't have.</summary>
    public bool RequiresChatAccess { get; init; }

    /// <summary>
    /// Whether the call carries a personal message or request. Such calls are ignored if the caller is blocked, while changes in the clan
    /// are accepted from any member.
    /// </summary>
    public bool IsPersonal { get; init; }

    /// <summary>
    /// Whether this caller may make the call. The caller's name comes from the room server, since the text could name anyone.
    /// </summary>
    public bool IsAllowed(string caller, string text) => Sender switch
    {
        CallSender.Signer => GetName(text, field: 0) == caller,
        CallSender.Partner => TrustedPlayers.Mate == caller,
        CallSender.Member => TrustedPlayers.Clan.ContainsKey(caller),
        CallSender.Officer => TrustedPlayers.IsOfficer(caller),
        _ => true,
    };

    /// <summary>Nicks of the players who should receive the call, whether they are online or not.</summary>
    internal IEnumerable<string> GetReceivers(string text, string chosen) => Target switch
    {
        CallTarget.First => [GetName(text, field: 0)],
        CallTarget.Second => [GetName(text, field: 1)],
        CallTarget.Mate => [TrustedPlayers.Mate],
        CallTarget.Clan => TrustedPlayers.Clan.Keys,
        CallTarget.WarTeam => TrustedPlayers.WarTeam,
        CallTarget.Officers => TrustedPlayers.Clan.Keys.Where(TrustedPlayers.IsOfficer),
        _ => [chosen],
    };

    private string GetName(string text, int field) => Records.Split(text, Separator).ElementAtOrDefault(field)?.Trim() ?? "";
}
