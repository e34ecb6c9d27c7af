namespace Fenwaith.Game;

/// <summary>
/// Players whose remote calls are trusted: the platoon mate and the clan's members. The platoon and the clan keep these lists up to date.
/// </summary>
public static class TrustedPlayers
{
    static TrustedPlayers() => UserAccount.RegisterReset(Reset);

    /// <summary>The platoon mate's nick; empty without a platoon.</summary>
    public static string Mate { get => Nicks.GetCurrent(field); set; } = "";

    /// <summary>Members' nicks and their roles, numbered as in <see cref="StaticIdentifiers"/>; empty without a clan.</summary>
    public static Dictionary<string, int> Clan { get; } = [];

    /// <summary>The members who fight in the clan's next war.</summary>
    public static HashSet<string> WarTeam { get; } = [];

    public static bool IsOfficer(string nick) => Clan.GetValueOrDefault(nick)
        is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID or StaticIdentifiers.RecruiterID;

    private static void Reset()
    {
        Mate = "";
        Clan.Clear();
        WarTeam.Clear();
    }
}
