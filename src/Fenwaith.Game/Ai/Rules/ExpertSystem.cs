namespace Fenwaith.Game;

/// <summary>Chooses the rule that a bot follows, and provides the abilities of the bots in each league.</summary>
public static class ExpertSystem
{
    private static readonly List<BotRule> _bestRules = [];

    static ExpertSystem() => GameHost.GameStarting += static () => parameters = BotRules.CreateParameters();

    /// <summary>Abilities of the bots, indexed by <see cref="ParameterType"/>.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.CreateParameters();

    /// <summary>
    /// Finds the rule with the highest fraction of situations that apply. If several rules match equally well, it picks a random one.
    /// </summary>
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
