namespace Fenwaith.Engine;

/// <summary>Moves a focus ring between buttons with Tab and the arrow keys. Enter or Space presses one.</summary>
public sealed class KeyboardNavigation : Component
{
    private readonly List<Widget> _focusableWidgets = [];

    /// <summary>Position of the pointer when the focus was last moved. The ring disappears once it moves.</summary>
    private Vector2 _pointerPositionAtFocus;

    /// <summary>The focus ring. It must be the last node of the layer, so that it's drawn on top.</summary>
    public required Node FocusRing { get; init; }
    public float Margin { get; set; } = 5;

    /// <summary>The button inside the focus ring, or the text entry that was focused by keyboard.</summary>
    internal Widget? FocusedWidget { get; private set; }

    /// <summary>The button inside the focus ring, as long as the ring is visible.</summary>
    internal Button? FocusedButton =>
        FocusRing.IsOn && FocusedWidget is Button button && Search.IsReachable(button) ? button : null;

    private static FocusSearch Search => Widgets.Current.FocusSearch;
    private static KeyPresses Presses => Widgets.Current.Keys.Presses;

    /// <summary>Moves the focus if Tab or an arrow key has gone down.</summary>
    internal void MoveFocus()
    {
        Vector2 direction = new(GetKeyAxis(Key.Left, Key.Right), GetKeyAxis(Key.Down, Key.Up));
        var isTabPressed = Controls.WentDown(Key.Tab);
        if (direction == default && !isTabPressed) return;
        _focusableWidgets.Clear();
        Search.FindFocusableWidgets(Node, _focusableWidgets);
        if (FindNextWidget(direction, isTabPressed) is { } nextWidget) FocusOn(nextWidget);
    }

    private static float GetKeyAxis(Key negativeKey, Key positiveKey) =>
        (Controls.WentDown(positiveKey) ? 1 : 0) - (Controls.WentDown(negativeKey) ? 1 : 0);

    private Widget? FindNextWidget(Vector2 direction, bool isTabPressed)
    {
        // Continue from the text entry with the focus, which the player may have clicked since.
        var focusedWidget = Widgets.Current.Keys.FocusedEntry ?? FocusedWidget;
        if (focusedWidget == null || !_focusableWidgets.Contains(focusedWidget)) return FindFirstWidget();
        if (isTabPressed) return GetTabTarget(focusedWidget);
        return WidgetDirections.FindNext(_focusableWidgets, focusedWidget, direction);
    }

    /// <summary>Returns the widget that gets the focus first: the main button, if there is one.</summary>
    private Widget? FindFirstWidget() =>
        _focusableWidgets.Find(static widget => widget is Button { Key: Key.Enter })
        ?? _focusableWidgets.FirstOrDefault();

    /// <summary>Returns the widget that Tab selects: the next one or, with Shift, the previous one.</summary>
    private Widget GetTabTarget(Widget focusedWidget)
    {
        var step = WidgetKeys.ShiftIsDown() ? -1 : 1;
        var (index, count) = (_focusableWidgets.IndexOf(focusedWidget), _focusableWidgets.Count);
        return _focusableWidgets[(index + step + count) % count]; // continues at the other end of the list
    }

    private void FocusOn(Widget widget)
    {
        FocusedWidget = widget;
        _pointerPositionAtFocus = Controls.Pointer;
        Widgets.Current.Keys.FocusedEntry = null; // the previous text entry gets no more keys
        (widget as TextEntry)?.Focus();
        Presses.EnterFilter.RecordFocus(widget as Button); // so that Enter can press it immediately
        widget.Node.GetAbove<ScrollArea>()?.ScrollIntoView(widget.Node);
    }

    /// <summary>Draws the ring around the focused button, or hides it once the player uses the pointer.</summary>
    public override void OnFrame()
    {
        if (FocusedWidget == null) return;
        var isPointerInUse = Controls.Pointer != _pointerPositionAtFocus || Controls.PointerIsDown();
        if (isPointerInUse) FocusedWidget = null;
        var button = FocusedWidget as Button;
        FocusRing.IsOn = button != null && Search.IsReachable(button);
        if (FocusRing.IsOn) PlaceFocusRing(button!);
    }

    private void PlaceFocusRing(Button button)
    {
        var (min, max) = WidgetDirections.GetCorners(button);
        FocusRing.Position = new((min + max) / 2, 0);
        FocusRing.Area.Size = (max - min) / FocusRing.WorldScale.X + new Vector2(2 * Margin);
    }

    /// <returns>Whether Enter or Space has pressed the focused button.</returns>
    internal bool TryPressFocusedButton()
    {
        if (FocusedButton is not { } button) return false;
        if (WidgetKeys.EnterWentDown()) Presses.PressIfExpected(button, Key.Enter);
        else if (Controls.WentDown(Key.Space)) Presses.PressIfExpected(button, Key.Space);
        else return false;
        return true;
    }
}
