namespace Fenwaith.Engine;

/// <summary>Filters presses by Enter and Space: of the button with the focus or, for Enter, of the main button.</summary>
internal sealed class EnterFilter
{
    private readonly PressFilter _filter = new();
    private double _lastActionTime = double.NegativeInfinity;

    /// <summary>Called once per frame, before keys are handled, with the button that Enter would press now.</summary>
    public void Update(Button? button)
    {
        _filter.SetTarget(button);
        if (!_filter.IsTargetNew) return;
        if (Clock.RealTime < _lastActionTime + PressFilter.BlockSeconds) _filter.Unblock();
        else _filter.Block();
    }

    public bool TryAcceptPress(Button button) => _filter.TryAcceptPress(button);

    /// <summary>Records that the player has done something, so that a button which appears now is expected.</summary>
    public void RecordAction() => _lastActionTime = Clock.RealTime;

    /// <summary>Records that the player has moved the keyboard focus to a button, which can therefore be pressed immediately.</summary>
    public void RecordFocus(Button? button)
    {
        _filter.Unblock();
        _filter.SetTarget(button);
    }
}

/// <summary>Ignores an Escape that was meant for a window that has just closed by itself.</summary>
internal sealed class LateEscapeFilter
{
    /// <summary>A window that closes this soon after a press counts as closed by the player.</summary>
    private const double ManualCloseSeconds = 0.5;

    private const double IgnoreEscapeSeconds = 1; // how long Escape is ignored after a window has closed by itself
    private ScreenLayer? _window;
    private double _lastPressTime = double.NegativeInfinity, _closingTime = double.NegativeInfinity;

    /// <summary>Called once per frame.</summary>
    /// <param name="window">The topmost window, or null.</param>
    /// <returns>Whether to ignore an Escape in this frame.</returns>
    public bool Update(ScreenLayer? window)
    {
        var hasClosed = _window != null && window == null;
        var wasClosedByPlayer = Clock.RealTime <= _lastPressTime + ManualCloseSeconds;
        if (hasClosed && !wasClosedByPlayer) _closingTime = Clock.RealTime;
        _window = window;
        if (Controls.Input.HasButtonChanges) _lastPressTime = Clock.RealTime;
        if (!Controls.WentDown(Key.Escape) || Clock.RealTime >= _closingTime + IgnoreEscapeSeconds) return false;
        _closingTime = double.NegativeInfinity; // only the first Escape is ignored
        return true;
    }
}
