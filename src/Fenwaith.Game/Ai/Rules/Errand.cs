namespace Fenwaith.Game;

/// <summary>What a bot does for the aim of the map, besides fighting.</summary>
public enum Errand
{
    None,

    /// <summary>It goes for the enemies' flag or base, and stays with the friend who brings the flag home.</summary>
    Raid,

    /// <summary>It stays near the own one.</summary>
    Guard,

    /// <summary>Somebody is taking the own one, or has taken it.</summary>
    Save,

    /// <summary>An enemy has the own flag. It waits where he must bring it.</summary>
    Intercept,

    /// <summary>It has a flag.</summary>
    BringHome,
}
