namespace Fenwaith.Game;

/// <summary>What a bot does about flags and bases, besides fighting.</summary>
public enum Errand
{
    None,

    /// <summary>Go for the enemies' flag or base, or escort the friend who carries the flag.</summary>
    Raid,

    /// <summary>Stay near its own flag or base.</summary>
    Guard,

    /// <summary>Win back its own flag, or stop an enemy who is taking the flag or base.</summary>
    Save,

    /// <summary>Wait where an enemy has to bring the flag that they have taken.</summary>
    Intercept,

    /// <summary>Bring home the flag that it carries.</summary>
    BringHome,
}
