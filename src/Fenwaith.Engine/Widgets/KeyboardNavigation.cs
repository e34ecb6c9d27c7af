namespace Fenwaith.Engine;

/// <summary>Moves a focus ring from button to button with Tab and the arrow keys. Enter and Space press the button inside it.</summary>
public sealed class KeyboardNavigation : Component
{
    private readonly List<Widget> _focusableWidgets = [];

    /// <summary>Position of the pointer when the focus was last moved by keyboard.</summary>
    private Vector2 _pointerPosition;

    /// <summary>The button inside the focus ring, or the text entry that was focused by keyboard.</summary>
    internal Widget? FocusedWidget { get; private set; }

    /// <summary>The button inside the focus ring, as long as the ring is visible.</summary>
    internal Button? FocusedButton =>
        FocusRing.IsOn && FocusedWidget is Button button && Widgets.Current.FocusSearch.IsReachable(button) ? button : null;

    /// <summary>The focus ring. It must be the last node of the layer, so that it's drawn on top.</summary>
    public required Node FocusRing { get; init; }

    /// <summary>Space between the button and the focus ring.</summary>
    public float Margin { get; set; } = 5;

    public override void OnFrame()
    {
        if (FocusedWidget == null) return;
        if (Controls.Pointer != _pointerPosition || Controls.PointerIsDown()) FocusedWidget = null;
        FocusRing.IsOn = FocusedWidget is Button && Widgets.Current.FocusSearch.IsReachable(FocusedWidget);
        if (!FocusRing.IsOn) return;
        var (min, max) = WidgetDirections.GetCorners(FocusedWidget!);
        FocusRing.Position = new((min + max) / 2, 0);
        FocusRing.Area.Size = (max - min) / FocusRing.WorldScale.X + new Vector2(2 * Margin);
    }

    /// <returns>Whether Enter or Space has pressed the focused button.</returns>
    internal bool TryPressFocusedButton()
    {
        if (FocusedButton is not { } button) return false;
        if (WidgetKeys.WentDown(Key.Enter)) Widgets.Current.Keys.Press(button, Key.Enter);
        else if (WidgetKeys.WentDown(Key.Space)) Widgets.Current.Keys.Press(button, Key.Space);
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
        Widgets.Current.FocusSearch.FindFocusableWidgets(Node, _focusableWidgets);
        var focusedWidget = Widgets.Current.Keys.FocusedEntry ?? FocusedWidget;
        var focusedIndex = focusedWidget == null ? -1 : _focusableWidgets.IndexOf(focusedWidget);
        Widget? nextWidget;
        if (focusedIndex < 0) nextWidget = FindFirstWidget();
        else if (isTabPressed) nextWidget = GetNextWidget(focusedIndex);
        else nextWidget = WidgetDirections.FindNext(_focusableWidgets, _focusableWidgets[focusedIndex], direction);
        if (nextWidget != null) FocusOn(nextWidget);
    }

    private static float GetKeyAxis(Key negativeKey, Key positiveKey) =>
        (Controls.WentDown(positiveKey) ? 1 : 0) - (Controls.WentDown(negativeKey) ? 1 : 0);

    /// <summary>Returns the widget that gets the focus first: the main button, if there is one.</summary>
    private Widget? FindFirstWidget() =>
        _focusableWidgets.Find(static widget => widget is Button { Key: Key.Enter }) ?? _focusableWidgets.FirstOrDefault();

    /// <summary>Returns the widget to which Tab moves the focus: the next one or, with Shift, the previous one.</summary>
    private Widget GetNextWidget(int focusedIndex)
    {
        var isBackwards = Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);
        var step = isBackwards ? _focusableWidgets.Count - 1 : 1;
        return _focusableWidgets[(focusedIndex + step) % _focusableWidgets.Count];
    }

    private void FocusOn(Widget widget)
    {
        FocusedWidget = widget;
        _pointerPosition = Controls.Pointer;
        Widgets.Current.Keys.FocusedEntry = null;
        (widget as TextEntry)?.Focus();
        Widgets.Current.Keys.RecordFocus(widget);
        widget.Node.GetAbove<ScrollArea>()?.ScrollIntoView(widget.Node);
    }
}

/// <summary>Finds the widget to which an arrow key moves the focus.</summary>
internal static class WidgetDirections
{
    // Cost per pixel of a gap to the side. The focus moves to the button with the lowest cost, so a button straight ahead is preferred.
    private const float SideGapCost = 3;

    // Cost per pixel of sideways distance between the centres of two buttons.
    private const float SideOffsetCost = 0.5f;

    public static Widget? FindNext(List<Widget> widgets, Widget from, Vector2 direction)
    {
        var (nextWidget, lowestCost) = ((Widget?)null, float.PositiveInfinity);
        foreach (var widget in widgets)
        {
            var cost = GetCost(from, widget, direction);
            if (widget != from && cost < lowestCost) (nextWidget, lowestCost) = (widget, cost);
        }
        return nextWidget;
    }

    private static float GetCost(Widget from, Widget to, Vector2 direction)
    {
        var ((min, max), (toMin, toMax)) = (GetCorners(from), GetCorners(to));
        var offset = (toMin + toMax - min - max) / 2;
        var (forwardDistance, sideAxis) = (Vector2.Dot(offset, direction), direction.X == 0 ? Vector2.UnitX : Vector2.UnitY);
        if (forwardDistance < 1) return float.PositiveInfinity;
        var gap = MathF.Max(0, MathF.Max(Vector2.Dot(toMin - max, sideAxis), Vector2.Dot(min - toMax, sideAxis)));
        return forwardDistance + gap * SideGapCost + MathF.Abs(Vector2.Dot(offset, sideAxis)) * SideOffsetCost;
    }

    public static (Vector2 Min, Vector2 Max) GetCorners(Widget widget) => (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
}
