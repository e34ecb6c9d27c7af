namespace Fenwaith.Game;

/// <summary>Chooses the rule that a bot follows, and provides the abilities of the bots in each league.</summary>
public static class ExpertSystem
{
    private static readonly List<BotRule> _bestRules = [];

    static ExpertSystem() => GameHost.GameStarting += static () => parameters = BotRules.CreateParameters();

    /// <summary>Abilities of the bots, indexed by <see cref="ParameterType"/>.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.CreateParameters();

    /// <summary>Finds the rule with the highest fraction of situations that apply, or a random one of several.</summary>
    /// <returns>Null if no situation of any rule applies.</returns>
    public static BotRule? GetAction(AIController bot)
    {
        var bestFraction = 0f;
        foreach (var rule in BotRules.All)
        {
            var matchFraction = rule.GetMatchFraction(bot);
            if (matchFraction == 0 || matchFraction < bestFraction) continue;
            if (matchFraction > bestFraction) _bestRules.Clear();
            bestFraction = matchFraction;
            _bestRules.Add(rule);
        }
        return bestFraction == 0 ? null : _bestRules[Dice.NextInteger(0, _bestRules.Count)];
    }

    public static float GetParameters(ParameterType type, BotLeague league)
    {
        var value = parameters[(int)type].LeagueValues[(int)league];
        var isAdjustable = type == ParameterType.ScatteringOfShotting && BotHostSettings.Current.IsActive;
        return isAdjustable ? value * BotHostSettings.Current.GetAccuracyPercent(league) / 100 : value;
    }
}

/// <summary>A set of situations, and the actions that a bot takes when they apply.</summary>
public sealed record BotRule(ImmutableArray<AISituation> State, params ImmutableArray<AIAction> Actions)
{
    public float GetMatchFraction(AIController bot)
    {
        var matchCount = 0;
        foreach (var situation in State)
            if (bot.Situation.Is(situation)) matchCount++;
        return (float)matchCount / State.Length;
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

/// <summary>An ability of bots, with one value per league.</summary>
public sealed record BotParameter(ParameterType Type, params float[] LeagueValues);
