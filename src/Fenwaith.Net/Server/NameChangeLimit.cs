namespace Fenwaith.Net;

/// <summary>Limits how often a client changes its name: once every two seconds, and more often for a short time.</summary>
internal sealed class NameChangeLimit
{
    private const double SecondsPerChange = 2;
    // A client needs a few changes at once when it enters a battle from the menu.
    private const double MaxChangesAtOnce = 20;

    private double _usedUntil; // when the client will have waited long enough for all of its changes

    public bool IsExceeded(double now) => _usedUntil > now + MaxChangesAtOnce * SecondsPerChange;
    public void Count(double now) => _usedUntil = Math.Max(_usedUntil, now) + SecondsPerChange;
}
