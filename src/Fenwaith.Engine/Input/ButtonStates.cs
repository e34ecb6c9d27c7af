namespace Fenwaith.Engine;

/// <summary>
/// The state of all keys or of all pointer buttons. Presses and releases are recorded separately for frames and physics steps, because each
/// must be visible in exactly one frame and in exactly one step. A press belongs to the layer or text entry that had the input focus when
/// it began (see <see cref="Controls"/>). When the focus moves to another one, the key is reported as released.
/// </summary>
internal sealed class ButtonStates(int count)
{
    private readonly Change[] _incoming = new Change[count];
    private readonly Change[] _frame = new Change[count];
    private readonly Change[] _step = new Change[count];
    private readonly Press[] _presses = new Press[count];
    private Change[] CurrentChanges => Clock.IsInStep ? _step : _frame;

    [Flags]
    private enum Change : byte { None = 0, Down = 1, Up = 2, EndsDown = 4 }

    /// <param name="IsHeld">Whether the key is physically down. A press can be over while the key is still held.</param>
    /// <param name="IsConsumed">Whether a widget has consumed the press.</param>
    private readonly record struct Press(bool IsHeld, bool IsOver, bool IsConsumed, Component? Owner);

    public bool WentDown(int key) => IsValid(key) && (CurrentChanges[key] & Change.Down) != 0;
    public bool WentUp(int key) => IsValid(key) && (CurrentChanges[key] & Change.Up) != 0;
    public bool IsDown(int key) => IsValid(key) && _presses[key] is { IsHeld: true, IsOver: false };

    /// <summary>Whether the key is physically down, even if a widget has consumed the press.</summary>
    public bool IsHeld(int key) => _presses[key].IsHeld;

    /// <summary>
    /// Whether the key is physically down and no widget has consumed the press. True even if a window was open in the meantime.
    /// </summary>
    public bool IsStillHeld(int key) => IsValid(key) && _presses[key] is { IsHeld: true, IsConsumed: false };

    /// <summary>The layer or text entry that had the input focus when the key was last pressed.</summary>
    public Component? OwnerOf(int key) => _presses[key].Owner;

    private bool IsValid(int key) => (uint)key < (uint)count;

    public void QueueChange(int key, bool down)
    {
        if (!IsValid(key)) return;
        var wasDown = _incoming[key] == Change.None
            ? _presses[key].IsHeld
            : (_incoming[key] & Change.EndsDown) != 0;
        if (wasDown == down) return;
        _incoming[key] = down
            ? _incoming[key] | Change.Down | Change.EndsDown
            : (_incoming[key] | Change.Up) & ~Change.EndsDown;
    }

    /// <param name="holder">The layer or text entry that has the input focus, or null.</param>
    /// <param name="isOther">Whether the input focus has moved since the last frame.</param>
    /// <returns>Whether anything changed.</returns>
    public bool BeginFrame(Component? holder, bool isOther)
    {
        var hasChanged = false;
        for (var key = 0; key < count; key++)
        {
            _frame[key] = Change.None;
            ref var press = ref _presses[key];
            if (isOther && press is { IsHeld: true, IsOver: false })
            {
                EndPress(key);
                continue; // new input belongs to the new focus owner, and is reported from the next frame on
            }
            var change = _incoming[key];
            if (change == Change.None) continue;
            hasChanged = true;
            _incoming[key] = Change.None;
            // The release has already been reported.
            if (press.IsOver && (change & (Change.Down | Change.EndsDown)) != Change.Down) change &= ~Change.Up;
            var owner = (change & Change.Down) != 0 ? holder : press.Owner;
            press = new((change & Change.EndsDown) != 0, IsOver: false, IsConsumed: false, owner);
            _frame[key] = change;
            if (Clock.Scale > 0) _step[key] |= change; // input while the game is paused must not reach a later step
        }
        return hasChanged;
    }

    /// <summary>Ends a press early by reporting a release. The real release isn't reported later.</summary>
    private void EndPress(int key)
    {
        _presses[key] = _presses[key] with { IsOver = true };
        _frame[key] = Change.Up;
        _step[key] |= Change.Up;
    }

    /// <summary>Marks the key's changes in this frame as used by a widget, so that nothing else sees them.</summary>
    public void Consume(int key)
    {
        _frame[key] = _step[key] = Change.None;
        _presses[key] = _presses[key] with { IsOver = true, IsConsumed = true };
    }

    public void EndStep() => Array.Clear(_step);

    public void Clear()
    {
        Array.Clear(_incoming);
        Array.Clear(_frame);
        Array.Clear(_step);
        Array.Clear(_presses);
    }
}
