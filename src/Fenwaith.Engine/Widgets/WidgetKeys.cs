namespace Fenwaith.Engine;

/// <summary>
/// Decides which widget gets the keys: the focused text entry, the topmost window, or a button that a key is assigned to.
/// </summary>
internal sealed class WidgetKeys(Widgets widgets)
{
    private readonly EnterFilter _enterFilter = new();
    private readonly LateEscapeFilter _lateEscape = new();

    private readonly KeyPress _press = new();

    /// <summary>The text entry with the input focus. It gets no keys while a modal window is open on top of it.</summary>
    public TextEntry? FocusedEntry { get; set; }

    /// <summary>Returns the text entry that gets the keys, or null if there is none.</summary>
    public TextEntry? FindFocusedEntry()
    {
        if (FocusedEntry is { IsLive: false } or { IsGone: true }) FocusedEntry = null;
        if (FocusedEntry is not { } entry || Fade.IsNodeFadingOut(entry.Node)) return null;
        var modalLayer = widgets.Search.FindModalLayer();
        if (modalLayer == null) return entry;
        var entryLayer = entry.Node.GetAbove<ScreenLayer>();
        var isInFront = entryLayer == modalLayer || (entryLayer != null && widgets.Search.IsLayerAbove(entryLayer, modalLayer));
        return isInFront ? entry : null;
    }

    public void Update()
    {
        _press.EndIfReleased(widgets.FocusSearch);
        if (_lateEscape.Update(widgets.Search.FindModalLayer())) Controls.Input.Consume(Key.Escape);
        var entry = FindFocusedEntry();
        var navigation = widgets.FocusSearch.FindKeyboardNavigation();
        _enterFilter.Update(navigation?.FocusedButton ?? FindButton(Key.Enter));
        if (Controls.WentDown(Key.Escape)) _enterFilter.RecordAction(); // the buttons of the next page can be pressed immediately
        entry?.Input.HandleTyping();
        if (!Controls.Input.HasButtonChanges) return;
        var canMoveFocus = entry == null
            ? navigation?.TryPressFocusedButton() != true && !TryPressButton()
            : Controls.WentDown(Key.Up) || Controls.WentDown(Key.Down); // text entries don't use these keys themselves
        if (canMoveFocus) navigation?.MoveFocus();
    }

    /// <summary>Presses the topmost button whose key has just gone down.</summary>
    private bool TryPressButton()
    {
        if (FindButton(key: null) is not { } button) return false;
        Press(button, button.Key, isFiltered: button.Key == Key.Enter);
        return true;
    }

    /// <summary>
    /// Presses the topmost button that a key is assigned to. Called by text entries that don't need the key, so it is always meant for this
    /// button, and isn't filtered.
    /// </summary>
    public bool TryPressButton(Key key)
    {
        if (FindButton(key) is not { } button) return false;
        Press(button, key, isFiltered: false);
        return true;
    }

    /// <param name="key">The button's key, or null for any key that has just gone down.</param>
    private Button? FindButton(Key? key)
    {
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.Length - 1; i >= 0; i--)
        {
            if (drawingOrder[i] is ScreenLayer layer && WidgetSearch.IsOpenModal(layer)) return null;
            if (drawingOrder[i] is Button button && IsAssignedTo(button, key) && WidgetSearch.IsVisible(button)) return button;
        }
        return null;
    }

    private static bool IsAssignedTo(Button button, Key? key)
    {
        if (button.Key == Key.None || !button.CanBePressed) return false;
        return key == null ? WentDown(button.Key) : key == button.Key;
    }

    /// <summary>Records that the player has done something. Buttons that appear right afterwards can be pressed immediately.</summary>
    public void RecordAction() => _enterFilter.RecordAction();

    /// <summary>Records that the player has moved the keyboard focus to a widget.</summary>
    public void RecordFocus(Widget widget) => _enterFilter.RecordFocus(widget as Button);

    /// <param name="isFiltered">Whether to ignore Enter and Space if the button has only just appeared.</param>
    public void Press(Button button, Key key, bool isFiltered = true)
    {
        Controls.Input.Consume(key);
        if (key == Key.Enter) Controls.Input.Consume(Key.PadEnter);
        if (key is not (Key.Enter or Key.Space)) _enterFilter.RecordAction();
        else if (isFiltered && !_enterFilter.TryAcceptPress(button)) return;
        if (button.Clicked == null)
        {
            _press.Begin(button, key);
            return;
        }
        button.Invoke(button.Pressed);
        button.Invoke(button.Released);
        button.Click();
    }

    /// <summary>Whether a key has gone down. Enter can also be the one on the number pad.</summary>
    public static bool WentDown(Key key) => Controls.WentDown(key) || (key == Key.Enter && Controls.WentDown(Key.PadEnter));
}
