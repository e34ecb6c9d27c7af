namespace Fenwaith.Engine;

/// <summary>
/// An Escape that was meant for a window which has just gone by itself. Whoever wants to close it in that moment doesn't want to leave what
/// lies below.
/// </summary>
internal sealed class LateEscape
{
    /// <summary>Seconds after a press in which a window goes because of it, and after a window has gone by itself.</summary>
    private const double GoesByPress = 0.5, IsMeantForWindow = 1;

    private ScreenLayer? _window;
    private double _pressed = double.NegativeInfinity, _gone = double.NegativeInfinity;

    /// <summary>Asked once a frame.</summary>
    /// <param name="window">The topmost one.</param>
    public bool IsNow(ScreenLayer? window)
    {
        if (_window != null && window == null && Clock.SinceStart > _pressed + GoesByPress) _gone = Clock.SinceStart;
        _window = window;
        if (Controls.HasNews) _pressed = Clock.SinceStart;
        if (!Controls.WentDown(Key.Escape) || Clock.SinceStart >= _gone + IsMeantForWindow) return false;
        _gone = double.NegativeInfinity; // the next one is meant
        return true;
    }

    public void Forget() => (_window, _pressed, _gone) = (null, double.NegativeInfinity, double.NegativeInfinity);
}
