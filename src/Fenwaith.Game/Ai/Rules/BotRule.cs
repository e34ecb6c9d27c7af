namespace Fenwaith.Game;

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
