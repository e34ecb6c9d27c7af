using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Who hears a call: one whom its caller chooses, one whom a field of its text names, or all of a kind.</summary>
public enum CallTo { Chosen, First, Second, Mate, Clan, WarTeam, Officers, Everybody }

/// <summary>
/// From whom a call is believed. A signer's name is the first field of the text; a partner is the mate in the platoon, members and officers
/// are those of the player's own clan.
/// </summary>
public enum CallBy { Anybody, Signer, Partner, Member, Officer }

/// <summary>A short call between players in the menu. All of them are in <see cref="LobbyCalls"/>.</summary>
/// <param name="Separator">Between the fields of the text.</param>
public sealed record LobbyCall(string Name, CallTo To, CallBy By, string Separator)
{
    /// <summary>Nobody makes it who is banned from the chat.</summary>
    public bool IsTalk { get; init; }

    /// <summary>
    /// Its caller himself speaks or wants something. Nobody hears that from whom he has blocked;
    /// what has changed in his clan he hears from everybody.
    /// </summary>
    public bool IsPersonal { get; init; }

    /// <summary>Whether it is true. Only the room server knows who has called; the text could name anybody.</summary>
    public bool IsBelieved(string caller, string text) => By switch
    {
        CallBy.Signer => Named(text, field: 0) == caller,
        CallBy.Partner => Companions.Mate == caller,
        CallBy.Member => Companions.Clan.ContainsKey(caller),
        CallBy.Officer => Companions.IsOfficer(caller),
        _ => true,
    };

    /// <summary>The nicks of those who shall hear it, whether they are there or not.</summary>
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
