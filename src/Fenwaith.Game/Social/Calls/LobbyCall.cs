using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Who receives a remote call: a player chosen by the caller, the player who is named in the first or second field of its text, or a group
/// of players.
/// </summary>
public enum CallTarget { ChosenPlayer, First, Second, Teammate, Clan, WarTeam, Officers, Everybody }

/// <summary>
/// Who may send a remote call. Signer is the player named in the first field of the call's text. Partner is the teammate in the platoon.
/// Member and Officer belong to the receiver's clan.
/// </summary>
public enum CallSender { Anybody, Signer, Partner, Member, Officer }

/// <summary>A type of remote call between players in the main menu. All types are defined in <see cref="LobbyCalls"/>.</summary>
/// <param name="Separator">Text that separates the fields of the call.</param>
public sealed record LobbyCall(string Name, CallTarget Target, CallSender Sender, string Separator)
{
    /// <summary>Whether the call requires access to the chat, which banned players don't have.</summary>
    public bool RequiresChatAccess { get; init; }

    /// <summary>
    /// Whether the call carries a personal message or request. Such calls are ignored if the caller is blocked. Changes in the clan, in
    /// contrast, are accepted from any member.
    /// </summary>
    public bool IsPersonal { get; init; }

    /// <summary>
    /// Whether this caller may send the call. The caller's name comes from the room server, because the text could contain any name.
    /// </summary>
    public bool IsAllowed(string caller, string text, TrustedPlayers trustedPlayers) => Sender switch
    {
        CallSender.Signer => GetNameInField(text, fieldIndex: 0) == caller,
        CallSender.Partner => trustedPlayers.TeammateNick == caller,
        CallSender.Member => trustedPlayers.Clan.ContainsKey(caller),
        CallSender.Officer => trustedPlayers.IsOfficer(caller),
        _ => true,
    };

    /// <summary>Returns the nicks of the players who should receive the call, whether or not they are online.</summary>
    internal IEnumerable<string> GetReceivers(string text, string chosenNick, TrustedPlayers trustedPlayers) => Target switch
    {
        CallTarget.First => [GetNameInField(text, fieldIndex: 0)],
        CallTarget.Second => [GetNameInField(text, fieldIndex: 1)],
        CallTarget.Teammate => [trustedPlayers.TeammateNick],
        CallTarget.Clan => trustedPlayers.Clan.Keys,
        CallTarget.WarTeam => trustedPlayers.WarTeam,
        CallTarget.Officers => trustedPlayers.Clan.Keys.Where(trustedPlayers.IsOfficer),
        _ => [chosenNick],
    };

    private string GetNameInField(string text, int fieldIndex) =>
        Records.Split(text, Separator).ElementAtOrDefault(fieldIndex)?.Trim() ?? "";
}
