namespace Fenwaith.Engine;

/// <summary>Moves a focus ring from button to button with Tab and the arrow keys. Enter and Space press the button inside it.</summary>
public sealed class KeyboardNavigation : Component
{
    private readonly List<Widget> _focusableWidgets = [];

    /// <summary>Position of the pointer when the focus was last moved by keyboard. Once the pointer moves, the ring disappears.</summary>
    private Vector2 _pointerPositionAtFocus;

    /// <summary>The button inside the focus ring, or the text entry that was focused by keyboard.</summary>
    internal Widget? FocusedWidget { get; private set; }

    /// <summary>The button inside the focus ring, as long as the ring is visible.</summary>
    internal Button? FocusedButton =>
        FocusRing.IsOn && FocusedWidget is Button button && Search.IsReachable(button) ? button : null;

    /// <summary>The focus ring. It must be the last node of the layer, so that it's drawn on top.</summary>
    public required Node FocusRing { get; init; }
    public float Margin { get; set; } = 5;

    private static FocusSearch Search => Widgets.Current.FocusSearch;
    private static KeyPresses Presses => Widgets.Current.Keys.Presses;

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

    private Widget? FindNextWidget(Vector2 direction, bool isTabPressed)
    {
        var focusedWidget = Widgets.Current.Keys.FocusedEntry ?? FocusedWidget; // the pointer may have focused an entry since
        if (focusedWidget == null || !_focusableWidgets.Contains(focusedWidget)) return FindFirstWidget();
        return isTabPressed ? GetTabTarget(focusedWidget) : WidgetDirections.FindNext(_focusableWidgets, focusedWidget, direction);
    }

    private static float GetKeyAxis(Key negativeKey, Key positiveKey) =>
        (Controls.WentDown(positiveKey) ? 1 : 0) - (Controls.WentDown(negativeKey) ? 1 : 0);

    /// <summary>Returns the widget that gets the focus first: the main button, if there is one.</summary>
    private Widget? FindFirstWidget() =>
        _focusableWidgets.Find(static widget => widget is Button { Key: Key.Enter }) ?? _focusableWidgets.FirstOrDefault();

    /// <summary>Returns the widget to which Tab moves the focus: the next one or, with Shift, the previous one.</summary>
    private Widget GetTabTarget(Widget focusedWidget)
    {
        var isBackwards = Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);
        var (index, count) = (_focusableWidgets.IndexOf(focusedWidget), _focusableWidgets.Count);
        return _focusableWidgets[(index + (isBackwards ? -1 : 1) + count) % count];
    }

    private void FocusOn(Widget widget)
    {
        FocusedWidget = widget;
        _pointerPositionAtFocus = Controls.Pointer;
        Widgets.Current.Keys.FocusedEntry = null;
        (widget as TextEntry)?.Focus();
        Presses.EnterFilter.RecordFocus(widget as Button); // so that Enter can press it immediately
        widget.Node.GetAbove<ScrollArea>()?.ScrollIntoView(widget.Node);
    }
}

/// <summary>Finds the widget to which an arrow key moves the focus: the nearest one, with a preference for those straight ahead.</summary>
internal static class WidgetDirections
{
    private const float MinForwardDistance = 1; // pixels from which a widget counts as being in the direction of the arrow key

    // How much a pixel to the side counts, compared to a pixel straight ahead.
    private const float SideGapCost = 3; // in the gap between two widgets
    private const float SideOffsetCost = 0.5f; // in the distance between their centres

    public static Widget? FindNext(List<Widget> widgets, Widget from, Vector2 direction)
    {
        Widget? nextWidget = null;
        var lowestCost = float.PositiveInfinity;
        foreach (var widget in widgets)
        {
            var cost = GetCost(from, widget, direction);
            if (widget != from && cost < lowestCost) (nextWidget, lowestCost) = (widget, cost);
        }
        return nextWidget;
    }

    private static float GetCost(Widget from, Widget to, Vector2 direction)
    {
        var (fromMin, fromMax) = GetCorners(from);
        var (toMin, toMax) = GetCorners(to);
        var offset = (toMin + toMax - fromMin - fromMax) / 2;
        var forwardDistance = Vector2.Dot(offset, direction);
        if (forwardDistance < MinForwardDistance) return float.PositiveInfinity; // the widget is beside or behind the current one
        var sideAxis = direction.X == 0 ? Vector2.UnitX : Vector2.UnitY;
        var gapAfter = Vector2.Dot(toMin - fromMax, sideAxis);
        var gapBefore = Vector2.Dot(fromMin - toMax, sideAxis);
        var sideGap = MathF.Max(0, MathF.Max(gapAfter, gapBefore)); // 0 if the widgets overlap sideways
        var sideOffset = MathF.Abs(Vector2.Dot(offset, sideAxis));
        return forwardDistance + sideGap * SideGapCost + sideOffset * SideOffsetCost;
    }

    public static (Vector2 Min, Vector2 Max) GetCorners(Widget widget) => (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
}
