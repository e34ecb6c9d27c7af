namespace Fenwaith.Engine;

/// <summary>
/// Keyboard navigation for a layer. Tab and the arrow keys move a focus ring from button to button; Enter and Space press the button inside
/// it. The ring disappears when the pointer is used. A key that is assigned to a button presses it directly.
/// </summary>
public sealed class KeyboardNavigation : Component
{
    private readonly List<Widget> _focusableWidgets = [];
    private Vector2 _pointerPosition;

    /// <summary>The button inside the focus ring, or the text entry that was focused by keyboard.</summary>
    internal Widget? FocusedWidget { get; private set; }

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

    internal void MoveFocus()
    {
        var direction = GetKeyAxis(Key.Right, Key.Left) * Vector2.UnitX + GetKeyAxis(Key.Up, Key.Down) * Vector2.UnitY;
        var isTabPressed = Controls.WentDown(Key.Tab);
        if (direction == default && !isTabPressed) return;
        _focusableWidgets.Clear();
        Widgets.Current.FocusSearch.FindFocusableWidgets(Node, _focusableWidgets);
        if (FindNextWidget(direction, isTabPressed) is { } widget) FocusOn(widget);
    }

    private Widget? FindNextWidget(Vector2 direction, bool isTabPressed)
    {
        var startIndex = _focusableWidgets.IndexOf(Widgets.Current.Keys.FocusedEntry ?? FocusedWidget!);
        if (startIndex < 0) // nothing has the focus yet, so begin with the main button
            return _focusableWidgets.Find(static widget => widget is Button { Key: Key.Enter }) ?? _focusableWidgets.FirstOrDefault();
        if (!isTabPressed) return WidgetDirections.FindNext(_focusableWidgets, _focusableWidgets[startIndex], direction);
        var isBackwards = Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);
        return _focusableWidgets[(startIndex + (isBackwards ? _focusableWidgets.Count - 1 : 1)) % _focusableWidgets.Count];
    }

    private static float GetKeyAxis(Key positiveKey, Key negativeKey) =>
        (Controls.WentDown(positiveKey) ? 1 : 0) - (Controls.WentDown(negativeKey) ? 1 : 0);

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
