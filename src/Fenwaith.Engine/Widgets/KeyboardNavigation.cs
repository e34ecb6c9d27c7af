namespace Fenwaith.Engine;

/// <summary>
/// Keyboard navigation for a layer. Tab and the arrow keys move a focus ring from button to button; Enter and Space press the button inside
/// it. The ring disappears when the pointer is used. A key that is assigned to a button presses it directly.
/// </summary>
public sealed class KeyboardNavigation : Component
{
    // The next button is the one with the lowest cost. A gap to the side costs this much per pixel, so that a button straight ahead is
    // preferred to a closer one off to the side.
    private const float CostAside = 3;

    // Cost per pixel of sideways distance between the centres of two buttons.
    private const float CostOffMiddle = 0.5f;

    private readonly List<Widget> _stops = [];
    private Vector2 _pointer;

    /// <summary>The button inside the focus ring, or the text entry that was focused by keyboard.</summary>
    internal Widget? Current { get; private set; }

    internal Button? RingedButton => Ring.IsOn && Current is Button button && Widgets.IsReachable(button) ? button : null;

    /// <summary>The focus ring. It must be the last node of the layer, so that it's drawn on top.</summary>
    public required Node Ring { get; init; }

    /// <summary>Space between the button and the focus ring.</summary>
    public float Margin { get; set; } = 5;

    public override void Frame()
    {
        if (Current == null) return;
        if (Controls.Pointer != _pointer || Controls.PointerIsDown()) Current = null;
        Ring.IsOn = Current is Button && Widgets.IsReachable(Current);
        if (!Ring.IsOn) return;
        var (low, high) = Corners(Current!);
        Ring.Position = new((low + high) / 2, 0);
        Ring.Area.Size = (high - low) / Ring.WorldScale.X + new Vector2(2 * Margin);
    }

    /// <returns>Whether Enter or Space has pressed the focused button.</returns>
    internal bool PressCurrent()
    {
        if (RingedButton is not { } button) return false;
        if (Widgets.WentDown(Key.Enter)) Widgets.PressButton(button, Key.Enter);
        else if (Widgets.WentDown(Key.Space)) Widgets.PressButton(button, Key.Space);
        else return false;
        return true;
    }

    internal void MoveFocus()
    {
        var way = KeyAxis(Key.Right, Key.Left) * Vector2.UnitX + KeyAxis(Key.Up, Key.Down) * Vector2.UnitY;
        var isTab = Controls.WentDown(Key.Tab);
        if (way == default && !isTab) return;
        _stops.Clear();
        Widgets.CollectStops(Node, _stops);
        var from = _stops.IndexOf(Widgets.Focused ?? Current!);
        if (from < 0)
            FocusOn(_stops.Find(static stop => stop is Button { Key: Key.Enter }) ?? _stops.FirstOrDefault());
        else if (isTab)
        {
            var isBack = Controls.IsDown(Key.LeftShift) || Controls.IsDown(Key.RightShift);
            FocusOn(_stops[(from + (isBack ? _stops.Count - 1 : 1)) % _stops.Count]);
        }
        else FocusOn(FindNext(_stops[from], way));
    }

    private static float KeyAxis(Key forth, Key back) =>
        (Controls.WentDown(forth) ? 1 : 0) - (Controls.WentDown(back) ? 1 : 0);

    private void FocusOn(Widget? stop)
    {
        if (stop == null) return;
        Current = stop;
        _pointer = Controls.Pointer;
        Widgets.Focused = null;
        (stop as TextEntry)?.Focus();
        Widgets.NoteFocus(stop);
        stop.Node.GetAbove<ScrollArea>()?.ScrollIntoView(stop.Node);
    }

    private Widget? FindNext(Widget from, Vector2 way)
    {
        var (next, least) = ((Widget?)null, float.PositiveInfinity);
        foreach (var stop in _stops)
        {
            var cost = Cost(from, stop, way);
            if (stop != from && cost < least) (next, least) = (stop, cost);
        }
        return next;
    }

    private static float Cost(Widget from, Widget to, Vector2 way)
    {
        var ((low, high), (toLow, toHigh)) = (Corners(from), Corners(to));
        var between = (toLow + toHigh - low - high) / 2;
        var (ahead, aside) = (Vector2.Dot(between, way), way.X == 0 ? Vector2.UnitX : Vector2.UnitY);
        if (ahead < 1) return float.PositiveInfinity;
        var gap = MathF.Max(0, MathF.Max(Vector2.Dot(toLow - high, aside), Vector2.Dot(low - toHigh, aside)));
        return ahead + gap * CostAside + MathF.Abs(Vector2.Dot(between, aside)) * CostOffMiddle;
    }

    private static (Vector2 Low, Vector2 High) Corners(Widget widget) => (widget.Node.Area.Corner(0), widget.Node.Area.Corner(2));
}
