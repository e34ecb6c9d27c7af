namespace Fenwaith.Engine;

/// <summary>All keys or all pointer buttons, by number, as seen by a component.</summary>
/// <remarks>The engine passes null as the component, and handles the input for its widgets.</remarks>
internal sealed class ButtonStates(int buttonCount)
{
    private readonly ButtonState[] _buttons =
        [.. Enumerable.Range(0, buttonCount).Select(static _ => new ButtonState())];

    /// <summary>The modal window or text entry that has the input focus, or null.</summary>
    public Component? FocusOwner { get; private set; }

    public bool WentDown(int button, Component? component) =>
        GetChanges(button).WentDown && InputVisibility.CanSee(component, _buttons[button].Owner, FocusOwner);

    public bool WentUp(int button, Component? component) =>
        GetChanges(button).WentUp && InputVisibility.CanSee(component, _buttons[button].Owner, FocusOwner);

    private ButtonChanges GetChanges(int button) =>
        IsKnown(button) ? _buttons[button].GetChanges(Clock.IsInPhysicsStep) : default;

    /// <summary>Whether a button is down for a component.</summary>
    /// <remarks>While it is held, this can end early: see <see cref="ButtonState"/>.</remarks>
    public bool IsDown(int button, Component? component)
    {
        if (!IsKnown(button)) return false;
        var state = _buttons[button];
        if (component != null && FocusOwner == null) return IsDownInGame(state, component);
        return state.IsDown && InputVisibility.CanSee(component, state.Owner, FocusOwner);
    }

    /// <summary>Without a focus owner, keys that were pressed in a window count too: the vehicle drives on when it closes.</summary>
    private static bool IsDownInGame(ButtonState state, Component component)
    {
        // Keys that were pressed in a text entry were only meant as letters.
        if (!state.IsHeld || state.IsConsumed || state.Owner is TextEntry) return false;
        return !Fade.IsNodeFadingOut(component.Node);
    }

    /// <summary>Whether a button is physically down, no matter who has the focus, and whether a widget has used the press.</summary>
    public bool IsHeld(int button) => _buttons[button].IsHeld;

    private bool IsKnown(int button) => button >= 0 && button < buttonCount;

    public void QueueChange(int button, bool isDown)
    {
        if (IsKnown(button)) _buttons[button].QueueChange(isDown);
    }

    /// <summary>Makes the changes visible that have arrived since the last frame.</summary>
    /// <returns>Whether the player has pressed or released a button.</returns>
    public bool BeginFrame(Component? focusOwner)
    {
        var hasFocusMoved = focusOwner != FocusOwner;
        var isPaused = Clock.Scale <= 0;
        FocusOwner = focusOwner;
        var hasChanged = false;
        foreach (var button in _buttons) hasChanged |= button.BeginFrame(focusOwner, hasFocusMoved, isPaused);
        return hasChanged;
    }

    public void Consume(int button) => _buttons[button].Consume();

    public void EndStep()
    {
        foreach (var button in _buttons) button.EndStep();
    }
}
