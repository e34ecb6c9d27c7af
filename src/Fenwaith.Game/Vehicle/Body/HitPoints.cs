namespace Fenwaith.Game;

/// <summary>How many hit points a vehicle has left.</summary>
public sealed class HitPoints
{
    private const float LowFraction = 0.6f, CriticalFraction = 0.3f;

    /// <summary>Changing the maximum doesn't change the current hit points.</summary>
    public int Maximum { get; set; }
    public int Current { get; private set; }
    public bool AreUsedUp => Current < 1;

    /// <summary>Whether at most 60 % of the hit points are left. False for a destroyed vehicle.</summary>
    public bool AreLow => !AreUsedUp && Fraction <= LowFraction;

    /// <summary>Whether at most 30 % of the hit points are left. False for a destroyed vehicle.</summary>
    public bool AreCritical => !AreUsedUp && Fraction <= CriticalFraction;

    /// <summary>The current hit points as a fraction of the maximum.</summary>
    public float Fraction => Maximum > 0 ? (float)Current / Maximum : 0;

    /// <summary>Sets the current hit points, which can't be negative or exceed the maximum.</summary>
    public void Set(int hitPoints) => Current = Math.Clamp(hitPoints, 0, Math.Max(Maximum, 0));
}
