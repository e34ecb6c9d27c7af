namespace Fenwaith.Engine;

// Finds the widgets that keyboard navigation can reach: those that the pointer could press, and those that only have to be scrolled into
// view.
internal static partial class Widgets
{
    private const float MinFocusableWidth = 8;

    /// <summary>
    /// Returns the keyboard navigation of the topmost layer that has one. Returns null while the pointer is captured, because the keys
    /// control the vehicle then.
    /// </summary>
    public static KeyboardNavigation? FindKeyboardNavigation()
    {
        if (Controls.IsPointerCaptured) return null;
        for (var i = Layers.Count - 1; i >= 0; i--)
        {
            if (!Layers[i].IsLive || Fade.IsNodeFadingOut(Layers[i].Node)) continue;
            if (Layers[i].Node.Get<KeyboardNavigation>() is { IsLive: true } navigation) return navigation;
            if (IsOpenModal(Layers[i])) return null;
        }
        return null;
    }

    public static void FindFocusableWidgets(Node layer, List<Widget> results)
    {
        foreach (var component in _drawingOrder)
            if (component is Widget widget && widget.Node.GetAbove<ScreenLayer>()?.Node == layer
                && IsReachable(widget))
                results.Add(widget);
    }

    public static bool IsReachable(Widget widget)
    {
        if (widget is not (Button { CanBePressed: true } or TextEntry { IsLive: true })) return false;
        var (min, max) = (widget.Node.Area.Corner(0), widget.Node.Area.Corner(2));
        if (max.X - min.X < MinFocusableWidth) return false;
        var centre = (min + max) / 2;
        if (IsClippedAway(widget, centre)) return FindScrollArea(widget) != null && Fade.IsVisibleEnough(widget.Node);
        var topWidget = FindWidgetAt(centre);
        return topWidget != null && (topWidget == widget || FindButton(topWidget) == widget) && IsVisible(widget);
    }
}
