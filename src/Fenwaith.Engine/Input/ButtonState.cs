namespace Fenwaith.Engine;

/// <summary>What has happened to a button. After a quick click, it has gone both down and up.</summary>
internal record struct ButtonChanges(bool WentDown, bool WentUp);

/// <summary>A key or a pointer button.</summary>
/// <remarks>
/// Changes are collected until the next frame begins. The game then sees them for one frame, and in the next physics
/// step. A press ends early if the input focus moves, or if a widget uses it. The real release isn't reported then.
/// </remarks>
internal sealed class ButtonState
{
    private bool _isDownNow; // whether the button is down at this moment, which the game only sees in the next frame
    private ButtonChanges _incomingChanges; // since the frame began
    private ButtonChanges _frameChanges; // what the game sees in this frame
    private ButtonChanges _stepChanges; // what the next physics step sees: everything since the last one
    private PressState _pressState;

    /// <summary>Whether the latest press has ended early: the input focus has moved, or a widget has used it.</summary>
    private enum PressState : byte { Normal, ReportedAsReleased, Consumed }

    /// <summary>The layer or text entry that had the input focus when the button was last pressed.</summary>
    public Component? Owner { get; private set; }

    /// <summary>Whether the button was physically down when the frame began.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Whether a widget has used the latest press.</summary>
    public bool IsConsumed => _pressState == PressState.Consumed;

    /// <summary>Whether the button is held, and its press hasn't ended early.</summary>
    public bool IsDown => IsHeld && _pressState == PressState.Normal;

    /// <summary>Returns the changes that the game sees now, in the frame or in a physics step.</summary>
    public ButtonChanges GetChanges(bool isInPhysicsStep) => isInPhysicsStep ? _stepChanges : _frameChanges;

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
    /// <param name="isPaused">Whether the game is paused. Physics steps never see what the player presses then.</param>
    /// <returns>Whether the player has pressed or released the button.</returns>
    public bool BeginFrame(Component? focusOwner, bool hasFocusMoved, bool isPaused)
    {
        _frameChanges = default;
        if (hasFocusMoved && IsDown)
        {
            ReportAsReleased();
            return false; // the new focus owner gets the button's latest input in the next frame
        }
        if (_incomingChanges == default) return false;
        ApplyIncomingChanges(focusOwner);
        if (!isPaused) AddToStep(_frameChanges);
        return true;
    }

    /// <summary>Reports a release although the button is still held, even if the game is paused.</summary>
    private void ReportAsReleased()
    {
        _pressState = PressState.ReportedAsReleased;
        _frameChanges = new(WentDown: false, WentUp: true);
        AddToStep(_frameChanges);
    }

    private void ApplyIncomingChanges(Component? focusOwner)
    {
        _frameChanges = _incomingChanges;
        _incomingChanges = default;
        // Hide the release of a press that ended early, unless there has been a complete new click since.
        var hasPreviousPressEndedEarly = _pressState != PressState.Normal;
        var hasNewClick = _frameChanges.WentDown && !_isDownNow;
        if (hasPreviousPressEndedEarly && !hasNewClick) _frameChanges.WentUp = false;

        if (_frameChanges.WentDown) Owner = focusOwner;
        IsHeld = _isDownNow;
        _pressState = PressState.Normal;
    }

    private void AddToStep(ButtonChanges changes) =>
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
