namespace Fenwaith.Engine;

/// <summary>Finds the window that gets the input, and widgets by their position in the last frame.</summary>
internal sealed class WidgetSearch(Widgets widgets)
{
    /// <summary>Returns the topmost modal window, or null if none is open.</summary>
    public ScreenLayer? FindModalLayer()
    {
        for (var i = widgets.Layers.Length - 1; i >= 0; i--)
            if (widgets.Layers[i].IsOpenWindow) return widgets.Layers[i];
        return null;
    }

    /// <summary>Whether a component belongs to a window or to a layer in front of it. Nothing is in front of a closed window.</summary>
    public bool IsInFront(Component component, ScreenLayer window)
    {
        var layer = component.Node.GetAbove<ScreenLayer>();
        if (layer == null) return false;
        if (layer == window) return true;
        var windowIndex = widgets.Layers.IndexOf(window);
        return windowIndex >= 0 && widgets.Layers.IndexOf(layer) > windowIndex;
    }

    public Button? FindButtonAt(Vector2 pixel) => FindButton(FindPointerTarget(pixel));

    /// <summary>Like <see cref="FindWidgetAt"/>, but returns null while the pointer is captured.</summary>
    public Widget? FindPointerTarget(Vector2 pixel) => Controls.IsPointerCaptured ? null : FindWidgetAt(pixel);

    /// <summary>Returns the topmost widget at a pixel that reacts to the pointer or blocks it.</summary>
    public Widget? FindWidgetAt(Vector2 pixel)
    {
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.Length - 1; i >= 0; i--)
        {
            // This window's own widgets come after it, and weren't hit. Those behind it can't be pressed.
            if (drawingOrder[i] is ScreenLayer { IsOpenWindow: true }) return null;
            if (drawingOrder[i] is not Widget { IsLive: true } widget) continue;
            if (HandlesPointer(widget) && widget.IsVisibleAt(pixel)) return widget;
        }
        return null;
    }

    private static bool HandlesPointer(Widget widget) => widget switch
    {
        // Smaller buttons are invisible, and only there for their key.
        Button button => button.CanBePressed && button.Node.Area.Size.X >= 1,
        TextEntry or ScrollArea => true,
        _ => widget.BlocksPointer,
    };

    /// <summary>Returns the button that a widget belongs to: the one on its own node, or the nearest one above it.</summary>
    public static Button? FindButton(Widget? widget)
    {
        if (widget is null or TextEntry or ScrollArea) return null;
        return widget.Node.GetAbove<Button>() is { CanBePressed: true } button ? button : null;
    }

    /// <summary>Returns the nearest area around a widget that has anything to scroll, or null.</summary>
    public static ScrollArea? FindScrollArea(Widget? widget)
    {
        var area = widget?.Node.GetAbove<ScrollArea>();
        while (area is { CanScroll: false }) area = area.Node.Parent?.GetAbove<ScrollArea>();
        return area;
    }
}
