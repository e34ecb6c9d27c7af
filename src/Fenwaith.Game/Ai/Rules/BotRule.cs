namespace Fenwaith.Game;

/// <summary>A set of situations, and the actions that a bot takes when they apply.</summary>
public sealed record BotRule(ImmutableArray<AISituation> Situations, params ImmutableArray<AIAction> Actions);

/// <summary>Chooses the rule that a bot follows: the one of whose situations the highest fraction applies.</summary>
internal sealed class RuleChoice(BotSituation situation)
{
    private readonly List<BotRule> _bestRules = [];

    /// <returns>A random one of several equally good rules. Null if no situation of any rule applies.</returns>
    public BotRule? Choose()
    {
        _bestRules.Clear();
        var bestFraction = 0f;
        foreach (var rule in BotRules.All)
        {
            var matchFraction = GetMatchFraction(rule);
            if (matchFraction == 0 || matchFraction < bestFraction) continue;
            if (matchFraction > bestFraction) _bestRules.Clear();
            bestFraction = matchFraction;
            _bestRules.Add(rule);
        }
        return _bestRules.Count == 0 ? null : _bestRules[Dice.NextInteger(0, _bestRules.Count)];
    }

    private float GetMatchFraction(BotRule rule)
    {
        var matchCount = 0;
        foreach (var condition in rule.Situations)
            if (situation.Is(condition)) matchCount++;
        return (float)matchCount / rule.Situations.Length;
    }
}
