namespace Fenwaith.Engine;

// Decides which widget gets the keys: the focused text entry, the topmost window, or a button that a key is assigned to.
internal static partial class Widgets
{
    /// <summary>The text entry with the input focus. It gets no keys while a modal window is open on top of it.</summary>
    public static TextEntry? Focused { get; set; }

    private static readonly EnterFilter _enter = new();
    private static readonly LateEscape _lateEscape = new();

    /// <summary>The button that is being held down by a key, and that key.</summary>
    private static (Button Button, Key Key)? _heldByKey;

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
        if (Focused is { IsLive: false } or { IsGone: true }) Focused = null;
        if (Focused is not { } entry || Fade.IsFadingOutWith(entry.Node)) return null;
        var (own, keeper) = (entry.Node.GetAbove<ScreenLayer>(), FindModalLayer());
        return keeper == null || own == keeper || (own != null && IsAbove(own, keeper))
            ? entry
            : null;
    }

    private static void HandleKeys()
    {
        if (_heldByKey is var (held, by) && !(Controls.IsHeld(by) && IsReachable(held))) ReleaseHeldKey();
        if (_lateEscape.ShouldIgnore(FindModalLayer())) Controls.Consume(Key.Escape);
        var entry = FindFocusedEntry();
        var walk = FindKeyboardNavigation();
        _enter.Update(walk?.RingedButton ?? FindByKey(Key.Enter));
        if (Controls.WentDown(Key.Escape)) _enter.NoteAction(); // pages handle Escape themselves
        entry?.HandleTyping();
        if (!Controls.HasButtonChanges) return;
        if (entry != null)
        {
            // A text entry doesn't use these keys, so they move the focus.
            if (Controls.WentDown(Key.Up) || Controls.WentDown(Key.Down)) walk?.MoveFocus();
        }
        else if (walk?.PressCurrent() != true && !PressByKey(wanted: null)) walk?.MoveFocus();
    }

    /// <summary>
    /// Presses the topmost button that the given key is assigned to or, if it's null, the topmost one whose key has just gone down.
    /// </summary>
    public static bool PressByKey(Key? wanted)
    {
        if (FindByKey(wanted) is not { } button) return false;
        // When this is called from a text entry, Enter is always meant for the button.
        PressButton(button, button.Key, isFiltered: wanted == null && button.Key == Key.Enter);
        return true;
    }

    private static Button? FindByKey(Key? wanted)
    {
        for (var i = _drawn.Count - 1; i >= 0; i--)
        {
            if (_drawn[i] is ScreenLayer layer && IsOpenModal(layer)) return null;
            if (_drawn[i] is Button button && IsAssignedTo(button, wanted) && IsVisible(button)) return button;
        }
        return null;
    }

    private static bool IsAssignedTo(Button button, Key? wanted)
    {
        if (button.Key == Key.None || !button.CanBePressed) return false;
        return wanted == null ? WentDown(button.Key) : wanted == button.Key;
    }

    /// <summary>Records that the player has moved the keyboard focus to a widget.</summary>
    public static void NoteFocus(Widget stop) => _enter.NoteFocus(stop as Button);

    public static void PressButton(Button button, Key key, bool isFiltered = true)
    {
        Controls.Consume(key);
        if (key == Key.Enter) Controls.Consume(Key.PadEnter);
        if (key is not (Key.Enter or Key.Space)) _enter.NoteAction();
        else if (isFiltered && !_enter.Allows(button)) return;
        if (button.Clicked == null)
        {
            ReleaseHeldKey();
            (_heldByKey, button.IsPressed) = ((button, key), true);
            InvokeCallback(button, button.Pressed);
            return;
        }
        InvokeCallback(button, button.Pressed);
        InvokeCallback(button, button.Released);
        Click(button);
    }

    private static void ReleaseHeldKey()
    {
        if (_heldByKey is not var (button, _)) return;
        (_heldByKey, button.IsPressed) = (null, false);
        InvokeCallback(button, button.Released);
    }

    public static bool WentDown(Key key) => Controls.WentDown(key) || (key == Key.Enter && Controls.WentDown(Key.PadEnter));

    /// <summary>Whether a widget is visible on the screen. Panels that have slid off the screen are still live.</summary>
    private static bool IsVisible(Widget widget)
    {
        var (low, high) = (widget.Node.Area.Corner(0), widget.Node.Area.Corner(2));
        return high.X > 0 && high.Y > 0 && low.X < Screen.Width && low.Y < Screen.Height && Fade.IsVisibleEnough(widget.Node);
    }

    /// <summary>Returns the next text entry of the same layer or, with a step of -1, the previous one.</summary>
    public static TextEntry? FindNextEntry(TextEntry entry, int step)
    {
        var (layer, from) = (entry.Node.GetAbove<ScreenLayer>(), _drawn.IndexOf(entry));
        for (var i = from + step; i >= 0 && i < _drawn.Count && _drawn[i] is not ScreenLayer; i += step)
            if (_drawn[i] is TextEntry { IsLive: true } next
                && next.Node.GetAbove<ScreenLayer>() == layer && IsVisible(next))
                return next;
        return null;
    }

    private static void ResetKeys()
    {
        (Focused, _heldByKey) = (null, null);
        _enter.Reset();
        _lateEscape.Reset();
    }
}
