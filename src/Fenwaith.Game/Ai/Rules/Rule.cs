namespace Fenwaith.Game;

/// <summary>A set of situations, and the actions that a bot takes when they apply.</summary>
public sealed record Rule(ImmutableArray<AISituation> State, params ImmutableArray<AIAction> Actions)
{
    public float GetMatchingShare(AIController bot)
    {
        var holding = 0;
        foreach (var situation in State)
            if (bot.IsSituationTrue(situation)) holding++;
        return (float)holding / State.Length;
    }
}
