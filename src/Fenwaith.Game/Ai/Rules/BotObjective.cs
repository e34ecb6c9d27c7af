namespace Fenwaith.Game;

/// <summary>What a bot does about flags and bases, besides fighting.</summary>
public enum BotObjective
{
    None,

    /// <summary>Go for the enemy flag or base, or escort the teammate who carries the flag.</summary>
    Raid,

    /// <summary>Stay near the bot's own flag or base.</summary>
    Guard,

    /// <summary>Recover the bot's own flag, or stop an enemy who is capturing its flag or base.</summary>
    Save,

    /// <summary>Wait at the enemy flag for the enemy who has stolen the bot's own flag, and has to bring it there.</summary>
    Intercept,

    /// <summary>Bring home the flag that the bot carries.</summary>
    DeliverFlag,
}
