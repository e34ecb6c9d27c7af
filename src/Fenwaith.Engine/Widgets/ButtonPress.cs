namespace Fenwaith.Engine;

/// <summary>Presses buttons for the pointer or for one finger.</summary>
internal sealed class ButtonPress(WidgetSearch search)
{
    private Button? _button;

    /// <summary>Ignores presses on buttons that have only just appeared.</summary>
    public TouchFilter Filter { get; } = new(search);

    /// <summary>Whether a press has begun on a button and hasn't ended.</summary>
    public bool IsActive => _button != null;

    public void Begin(Button button)
    {
        if (!Filter.TryAcceptPress(button)) return;
        _button = button;
        button.IsPressed = true;
        button.Invoke(button.Pressed);
    }

    /// <summary>Shows the button as released, because a drag has begun. The press stays active.</summary>
    public void ShowAsReleased() => _button?.IsPressed = false;

    /// <returns>The released button if it can still be clicked; otherwise null.</returns>
    public Button? End()
    {
        if (_button is not { } button) return null;
        _button = null;
        button.IsPressed = false;
        button.Invoke(button.Released);
        return button.CanBePressed ? button : null;
    }
}
