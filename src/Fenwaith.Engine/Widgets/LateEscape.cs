namespace Fenwaith.Engine;

/// <summary>
/// Ignores an Escape that was meant for a window that has just closed by itself. The player wanted to close that window, not to leave the
/// page below it.
/// </summary>
internal sealed class LateEscape
{
    /// <summary>If a window closes this soon after a press, it counts as closed by the player.</summary>
    private const double SecondsAfterPress = 0.5;

    /// <summary>How long Escape is ignored after a window has closed by itself.</summary>
    private const double SecondsAfterClosing = 1;

    private ScreenLayer? _window;
    private double _lastPressAt = double.NegativeInfinity, _closedAt = double.NegativeInfinity;

    /// <summary>Whether to ignore an Escape in this frame. Called once per frame.</summary>
    /// <param name="window">The topmost window, or null.</param>
    public bool ShouldIgnore(ScreenLayer? window)
    {
        if (_window != null && window == null && Clock.SinceStart > _lastPressAt + SecondsAfterPress) _closedAt = Clock.SinceStart;
        _window = window;
        if (Controls.HasButtonChanges) _lastPressAt = Clock.SinceStart;
        if (!Controls.WentDown(Key.Escape) || Clock.SinceStart >= _closedAt + SecondsAfterClosing) return false;
        _closedAt = double.NegativeInfinity; // ignore only one Escape
        return true;
    }

    public void Reset() => (_window, _lastPressAt, _closedAt) = (null, double.NegativeInfinity, double.NegativeInfinity);
}
