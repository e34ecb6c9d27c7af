namespace Fenwaith.Engine;

/// <summary>A key or a pointer button. It changes when a frame begins, and is released early if the input focus moves.</summary>
/// <remarks>While the player holds it down, <see cref="IsHeld"/> is true. <see cref="IsUnconsumed"/> also ends when a widget uses the
/// press, and <see cref="IsDown"/> when the release is reported early too.</remarks>
internal struct ButtonState
{
    private enum PressState : byte
    {
        /// <summary>Nothing has interfered with the latest press.</summary>
        Normal,

        /// <summary>The release has been reported although the button may still be held.</summary>
        EndedEarly,

        /// <summary>A widget has used the press, so nothing else sees it.</summary>
        Consumed,
    }

    /// <summary>Whether a button was pressed, released, or both.</summary>
    public record struct Changes(bool WentDown, bool WentUp);

    /// <summary>Changes since the start of the frame, which are reported in the next one.</summary>
    private Changes _incomingChanges;

    /// <summary>Changes that the game sees in this frame, and in the next physics step.</summary>
    private Changes _frameChanges, _stepChanges;

    /// <summary>Whether the button is down at this moment, which the game only sees in the next frame.</summary>
    private bool _isDownNow;
    private PressState _pressState;

    /// <summary>Whether the player was holding the button down when the frame began, no matter what has become of the press.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>The layer or text entry that had the input focus when the button was last pressed.</summary>
    public Component? Owner { get; private set; }

    /// <summary>Whether the button is held, and has neither been reported as released nor been used by a widget.</summary>
    public readonly bool IsDown => IsHeld && _pressState == PressState.Normal;

    /// <summary>Whether the button is held and hasn't been used by a widget, even if it was reported as released early.</summary>
    public readonly bool IsUnconsumed => IsHeld && _pressState != PressState.Consumed;

    public readonly Changes GetChanges(bool isInPhysicsStep) => isInPhysicsStep ? _stepChanges : _frameChanges;

    /// <summary>Receives a press or a release, which takes effect when the next frame begins.</summary>
    public void QueueChange(bool isDown)
    {
        if (_isDownNow == isDown) return;
        _isDownNow = isDown;
        if (isDown) _incomingChanges.WentDown = true;
        else _incomingChanges.WentUp = true;
    }

    /// <summary>Makes the changes visible that have arrived since the last frame.</summary>
    /// <param name="focusOwner">The layer or text entry that has the input focus, or null.</param>
    /// <param name="hasFocusMoved">Whether the input focus has moved since the last frame.</param>
    /// <param name="isPaused">Whether the game is paused. Physics steps ignore input from that time.</param>
    /// <returns>Whether the player has pressed or released the button.</returns>
    public bool BeginFrame(Component? focusOwner, bool hasFocusMoved, bool isPaused)
    {
        _frameChanges = default;
        if (hasFocusMoved && IsDown)
        {
            EndPress();
            return false; // the new focus owner gets the button's latest input in the next frame
        }
        if (_incomingChanges == default) return false;
        ApplyChanges(focusOwner);
        if (!isPaused) AddToStep(_frameChanges);
        return true;
    }

    /// <summary>Ends a press early by reporting a release, even if the game is paused. The real release isn't reported later.</summary>
    private void EndPress()
    {
        _pressState = PressState.EndedEarly;
        _frameChanges = new(WentDown: false, WentUp: true);
        AddToStep(_frameChanges);
    }

    private void ApplyChanges(Component? focusOwner)
    {
        _frameChanges = _incomingChanges;
        _incomingChanges = default;
        // If the previous press ended early, its release has already been reported. Only report the release of a newer press.
        var wasReleaseReported = _pressState != PressState.Normal;
        var isNewPressReleased = _frameChanges.WentDown && !_isDownNow;
        if (wasReleaseReported && !isNewPressReleased) _frameChanges.WentUp = false;
        if (_frameChanges.WentDown) Owner = focusOwner;
        IsHeld = _isDownNow;
        _pressState = PressState.Normal;
    }

    private void AddToStep(Changes changes) =>
        _stepChanges = new(_stepChanges.WentDown || changes.WentDown, _stepChanges.WentUp || changes.WentUp);

    /// <summary>Marks the latest press and its changes as used by a widget, so that nothing else sees them.</summary>
    public void Consume()
    {
        _frameChanges = _stepChanges = default;
        _pressState = PressState.Consumed;
    }

    /// <summary>Called after a physics step, which has seen all changes since the one before.</summary>
    public void EndStep() => _stepChanges = default;
}
