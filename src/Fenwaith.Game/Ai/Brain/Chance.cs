namespace Fenwaith.Game;

/// <summary>Makes random yes-or-no decisions with a given probability, and pauses after each one.</summary>
public sealed class Chance(float percent, float pauseSeconds)
{
    private double _nextDecisionTime;

    /// <returns>Null during the pause after a decision.</returns>
    public bool? Decide()
    {
        if (Clock.Now < _nextDecisionTime) return null;
        _nextDecisionTime = Clock.Now + pauseSeconds;
        return Decide(percent);
    }

    public static bool Decide(float percent) => Dice.NextFloat(0, 1) * 100 < percent;
}
