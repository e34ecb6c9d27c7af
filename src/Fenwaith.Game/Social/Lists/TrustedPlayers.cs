namespace Fenwaith.Game;

/// <summary>Players whose remote calls are trusted: the teammate in the platoon and the members of the clan.</summary>
public sealed class TrustedPlayers
{
    /// <summary>Nick of the teammate in the platoon, or empty if there is none.</summary>
    public string TeammateNick { get => NicknameTracker.GetCurrentNick(field); set; } = "";

    /// <summary>The members of the player's clan, by their nicks. Empty without a clan.</summary>
    public IReadOnlyDictionary<string, ClanUser> Clan { get; private set; } = ImmutableDictionary<string, ClanUser>.Empty;

    /// <summary>Nicks of the members who fight in the next clan war.</summary>
    public HashSet<string> WarTeam { get; } = [];

    public void SetClan(IEnumerable<ClanUser> members)
    {
        var membersByNick = new Dictionary<string, ClanUser>();
        foreach (var member in members) membersByNick[member.UserNick] = member;
        Clan = membersByNick;
    }

    public bool IsOfficer(string nick) => Clan.GetValueOrDefault(nick) is { IsOfficer: true };

    public void Clear()
    {
        TeammateNick = "";
        SetClan([]);
        WarTeam.Clear();
    }
}
