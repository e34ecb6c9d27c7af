namespace Fenwaith.Engine;

/// <summary>The states of all keys or of all pointer buttons, by their number. Numbers of unknown buttons are ignored.</summary>
internal sealed class ButtonStates(int buttonCount)
{
    private readonly ButtonState[] _buttons = new ButtonState[buttonCount];

    /// <param name="isInPhysicsStep">Whether to return what has changed since the last physics step instead of the last frame.</param>
    public ButtonState.Changes GetChanges(int button, bool isInPhysicsStep) =>
        IsValid(button) ? _buttons[button].GetChanges(isInPhysicsStep) : default;

    public bool IsDown(int button) => IsValid(button) && _buttons[button].IsDown;
    public bool IsStillHeld(int button) => IsValid(button) && _buttons[button].IsStillHeld;
    public bool IsHeld(int button) => _buttons[button].IsHeld;
    public Component? GetOwner(int button) => _buttons[button].Owner;

    private bool IsValid(int button) => (uint)button < (uint)buttonCount;

    public void QueueChange(int button, bool isDown)
    {
        if (IsValid(button)) _buttons[button].QueueChange(isDown);
    }

    /// <summary>Makes the changes visible that have arrived since the last frame.</summary>
    /// <returns>Whether anything has changed.</returns>
    public bool BeginFrame(Component? focusOwner, bool hasFocusMoved, bool isPaused)
    {
        var hasChanged = false;
        foreach (ref var button in _buttons.AsSpan()) hasChanged |= button.BeginFrame(focusOwner, hasFocusMoved, isPaused);
        return hasChanged;
    }

    public void Consume(int button) => _buttons[button].Consume();

    public void EndStep()
    {
        foreach (ref var button in _buttons.AsSpan()) button.EndStep();
    }

    public void Clear() => Array.Clear(_buttons);
}
