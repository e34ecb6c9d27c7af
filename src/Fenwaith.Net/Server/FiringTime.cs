namespace Fenwaith.Net;

/// <summary>
/// Detects impossible damage. Each hit uses up the time that the best weapons need for its damage. For example, if they do 500 hit points
/// per second, a hit of 1000 uses up two seconds.
/// </summary>
internal sealed class FiringTime
{
    /// <summary>The earliest time by which the best weapons could have done all of the damage so far.</summary>
    private double _usedUntil = double.NegativeInfinity;

    /// <summary>Uses up time for a hit. Returns false if there hasn't been that much since the earlier hits.</summary>
    /// <param name="earliestStart">When the weapons may have begun to fire, because hits can arrive together after a lag.</param>
    public bool TryUse(double seconds, double earliestStart, double now)
    {
        var end = Math.Max(_usedUntil, earliestStart) + seconds;
        if (end > now) return false;
        _usedUntil = end;
        return true;
    }
}
