namespace Fenwaith.Engine;

// Decides which widget gets the keys: the focused text entry, the topmost window, or a button that a key is assigned to.
internal static partial class Widgets
{
    /// <summary>The text entry with the input focus. It gets no keys while a modal window is open on top of it.</summary>
    public static TextEntry? FocusedEntry { get; set; }

    private static readonly EnterFilter _enterFilter = new();
    private static readonly LateEscapeFilter _lateEscape = new();

    /// <summary>The button that is being held down by a key, and that key.</summary>
    private static (Button Button, Key Key)? _buttonHeldByKey;

    /// <summary>Returns the topmost modal window, or null if none is open.</summary>
    public static ScreenLayer? FindModalLayer()
    {
        for (var i = Layers.Count - 1; i >= 0; i--)
            if (IsOpenModal(Layers[i])) return Layers[i];
        return null;
    }

    private static bool IsOpenModal(ScreenLayer layer) =>
        layer is { IsModal: true, IsLive: true } && layer.Node.Get<Fade>() is not { IsFadingOut: true };

    public static TextEntry? FindFocusedEntry()
    {
        if (FocusedEntry is { IsLive: false } or { IsGone: true }) FocusedEntry = null;
        if (FocusedEntry is not { } entry || Fade.IsNodeFadingOut(entry.Node)) return null;
        var (entryLayer, modalLayer) = (entry.Node.GetAbove<ScreenLayer>(), FindModalLayer());
        return modalLayer == null || entryLayer == modalLayer || (entryLayer != null && IsLayerAbove(entryLayer, modalLayer))
            ? entry
            : null;
    }

    private static void HandleKeys()
    {
        if (_buttonHeldByKey is var (button, key) && !(Controls.IsHeld(key) && IsReachable(button))) ReleaseHeldKey();
        if (_lateEscape.ShouldIgnore(FindModalLayer())) Controls.Consume(Key.Escape);
        var entry = FindFocusedEntry();
        var navigation = FindKeyboardNavigation();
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
        for (var i = _drawingOrder.Count - 1; i >= 0; i--)
        {
            if (_drawingOrder[i] is ScreenLayer layer && IsOpenModal(layer)) return null;
            if (_drawingOrder[i] is Button button && IsAssignedTo(button, key) && IsVisible(button)) return button;
        }
        return null;
    }

    private static bool IsAssignedTo(Button button, Key? key)
    {
        if (button.Key == Key.None || !button.CanBePressed) return false;
        return key == null ? WentDown(button.Key) : key == button.Key;
    }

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
            InvokeCallback(button, button.Pressed);
            return;
        }
        InvokeCallback(button, button.Pressed);
        InvokeCallback(button, button.Released);
        Click(button);
    }

    private static void ReleaseHeldKey()
    {
        if (_buttonHeldByKey is not var (button, _)) return;
        (_buttonHeldByKey, button.IsPressed) = (null, false);
        InvokeCallback(button, button.Released);
    }

    public static bool WentDown(Key key) => Controls.WentDown(key) || (key == Key.Enter && Controls.WentDown(Key.PadEnter));

    /// <summary>Whether a widget is visible on the screen. Panels that have slid off the screen are still live.</summary>
    private static bool IsVisible(Widget widget)
    {
        var (min, max) = (widget.Node.Area.Corner(0), widget.Node.Area.Corner(2));
        return max.X > 0 && max.Y > 0 && min.X < Screen.Width && min.Y < Screen.Height && Fade.IsVisibleEnough(widget.Node);
    }

    /// <summary>Returns the next text entry of the same layer or, with a step of -1, the previous one.</summary>
    public static TextEntry? FindNextEntry(TextEntry entry, int step)
    {
        var (layer, startIndex) = (entry.Node.GetAbove<ScreenLayer>(), _drawingOrder.IndexOf(entry));
        for (var i = startIndex + step; i >= 0 && i < _drawingOrder.Count && _drawingOrder[i] is not ScreenLayer; i += step)
            if (_drawingOrder[i] is TextEntry { IsLive: true } next
                && next.Node.GetAbove<ScreenLayer>() == layer && IsVisible(next))
                return next;
        return null;
    }

    private static void ResetKeys()
    {
        (FocusedEntry, _buttonHeldByKey) = (null, null);
        _enterFilter.Reset();
        _lateEscape.Reset();
    }
}
