namespace Fenwaith.Engine;

// Finds the widgets that keyboard navigation can reach: those that the pointer could press, and those that only have to be scrolled into
// view.
internal static partial class Widgets
{
    private const float MinStopWidth = 8;

    /// <summary>
    /// Returns the keyboard navigation of the topmost layer that has one. Returns null while the pointer is captured, because the keys
    /// control the vehicle then.
    /// </summary>
    public static KeyboardNavigation? FindKeyboardNavigation()
    {
        if (Controls.IsPointerCaptured) return null;
        for (var i = Layers.Count - 1; i >= 0; i--)
        {
            if (!Layers[i].IsLive || Fade.IsFadingOutWith(Layers[i].Node)) continue;
            if (Layers[i].Node.Get<KeyboardNavigation>() is { IsLive: true } walk) return walk;
            if (IsOpenModal(Layers[i])) return null;
        }
        return null;
    }

    public static void CollectStops(Node layer, List<Widget> stops)
    {
        foreach (var part in _drawn)
            if (part is Widget widget && widget.Node.GetAbove<ScreenLayer>()?.Node == layer
                && IsReachable(widget))
                stops.Add(widget);
    }

    public static bool IsReachable(Widget widget)
    {
        if (widget is not (Button { CanBePressed: true } or TextEntry { IsLive: true })) return false;
        var (low, high) = (widget.Node.Area.Corner(0), widget.Node.Area.Corner(2));
        if (high.X - low.X < MinStopWidth) return false;
        var middle = (low + high) / 2;
        if (IsClippedAway(widget, middle)) return ScrollAreaOf(widget) != null && Fade.IsVisibleEnough(widget.Node);
        var top = FindWidgetAt(middle);
        return top != null && (top == widget || ButtonOf(top) == widget) && IsVisible(widget);
    }
}
