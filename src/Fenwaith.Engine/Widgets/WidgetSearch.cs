namespace Fenwaith.Engine;

/// <summary>Finds the window that gets the input, and widgets by their position in the last frame.</summary>
internal sealed class WidgetSearch(Widgets widgets)
{
    /// <summary>Returns the topmost modal window, or null if none is open.</summary>
    public ScreenLayer? FindModalLayer()
    {
        for (var i = widgets.Layers.Length - 1; i >= 0; i--)
            if (IsOpenModal(widgets.Layers[i])) return widgets.Layers[i];
        return null;
    }

    public static bool IsOpenModal(ScreenLayer layer) =>
        layer is { IsModal: true, IsLive: true } && layer.Node.Get<Fade>() is not { IsFadingOut: true };

    /// <summary>Whether a layer is in front of another one that is still live.</summary>
    public bool IsLayerAbove(ScreenLayer layer, ScreenLayer other)
    {
        var otherIndex = widgets.Layers.IndexOf(other);
        return otherIndex >= 0 && widgets.Layers.IndexOf(layer) > otherIndex;
    }

    /// <summary>Returns the topmost widget at a pixel that reacts to the pointer or blocks it.</summary>
    public Widget? FindWidgetAt(Vector2 pixel)
    {
        var drawingOrder = widgets.DrawingOrder;
        for (var i = drawingOrder.Length - 1; i >= 0; i--)
        {
            var component = drawingOrder[i];
            if (component is ScreenLayer layer && IsOpenModal(layer)) return null; // nothing behind a modal window can be pressed
            if (component is Widget { IsLive: true } widget && HandlesPointer(widget) && IsVisibleAt(widget, pixel)) return widget;
        }
        return null;
    }

    private static bool IsVisibleAt(Widget widget, Vector2 pixel) =>
        widget.Node.Area.Contains(pixel) && !IsClippedAway(widget, pixel) && Fade.IsOpaqueEnough(widget.Node);

    /// <summary>Returns the widget that the pointer would use at a pixel, or null if there is none or the pointer is captured.</summary>
    public Widget? FindPointerTarget(Vector2 pixel) => Controls.IsPointerCaptured ? null : FindWidgetAt(pixel);

    public Button? FindButtonAt(Vector2 pixel) => FindButton(FindPointerTarget(pixel));

    private static bool HandlesPointer(Widget widget) => widget switch
    {
        Button button => button.CanBePressed && button.Node.Area.Size.X >= 1, // buttons smaller than a pixel can only be pressed by key
        TextEntry or ScrollArea => true,
        _ => widget.BlocksPointer,
    };

    /// <summary>Whether a <see cref="Clip"/> above the widget hides the given pixel.</summary>
    public static bool IsClippedAway(Widget widget, Vector2 pixel)
    {
        for (var clip = widget.Node.GetAbove<Clip>(); clip != null; clip = clip.Node.Parent?.GetAbove<Clip>())
            if (!clip.Node.Area.Contains(pixel)) return true;
        return false;
    }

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

    /// <summary>Whether a live widget is visible. It may have slid off the screen, or have faded out.</summary>
    public static bool IsOnScreen(Widget widget)
    {
        var (min, max) = (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
        return max.X > 0 && max.Y > 0 && min.X < Screen.Width && min.Y < Screen.Height && Fade.IsOpaqueEnough(widget.Node);
    }
}
