namespace Fenwaith.Engine;

/// <summary>Passes keys to the focused text entry or, if there is none, to a button in the topmost window.</summary>
internal sealed class WidgetKeys(Widgets widgets)
{
    // These ignore keys that were meant for what the player saw a moment ago.
    private readonly EnterFilter _enterFilter = new();
    private readonly LateEscapeFilter _lateEscapeFilter = new();

    private readonly HeldButton _heldButton = new();

    /// <summary>The text entry with the input focus. It gets no keys while a modal window is open on top of it.</summary>
    public TextEntry? FocusedEntry { get; set; }

    /// <summary>Takes the input focus from a text entry that is no longer live.</summary>
    public void DropLostFocus()
    {
        if (FocusedEntry is { IsLive: false }) FocusedEntry = null;
    }

    /// <summary>Returns the text entry that gets the keys, or null if there is none.</summary>
    public TextEntry? FindEntryForKeys()
    {
        if (FocusedEntry is not { IsLive: true } entry || Fade.IsNodeFadingOut(entry.Node)) return null;
        var modalLayer = widgets.Search.FindModalLayer();
        if (modalLayer == null) return entry;
        var entryLayer = entry.Node.GetAbove<ScreenLayer>();
        var isInFront = entryLayer == modalLayer || (entryLayer != null && widgets.Search.IsLayerAbove(entryLayer, modalLayer));
        return isInFront ? entry : null;
    }

    /// <summary>Handles the keys of this frame.</summary>
    public void Update()
    {
        _heldButton.ReleaseWithKey(widgets.FocusSearch);
        // This comes first, so that nothing below sees an Escape that is ignored.
        if (_lateEscapeFilter.Update(widgets.Search.FindModalLayer())) Controls.Input.Consume(Key.Escape);
        DropLostFocus();
        var navigation = widgets.FocusSearch.FindKeyboardNavigation();
        UpdateEnterFilter(navigation);
        if (FindEntryForKeys() is { } entry) HandleTyping(entry, navigation);
        else if (Controls.Input.HasButtonChanges) PressButtonOrMoveFocus(navigation);
    }

    private void UpdateEnterFilter(KeyboardNavigation? navigation)
    {
        var buttonForEnter = navigation?.FocusedButton ?? FindButton(static key => key == Key.Enter);
        _enterFilter.Update(buttonForEnter);
        if (Controls.WentDown(Key.Escape)) RecordAction(); // the buttons of the next page can be pressed immediately
    }

    private static void HandleTyping(TextEntry entry, KeyboardNavigation? navigation)
    {
        entry.Input.HandleTyping();
        // Text entries don't use these keys themselves.
        if (Controls.WentDown(Key.Up) || Controls.WentDown(Key.Down)) navigation?.MoveFocus();
    }

    private void PressButtonOrMoveFocus(KeyboardNavigation? navigation)
    {
        if (navigation?.TryPressFocusedButton() == true) return;
        if (FindButton(WentDown) is { } button) Press(button, button.Key, isFiltered: button.Key == Key.Enter);
        else navigation?.MoveFocus();
    }

    /// <summary>Presses the topmost button with a key that a text entry doesn't need. This is always intended, so not filtered.</summary>
    public bool TryPressButton(Key key)
    {
        if (FindButton(buttonKey => buttonKey == key) is not { } button) return false;
        Press(button, key, isFiltered: false);
        return true;
    }

    /// <summary>Returns the topmost button whose key meets a condition. Buttons behind a modal window don't count.</summary>
    private Button? FindButton(Predicate<Key> isKey)
    {
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.Length - 1; i >= 0; i--)
        {
            if (drawingOrder[i] is ScreenLayer layer && WidgetSearch.IsOpenModal(layer)) return null;
            if (drawingOrder[i] is not Button button || button.Key == Key.None || !isKey(button.Key)) continue;
            if (button.CanBePressed && WidgetSearch.IsOnScreen(button)) return button;
        }
        return null;
    }

    /// <summary>Records that the player has done something. Buttons that appear right afterwards can be pressed immediately.</summary>
    public void RecordAction() => _enterFilter.RecordAction();

    public void RecordFocus(Widget widget) => _enterFilter.RecordFocus(widget as Button);

    /// <summary>Clicks a button. One without a click handler is held down for as long as the key, like the buttons in a battle.</summary>
    /// <param name="isFiltered">Whether to ignore Enter and Space if the button has only just appeared.</param>
    public void Press(Button button, Key key, bool isFiltered)
    {
        Controls.Input.Consume(key);
        if (key == Key.Enter) Controls.Input.Consume(Key.PadEnter);
        if (key is not (Key.Enter or Key.Space)) RecordAction();
        else if (isFiltered && !_enterFilter.TryAcceptPress(button)) return;
        if (button.Clicked == null)
        {
            _heldButton.Press(button, key);
            return;
        }
        button.Invoke(button.Pressed);
        button.Invoke(button.Released);
        button.Click();
    }

    private static bool WentDown(Key key) => key == Key.Enter ? EnterWentDown() : Controls.WentDown(key);

    /// <summary>Whether one of the two Enter keys has gone down.</summary>
    public static bool EnterWentDown() => Controls.WentDown(Key.Enter) || Controls.WentDown(Key.PadEnter);

    /// <summary>The button that is held down by its key, if any.</summary>
    private sealed class HeldButton
    {
        private Button? _button;
        private Key _key;

        public void Press(Button button, Key key)
        {
            Release();
            (_button, _key) = (button, key);
            button.IsPressed = true;
            button.Invoke(button.Pressed);
        }

        /// <summary>Releases the button if its key was released, or if the button can't be reached any more.</summary>
        public void ReleaseWithKey(FocusSearch search)
        {
            if (_button != null && !(Controls.Input.IsHeld(_key) && search.IsReachable(_button))) Release();
        }

        private void Release()
        {
            if (_button is not { } button) return;
            _button = null;
            button.IsPressed = false;
            button.Invoke(button.Released);
        }
    }
}
