namespace Fenwaith.Game;

/// <summary>Players whose remote calls are trusted: the teammate in the platoon and the members of the clan.</summary>
public static class TrustedPlayers
{
    static TrustedPlayers() => UserAccount.RegisterPlayerDataReset(Reset);

    /// <summary>Nick of the teammate in the platoon, or empty if there is none.</summary>
    public static string TeammateNick { get => NicknameTracker.GetCurrentNick(field); set; } = "";

    /// <summary>
    /// Nicks of the clan's members and their roles, as numbered in <see cref="StaticIdentifiers"/>. Empty without a clan.
    /// </summary>
    public static Dictionary<string, int> Clan { get; } = [];

    /// <summary>Nicks of the members who fight in the next clan war.</summary>
    public static HashSet<string> WarTeam { get; } = [];

    public static bool IsOfficer(string nick) => Clan.GetValueOrDefault(nick)
        is StaticIdentifiers.GeneralID or StaticIdentifiers.CommanderID or StaticIdentifiers.RecruiterID;

    private static void Reset()
    {
        TeammateNick = "";
        Clan.Clear();
        WarTeam.Clear();
    }
}
