namespace Fenwaith.Engine;

/// <summary>Finds the widgets that the player can reach with the keyboard.</summary>
internal sealed class FocusSearch(Widgets widgets)
{
    /// <summary>Widgets that are narrower than this number of logical pixels can't get the focus.</summary>
    private const float MinFocusableWidth = 8;

    /// <summary>Returns the next text entry of the same layer or, with a step of -1, the previous one.</summary>
    public TextEntry? FindNextEntry(TextEntry entry, int step)
    {
        var layer = entry.Node.GetAbove<ScreenLayer>();
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.IndexOf(entry) + step; i >= 0 && i < drawingOrder.Length; i += step)
        {
            if (drawingOrder[i] is ScreenLayer) return null;
            if (drawingOrder[i] is not TextEntry { IsLive: true } next) continue;
            if (next.Node.GetAbove<ScreenLayer>() == layer && next.IsOnScreen) return next;
        }
        return null;
    }

    /// <summary>Like <see cref="FindNextEntry"/>, but continues at the other end. Returns the same entry if there is no other.</summary>
    public TextEntry FindNextEntryInCircle(TextEntry entry, int step)
    {
        if (FindNextEntry(entry, step) is { } next) return next;
        var lastEntry = entry;
        while (FindNextEntry(lastEntry, -step) is { } previous) lastEntry = previous;
        return lastEntry;
    }

    /// <summary>Returns the topmost keyboard navigation, or null while the pointer is captured and the keys control the vehicle.</summary>
    public KeyboardNavigation? FindKeyboardNavigation()
    {
        if (Controls.IsPointerCaptured) return null;
        for (var i = widgets.Layers.Length - 1; i >= 0; i--)
        {
            var layer = widgets.Layers[i];
            if (!layer.IsLive || Fade.IsNodeFadingOut(layer.Node)) continue;
            if (layer.Node.Get<KeyboardNavigation>() is { IsLive: true } navigation) return navigation;
            if (layer.IsOpenWindow) return null;
        }
        return null;
    }

    public void FindFocusableWidgets(Node layer, List<Widget> results)
    {
        foreach (var component in widgets.DrawingOrder)
            if (component is Widget widget && widget.Node.GetAbove<ScreenLayer>()?.Node == layer && IsReachable(widget))
                results.Add(widget);
    }

    /// <summary>Whether a widget can get the keyboard focus: it's visible and uncovered, or can be scrolled into view.</summary>
    public bool IsReachable(Widget widget)
    {
        if (widget is not (Button { CanBePressed: true } or TextEntry { IsLive: true })) return false;
        var (min, max) = (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
        if (max.X - min.X < MinFocusableWidth) return false;
        var centre = (min + max) / 2;
        if (widget.IsClippedAway(centre))
            return WidgetSearch.FindScrollArea(widget) != null && Fade.IsOpaqueEnough(widget.Node);
        var topWidget = widgets.Search.FindWidgetAt(centre);
        var isOnTop = topWidget != null && (topWidget == widget || WidgetSearch.FindButton(topWidget) == widget);
        return isOnTop && widget.IsOnScreen;
    }
}
