namespace Fenwaith.Game;

/// <summary>Situations, and the actions that a bot takes together when these apply.</summary>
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
