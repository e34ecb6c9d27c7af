namespace Fenwaith.Engine;

/// <summary>
/// Filters presses by Enter and Space. Both press the button with the keyboard focus. If there is none, Enter presses the main button.
/// </summary>
internal sealed class EnterFilter : PressFilter
{
    private double _lastActionTime = double.NegativeInfinity;

    /// <summary>Called once per frame. The argument is the button that Enter would press now.</summary>
    public void Update(Button? button)
    {
        if (!UpdateTarget(button)) return;
        if (Clock.RealTime < _lastActionTime + BlockSeconds) Unblock();
        else Block();
    }

    /// <summary>
    /// Records that the player has done something. A button that appears right afterwards is expected, so it can be pressed immediately.
    /// </summary>
    public void RecordAction() => _lastActionTime = Clock.RealTime;

    /// <summary>Records that the player has moved the keyboard focus to a button, which can therefore be pressed immediately.</summary>
    public void RecordFocus(Button? button)
    {
        Unblock();
        UpdateTarget(button);
    }
}
