namespace Fenwaith.Engine;

/// <summary>
/// Decides which widget gets the keys: the focused text entry, the topmost window, or a button that a key is assigned to.
/// </summary>
internal static class WidgetKeys
{
    /// <summary>The text entry with the input focus. It gets no keys while a modal window is open on top of it.</summary>
    public static TextEntry? FocusedEntry { get; set; }

    private static readonly EnterFilter _enterFilter = new();
    private static readonly LateEscapeFilter _lateEscape = new();

    /// <summary>The button that is being held down by a key, and that key.</summary>
    private static (Button Button, Key Key)? _buttonHeldByKey;

    public static TextEntry? FindFocusedEntry()
    {
        if (FocusedEntry is { IsLive: false } or { IsGone: true }) FocusedEntry = null;
        if (FocusedEntry is not { } entry || Fade.IsNodeFadingOut(entry.Node)) return null;
        var (entryLayer, modalLayer) = (entry.Node.GetAbove<ScreenLayer>(), WidgetSearch.FindModalLayer());
        return modalLayer == null || entryLayer == modalLayer || (entryLayer != null && WidgetSearch.IsLayerAbove(entryLayer, modalLayer))
            ? entry
            : null;
    }

    public static void Update()
    {
        if (_buttonHeldByKey is var (button, key) && !(Controls.IsHeld(key) && WidgetSearch.IsReachable(button))) ReleaseHeldKey();
        if (_lateEscape.ShouldIgnore(WidgetSearch.FindModalLayer())) Controls.Consume(Key.Escape);
        var entry = FindFocusedEntry();
        var navigation = WidgetSearch.FindKeyboardNavigation();
        _enterFilter.Update(navigation?.FocusedButton ?? FindButtonByKey(Key.Enter));
        if (Controls.WentDown(Key.Escape)) _enterFilter.RecordAction(); // the buttons of the next page can be pressed immediately
        entry?.HandleTyping();
        if (!Controls.HasButtonChanges) return;
        if (entry != null)
        {
            // Text entries don't use the up and down keys, so these move the focus to another widget.
            if (Controls.WentDown(Key.Up) || Controls.WentDown(Key.Down)) navigation?.MoveFocus();
        }
        else if (navigation?.PressFocusedButton() != true && !PressButtonByKey(key: null)) navigation?.MoveFocus();
    }

    /// <summary>
    /// Presses the topmost button that the given key is assigned to. If the key is null, uses any key that has just gone down.
    /// </summary>
    public static bool PressButtonByKey(Key? key)
    {
        if (FindButtonByKey(key) is not { } button) return false;
        // Don't filter a key that comes from a text entry, because it is always meant for this button.
        PressButton(button, button.Key, isFiltered: key == null && button.Key == Key.Enter);
        return true;
    }

    private static Button? FindButtonByKey(Key? key)
    {
        for (var i = Widgets.DrawingOrder.Count - 1; i >= 0; i--)
        {
            if (Widgets.DrawingOrder[i] is ScreenLayer layer && WidgetSearch.IsOpenModal(layer)) return null;
            if (Widgets.DrawingOrder[i] is Button button && IsAssignedTo(button, key) && WidgetSearch.IsVisible(button)) return button;
        }
        return null;
    }

    private static bool IsAssignedTo(Button button, Key? key)
    {
        if (button.Key == Key.None || !button.CanBePressed) return false;
        return key == null ? WentDown(button.Key) : key == button.Key;
    }

    /// <summary>Records that the player has done something. Buttons that appear right afterwards can be pressed immediately.</summary>
    public static void RecordAction() => _enterFilter.RecordAction();

    /// <summary>Records that the player has moved the keyboard focus to a widget.</summary>
    public static void RecordFocus(Widget widget) => _enterFilter.RecordFocus(widget as Button);

    public static void PressButton(Button button, Key key, bool isFiltered = true)
    {
        Controls.Consume(key);
        if (key == Key.Enter) Controls.Consume(Key.PadEnter);
        if (key is not (Key.Enter or Key.Space)) _enterFilter.RecordAction();
        else if (isFiltered && !_enterFilter.AllowsPress(button)) return;
        if (button.Clicked == null)
        {
            ReleaseHeldKey();
            (_buttonHeldByKey, button.IsPressed) = ((button, key), true);
            button.Invoke(button.Pressed);
            return;
        }
        button.Invoke(button.Pressed);
        button.Invoke(button.Released);
        button.Click();
    }

    private static void ReleaseHeldKey()
    {
        if (_buttonHeldByKey is not var (button, _)) return;
        (_buttonHeldByKey, button.IsPressed) = (null, false);
        button.Invoke(button.Released);
    }

    public static bool WentDown(Key key) => Controls.WentDown(key) || (key == Key.Enter && Controls.WentDown(Key.PadEnter));

    public static void Reset()
    {
        (FocusedEntry, _buttonHeldByKey) = (null, null);
        _enterFilter.Reset();
        _lateEscape.Reset();
    }
}
