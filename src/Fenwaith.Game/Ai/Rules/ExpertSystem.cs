namespace Fenwaith.Game;

/// <summary>The abilities of the bots, which depend on their league. <see cref="BotRules"/> has the table, and tests change it.</summary>
public static partial class ExpertSystem
{
    static ExpertSystem() => GameHost.GameStarting += static () => parameters = BotRules.CreateParameters();

    /// <summary>The abilities, indexed by <see cref="ParameterType"/>.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.CreateParameters();

    /// <summary>Returns an ability. On a bot host, the operator can reduce the accuracy of the bots in each league.</summary>
    public static float GetAbility(ParameterType type, BotLeague league)
    {
        var value = parameters[(int)type].LeagueValues[(int)league];
        var isAdjustable = type == ParameterType.ScatteringOfShotting && BotHostSettings.Current.IsActive;
        return isAdjustable ? value * BotHostSettings.Current.GetAccuracyPercent(league) / 100 : value;
    }
}

/// <summary>Skill levels of bots. The vehicles of the players in a battle determine the level of its bots.</summary>
public enum BotLeague { Novice, League1, League2, League3 }

/// <summary>Abilities of bots that depend on their league. <see cref="BotRules"/> explains the values.</summary>
public enum ParameterType
{
    Agresivity, ScatteringOfShotting, SecondsToReact, SecondsToPause, SecondsToHalt,
    DegreesInSight, RocketChance, ShieldChance, CoverChance, SecondsToRaid, AverageKills, HandicapPerKill,
}

public sealed record BotParameter(ParameterType Type, params float[] LeagueValues);
