namespace Fenwaith.Engine;

/// <summary>The filter for Enter and Space. They press the button with the keyboard focus or, without one, the main button.</summary>
internal sealed class EnterFilter : PressFilter
{
    private double _lastActionAt = double.NegativeInfinity;

    /// <summary>Called once per frame with the button that Enter would press.</summary>
    public void Update(Button? button)
    {
        if (!HasChanged(button)) return;
        if (Clock.SinceStart < _lastActionAt + BlockSeconds) StopWaiting();
        else Wait();
    }

    /// <summary>The player has done something else. If a new button appears now, it's the result, and can be pressed at once.</summary>
    public void NoteAction() => _lastActionAt = Clock.SinceStart;

    /// <summary>The player has moved the keyboard focus to a button, which can therefore be pressed at once.</summary>
    public void NoteFocus(Button? button)
    {
        StopWaiting();
        HasChanged(button);
    }

    public override void Reset()
    {
        base.Reset();
        _lastActionAt = double.NegativeInfinity;
    }
}
