namespace Fenwaith.Game;

/// <summary>Chooses the rule that a bot follows, and provides the abilities of the bots in each league.</summary>
public static class ExpertSystem
{
    private static readonly List<Rule> _bestRules = [];

    static ExpertSystem() => GameHost.Starting += static () => parameters = BotRules.CreateParameters();

    /// <summary>Abilities of the bots, indexed by <see cref="ParameterType"/>.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.CreateParameters();

    /// <summary>
    /// Finds the rule with the highest fraction of situations that apply. If several rules match equally well, it picks a random one.
    /// </summary>
    /// <returns>Null if no situation of any rule applies.</returns>
    public static Rule? GetAction(AIController bot)
    {
        var most = 0f;
        foreach (var rule in BotRules.All)
        {
            var share = rule.GetMatchingShare(bot);
            if (share == 0 || share < most) continue;
            if (share > most) _bestRules.Clear();
            most = share;
            _bestRules.Add(rule);
        }
        return most == 0 ? null : _bestRules[Dice.NextInteger(0, _bestRules.Count)];
    }

    public static float GetParameters(ParameterType type, BotLeague league)
    {
        var value = parameters[(int)type].Values[(int)league];
        var isChosen = type == ParameterType.ScatteringOfShotting && MenuAiManager.IsActiveAI;
        return isChosen ? value * MenuAiManager.SelectedAggressivity[(int)league] / 100 : value;
    }
}
