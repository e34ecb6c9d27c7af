namespace Fenwaith.Game;

/// <summary>
/// The shots of a weapon whose barrels fire one after another: the first one when the trigger is pulled, the others after their delays. The
/// next volley can't start until the last barrel has fired.
/// </summary>
public sealed class Volley
{
    private float _delayFactor = 1; // below 1 if upgrades have increased the rate of fire
    private int? _nextIndex; // index of the barrel that fires next, or null between volleys

    /// <summary>All barrels except the first, in the order in which they fire. Empty for most weapons.</summary>
    public IReadOnlyList<Barrel> NextBarrels { get; set; } = [];

    /// <summary>Seconds between the shots of the first and the last barrel.</summary>
    public float Seconds => NextBarrels.Count > 0 ? GetDelay(NextBarrels[^1]) : 0;

    public void AdaptDelays(float baseShotsPerMinute, float shotsPerMinute) =>
        _delayFactor = shotsPerMinute > 0 ? baseShotsPerMinute / shotsPerMinute : 1;

    public void Start() => _nextIndex = NextBarrels.Count > 0 ? 0 : null;
    public void Stop() => _nextIndex = null;

    /// <summary>Returns the next barrel that has to fire by now, and the time at which it was due. Null if there is none.</summary>
    /// <param name="startTime">Time at which the first barrel fired.</param>
    public (Barrel Barrel, double DueTime)? TakeDueBarrel(double startTime)
    {
        if (_nextIndex is not { } index) return null;
        var dueTime = startTime + GetDelay(NextBarrels[index]);
        if (Clock.Now < dueTime) return null;
        _nextIndex = index + 1 < NextBarrels.Count ? index + 1 : null;
        return (NextBarrels[index], dueTime);
    }

    private float GetDelay(Barrel barrel) => barrel.DelaySeconds * _delayFactor;
}
