namespace Fenwaith.Engine;

/// <summary>
/// The state of all keys or of all pointer buttons. Each press and release is reported in one frame and in one physics step. If the input
/// focus moves while a key is down, the key is reported as released.
/// </summary>
internal sealed class ButtonStates(int buttonCount)
{
    private readonly ButtonChange[] _incomingChanges = new ButtonChange[buttonCount];
    private readonly ButtonChange[] _frameChanges = new ButtonChange[buttonCount];
    private readonly ButtonChange[] _stepChanges = new ButtonChange[buttonCount];
    private readonly Press[] _presses = new Press[buttonCount];
    private ButtonChange[] CurrentChanges => Clock.IsInPhysicsStep ? _stepChanges : _frameChanges;

    [Flags]
    private enum ButtonChange : byte { None = 0, Down = 1, Up = 2, DownAtEnd = 4 }

    /// <param name="IsHeld">Whether the key is physically down. A press can be over while the key is still held.</param>
    /// <param name="IsConsumed">Whether a widget has consumed the press.</param>
    private readonly record struct Press(bool IsHeld, bool HasEnded, bool IsConsumed, Component? Owner);

    public bool WentDown(int key) => IsValid(key) && (CurrentChanges[key] & ButtonChange.Down) != 0;
    public bool WentUp(int key) => IsValid(key) && (CurrentChanges[key] & ButtonChange.Up) != 0;
    public bool IsDown(int key) => IsValid(key) && _presses[key] is { IsHeld: true, HasEnded: false };

    /// <summary>Whether the key is physically down, even if a widget has consumed the press.</summary>
    public bool IsHeld(int key) => _presses[key].IsHeld;

    /// <summary>
    /// Whether the key is physically down, even if the input focus has moved since it was pressed. False if a widget has consumed the
    /// press.
    /// </summary>
    public bool IsStillHeld(int key) => IsValid(key) && _presses[key] is { IsHeld: true, IsConsumed: false };

    /// <summary>The layer or text entry that had the input focus when the key was last pressed.</summary>
    public Component? GetOwner(int key) => _presses[key].Owner;

    private bool IsValid(int key) => (uint)key < (uint)buttonCount;

    public void QueueChange(int key, bool isDown)
    {
        if (!IsValid(key)) return;
        var wasDown = _incomingChanges[key] == ButtonChange.None
            ? _presses[key].IsHeld
            : (_incomingChanges[key] & ButtonChange.DownAtEnd) != 0;
        if (wasDown == isDown) return;
        _incomingChanges[key] = isDown
            ? _incomingChanges[key] | ButtonChange.Down | ButtonChange.DownAtEnd
            : (_incomingChanges[key] | ButtonChange.Up) & ~ButtonChange.DownAtEnd;
    }

    /// <param name="focusOwner">The layer or text entry that has the input focus, or null.</param>
    /// <param name="hasFocusMoved">Whether the input focus has moved since the last frame.</param>
    /// <returns>Whether anything changed.</returns>
    public bool BeginFrame(Component? focusOwner, bool hasFocusMoved)
    {
        var hasChanged = false;
        for (var key = 0; key < buttonCount; key++)
        {
            _frameChanges[key] = ButtonChange.None;
            ref var press = ref _presses[key];
            if (hasFocusMoved && press is { IsHeld: true, HasEnded: false })
            {
                EndPress(key);
                continue; // the new focus owner gets the key's latest input in the next frame
            }
            var change = _incomingChanges[key];
            if (change == ButtonChange.None) continue;
            hasChanged = true;
            _incomingChanges[key] = ButtonChange.None;
            // If the press was ended early, its release has already been reported.
            if (press.HasEnded && (change & (ButtonChange.Down | ButtonChange.DownAtEnd)) != ButtonChange.Down) change &= ~ButtonChange.Up;
            var owner = (change & ButtonChange.Down) != 0 ? focusOwner : press.Owner;
            press = new((change & ButtonChange.DownAtEnd) != 0, HasEnded: false, IsConsumed: false, owner);
            _frameChanges[key] = change;
            if (Clock.Scale > 0) _stepChanges[key] |= change; // physics steps ignore input from while the game was paused
        }
        return hasChanged;
    }

    /// <summary>Ends a press early by reporting a release. The real release isn't reported later.</summary>
    private void EndPress(int key)
    {
        _presses[key] = _presses[key] with { HasEnded = true };
        _frameChanges[key] = ButtonChange.Up;
        _stepChanges[key] |= ButtonChange.Up;
    }

    /// <summary>Marks the key's changes in this frame as used by a widget, so that nothing else sees them.</summary>
    public void Consume(int key)
    {
        _frameChanges[key] = _stepChanges[key] = ButtonChange.None;
        _presses[key] = _presses[key] with { HasEnded = true, IsConsumed = true };
    }

    public void EndStep() => Array.Clear(_stepChanges);

    public void Clear()
    {
        Array.Clear(_incomingChanges);
        Array.Clear(_frameChanges);
        Array.Clear(_stepChanges);
        Array.Clear(_presses);
    }
}
