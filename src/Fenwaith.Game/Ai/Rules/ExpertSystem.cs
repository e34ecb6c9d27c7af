namespace Fenwaith.Game;

/// <summary>Chooses what a bot does by the rules, and how well it does that by the league in which it fights.</summary>
public static class ExpertSystem
{
    private static readonly List<Rule> _best = [];

    static ExpertSystem() => GameHost.Fresh += static () => parameters = BotRules.NewParameters();

    /// <summary>May be changed while a battle runs: bots look here whenever they need a value.</summary>
    public static ImmutableArray<BotParameter> parameters { get; private set; } = BotRules.NewParameters();

    /// <summary>The rule of whose situations the largest share holds, by chance among equal ones.</summary>
    /// <returns>None when nothing holds of any rule.</returns>
    public static Rule? GetAction(AIController bot)
    {
        var most = 0f;
        foreach (var rule in BotRules.All)
        {
            var share = rule.ShareThatHolds(bot);
            if (share == 0 || share < most) continue;
            if (share > most) _best.Clear();
            most = share;
            _best.Add(rule);
        }
        return most == 0 ? null : _best[Dice.Whole(0, _best.Count)];
    }

    public static float GetParameters(ParameterType type, BotLeague league)
    {
        var value = parameters[(int)type].Values[(int)league];
        var isChosen = type == ParameterType.ScatteringOfShotting && MenuAiManager.IsActiveAI;
        return isChosen ? value * MenuAiManager.SelectedAggressivity[(int)league] / 100 : value;
    }
}
