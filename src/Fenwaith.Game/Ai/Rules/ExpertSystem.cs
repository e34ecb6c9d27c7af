namespace Fenwaith.Game;

/// <summary>Chooses the rule that a bot follows, and knows how good bots of each league are.</summary>
public static class ExpertSystem
{
    private static readonly List<Rule> _best = [];

    static ExpertSystem() => GameHost.Starting += static () => parameters = BotRules.CreateParameters();

    /// <summary>May change during a battle: bots read a value each time they need it.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.CreateParameters();

    /// <summary>The rule with the largest share of situations that apply, or a random one of several equals.</summary>
    /// <returns>Null when no situation of any rule applies.</returns>
    public static Rule? GetAction(AIController bot)
    {
        var most = 0f;
        foreach (var rule in BotRules.All)
        {
            var share = rule.GetMatchingShare(bot);
            if (share == 0 || share < most) continue;
            if (share > most) _best.Clear();
            most = share;
            _best.Add(rule);
        }
        return most == 0 ? null : _best[Dice.NextInteger(0, _best.Count)];
    }

    public static float GetParameters(ParameterType type, BotLeague league)
    {
        var value = parameters[(int)type].Values[(int)league];
        var isChosen = type == ParameterType.ScatteringOfShotting && MenuAiManager.IsActiveAI;
        return isChosen ? value * MenuAiManager.SelectedAggressivity[(int)league] / 100 : value;
    }
}
