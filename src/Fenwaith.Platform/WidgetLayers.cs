namespace Fenwaith.Platform;

/// <summary>Finds layers in the list of a stage's widgets, to decide which cameras they cover.</summary>
/// <remarks>
/// <see cref="Stage.Widgets"/> is a flat list. Each <see cref="ScreenLayer"/> is followed by its widgets, and each
/// <see cref="Clip"/> or <see cref="Fade"/> by the widgets that it affects and an end marker. Widgets without a layer come last.
/// </remarks>
internal static class WidgetLayers
{
    /// <summary>Returns the drawing order of the topmost layer that covers the screen, or null. Cameras below it aren't visible.</summary>
    public static int? FindCoveringLayer(List<Component> widgets)
    {
        int? coveringOrder = null;
        // What the current widget belongs to: its layer, the number of clips, and the outermost transparent fade.
        var (layerOrder, clipDepth) = (0, 0);
        Fade? transparentFade = null;
        foreach (var widget in widgets)
            switch (widget)
            {
                case ScreenLayer layer: layerOrder = layer.DrawingOrder; break;
                case Clip: clipDepth++; break;
                case ClipEnd: clipDepth--; break;
                case Fade { Opacity: < 1 } fade: transparentFade ??= fade; break;
                case FadeEnd fadeEnd when fadeEnd == transparentFade?.EndMarker: transparentFade = null; break;
                case RoundedPanel panel when clipDepth == 0 && transparentFade == null && PanelPainter.CoversScreen(panel):
                    coveringOrder = layerOrder;
                    break;
            }
        return coveringOrder;
    }

    /// <summary>Returns the index of the first layer in front of a camera. Widgets without a layer are always in front.</summary>
    public static int FindFirstWidgetAbove(List<Component> widgets, int startIndex, Camera camera)
    {
        for (var i = startIndex; i < widgets.Count; i++)
        {
            var hasNoLayer = widgets[i] is ViewportText or ViewportImage;
            if (hasNoLayer) return i;
            if (widgets[i] is ScreenLayer layer && layer.DrawingOrder >= camera.DrawingOrder) return i;
        }
        return widgets.Count;
    }
}
