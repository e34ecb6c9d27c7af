namespace Fenwaith.Engine;

/// <summary>Holds a button down for as long as its key is held.</summary>
internal sealed class KeyPress
{
    private (Button Button, Key Key)? _heldButton;

    public void Begin(Button button, Key key)
    {
        End();
        _heldButton = (button, key);
        button.IsPressed = true;
        button.Invoke(button.Pressed);
    }

    /// <summary>Releases the button if its key was released, or if the button can't be reached any more.</summary>
    public void EndIfReleased(FocusSearch search)
    {
        if (_heldButton is var (button, key) && !(Controls.Input.Keys.IsHeld((int)key) && search.IsReachable(button))) End();
    }

    private void End()
    {
        if (_heldButton is not var (button, _)) return;
        _heldButton = null;
        button.IsPressed = false;
        button.Invoke(button.Released);
    }
}
