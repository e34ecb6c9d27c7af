namespace Fenwaith.Engine;

/// <summary>Passes keys to the focused text entry or, if there is none, to a button in the topmost window.</summary>
internal sealed class WidgetKeys(Widgets widgets)
{
    private readonly LateEscapeFilter _lateEscapeFilter = new();

    public KeyPresses Presses { get; } = new();

    /// <summary>The text entry with the input focus. It gets no keys while a modal window covers it.</summary>
    public TextEntry? FocusedEntry { get; set; }

    public void Update()
    {
        Presses.UpdateHeldButton(widgets.FocusSearch);
        // First, so that nothing else sees an Escape that was meant for a window that has just closed.
        if (_lateEscapeFilter.Update(widgets.Search.FindModalLayer())) Controls.Input.Consume(Key.Escape);
        DropLostFocus();

        var navigation = widgets.FocusSearch.FindKeyboardNavigation();
        // Enter is ignored for a moment after its button has appeared, unless the player is leaving pages with Escape.
        Presses.EnterFilter.Update(navigation?.FocusedButton ?? FindButton(static key => key == Key.Enter));
        if (Controls.WentDown(Key.Escape)) Presses.EnterFilter.RecordAction();

        if (FindEntryForKeys() is { } entry) HandleTyping(entry, navigation);
        else if (Controls.Input.HasButtonChanges) PressButtonOrMoveFocus(navigation);
    }

    private static void HandleTyping(TextEntry entry, KeyboardNavigation? navigation)
    {
        entry.Input.HandleTyping();
        // Text entries don't use these keys themselves.
        if (Controls.WentDown(Key.Up) || Controls.WentDown(Key.Down)) navigation?.MoveFocus();
    }

    private void PressButtonOrMoveFocus(KeyboardNavigation? navigation)
    {
        if (navigation != null && navigation.TryPressFocusedButton()) return;
        var button = FindButton(WentDown);
        if (button == null) navigation?.MoveFocus();
        else if (button.Key == Key.Enter) Presses.PressIfExpected(button, Key.Enter);
        else Presses.Press(button, button.Key);
    }

    private static bool WentDown(Key key) => key == Key.Enter ? EnterWentDown() : Controls.WentDown(key);

    /// <summary>Returns the topmost button whose key meets a condition, unless it's behind a window.</summary>
    private Button? FindButton(Predicate<Key> isWanted)
    {
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.Length - 1; i >= 0; i--)
        {
            if (drawingOrder[i] is ScreenLayer { IsOpenWindow: true }) return null;
            if (drawingOrder[i] is not Button button || button.Key == Key.None || !isWanted(button.Key)) continue;
            if (button.CanBePressed && button.IsOnScreen) return button;
        }
        return null;
    }

    /// <summary>Takes the input focus from a text entry that is no longer live.</summary>
    public void DropLostFocus()
    {
        if (FocusedEntry is { IsLive: false }) FocusedEntry = null;
    }

    /// <summary>Returns the text entry that gets the keys now, or null.</summary>
    public TextEntry? FindEntryForKeys()
    {
        if (FocusedEntry is not { IsLive: true } entry || Fade.IsNodeFadingOut(entry.Node)) return null;
        var window = widgets.Search.FindModalLayer();
        return window == null || widgets.Search.IsInFront(entry, window) ? entry : null;
    }

    /// <summary>Presses the topmost button with a key that the focused text entry doesn't need.</summary>
    /// <returns>Whether there is such a button.</returns>
    public bool TryPressButton(Key key)
    {
        var button = FindButton(buttonKey => buttonKey == key);
        if (button == null) return false;
        Presses.Press(button, key);
        return true;
    }

    public static bool ShiftIsDown() => Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);
    public static bool EnterWentDown() => Controls.WentDown(Key.Enter) || Controls.WentDown(Key.PadEnter);
}
