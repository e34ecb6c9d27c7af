using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Who receives a call: a player chosen by the caller, the player named in the first or second field of its text, or a whole group.
/// </summary>
public enum CallTo { Chosen, First, Second, Mate, Clan, WarTeam, Officers, Everybody }

/// <summary>
/// Who may make a call. A signer has to be named in the first field of the text. The partner is the platoon mate; members and officers are
/// those of the player's own clan.
/// </summary>
public enum CallBy { Anybody, Signer, Partner, Member, Officer }

/// <summary>A short remote call between players in the menu. All of them are in <see cref="LobbyCalls"/>.</summary>
/// <param name="Separator">Separates the fields of the text.</param>
public sealed record LobbyCall(string Name, CallTo To, CallBy By, string Separator)
{
    /// <summary>Whether players who are banned from the chat can't make this call.</summary>
    public bool IsTalk { get; init; }

    /// <summary>
    /// Whether the caller says or wants something. Such calls are ignored if the caller is blocked, while changes in the clan are accepted
    /// from any member.
    /// </summary>
    public bool IsPersonal { get; init; }

    /// <summary>
    /// Whether this caller may make the call. The caller's name comes from the room server, since the text could name anyone.
    /// </summary>
    public bool IsBelieved(string caller, string text) => By switch
    {
        CallBy.Signer => Named(text, field: 0) == caller,
        CallBy.Partner => Companions.Mate == caller,
        CallBy.Member => Companions.Clan.ContainsKey(caller),
        CallBy.Officer => Companions.IsOfficer(caller),
        _ => true,
    };

    /// <summary>Nicks of the players who should receive the call, whether they are online or not.</summary>
    internal IEnumerable<string> Receivers(string text, string chosen) => To switch
    {
        CallTo.First => [Named(text, field: 0)],
        CallTo.Second => [Named(text, field: 1)],
        CallTo.Mate => [Companions.Mate],
        CallTo.Clan => Companions.Clan.Keys,
        CallTo.WarTeam => Companions.WarTeam,
        CallTo.Officers => Companions.Clan.Keys.Where(Companions.IsOfficer),
        _ => [chosen],
    };

    private string Named(string text, int field) => Records.Split(text, Separator).ElementAtOrDefault(field)?.Trim() ?? "";
}
