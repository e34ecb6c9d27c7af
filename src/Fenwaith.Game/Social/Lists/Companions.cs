namespace Fenwaith.Game;

/// <summary>
/// Those who may ask more of the player than others: his mate in a platoon, and his clan. Both are told here when they change.
/// </summary>
public static class Companions
{
    static Companions() => UserAccount.WhenPlayerLeaves(Reset);

    /// <summary>Empty without a platoon.</summary>
    public static string Mate { get => Nicks.Now(field); set; } = "";

    /// <summary>The members' nicks and roles, the latter as <see cref="StaticIdentifiers"/> counts them; empty without a clan.</summary>
    public static Dictionary<string, int> Clan { get; } = [];

    /// <summary>Those of them who fight in the clan's next war.</summary>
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
