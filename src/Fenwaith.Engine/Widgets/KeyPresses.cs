namespace Fenwaith.Engine;

/// <summary>Presses buttons by key.</summary>
internal sealed class KeyPresses
{
    public EnterFilter EnterFilter { get; } = new();

    private Button? _heldButton; // the button that is held down by a key, if any
    private Key _heldKey;

    /// <summary>Presses a button with Enter or Space, unless it has only just appeared.</summary>
    public void PressIfExpected(Button button, Key key)
    {
        Consume(key);
        if (EnterFilter.TryAcceptPress(button)) HoldOrClick(button, key);
    }

    /// <summary>Presses a button, even if it has only just appeared.</summary>
    public void Press(Button button, Key key)
    {
        Consume(key);
        if (key is not (Key.Enter or Key.Space)) EnterFilter.RecordAction(); // the player expects new buttons now
        HoldOrClick(button, key);
    }

    private static void Consume(Key key)
    {
        Controls.Input.Consume(key);
        if (key == Key.Enter) Controls.Input.Consume(Key.PadEnter); // either of them may have been pressed
    }

    /// <summary>Clicks a button. One without a click handler, as in a battle, is held down instead.</summary>
    private void HoldOrClick(Button button, Key key)
    {
        if (button.Clicked == null)
        {
            Hold(button, key);
            return;
        }
        button.Invoke(button.Pressed);
        button.Invoke(button.Released);
        button.Click();
    }

    private void Hold(Button button, Key key)
    {
        ReleaseHeldButton();
        (_heldButton, _heldKey) = (button, key);
        button.IsPressed = true;
        button.Invoke(button.Pressed);
    }

    /// <summary>Releases the held button if its key was released, or if the button can't be reached any more.</summary>
    public void UpdateHeldButton(FocusSearch search)
    {
        if (_heldButton == null) return;
        var isStillHeld = Controls.Input.IsHeld(_heldKey) && search.IsReachable(_heldButton);
        if (!isStillHeld) ReleaseHeldButton();
    }

    private void ReleaseHeldButton()
    {
        if (_heldButton is not { } button) return;
        _heldButton = null;
        button.IsPressed = false;
        button.Invoke(button.Released);
    }
}
