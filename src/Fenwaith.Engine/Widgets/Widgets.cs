namespace Fenwaith.Engine;

/// <summary>Layout and drawing order of all widgets. They are only recalculated where something has changed.</summary>
internal static class Widgets
{
    // Maximum number of layouts per frame. One isn't always enough: a list that changes its size may create new rows, which need a layout
    // too.
    private const int MaxLayoutRounds = 5;

    public static readonly List<ScreenLayer> Layers = [];
    public static readonly List<ScrollArea> ScrollAreas = [];
    public static readonly List<RowList> RowLists = [];
    public static readonly List<Label> WorldLabels = [];
    public static readonly List<Component> ViewportWidgets = [];

    /// <summary>Each layer, followed by its widgets in drawing order.</summary>
    public static readonly List<Component> DrawingOrder = [];
    private static bool _isOrderStale;

    /// <summary>Window pixels per logical pixel in the last frame.</summary>
    public static float Zoom { get; set; } = 1;

    /// <summary>Call this when a widget has been added, removed or moved in the drawing order.</summary>
    public static void InvalidateOrder() => _isOrderStale = true;

    public static void Arrange()
    {
        StableSorter.Sort(ViewportWidgets, static widget => widget.Node.Position.Z);
        if (_isOrderStale) StableSorter.Sort(Layers, static layer => layer.DrawingOrder);
        foreach (var area in ScrollAreas) area.Animate();
        for (var layoutRound = 0; layoutRound < MaxLayoutRounds; layoutRound++)
        {
            foreach (var layer in Layers)
            {
                layer.Arrange();
                layer.Node.UpdateLayout();
            }
            for (var i = 0; i < ScrollAreas.Count; i++) ScrollAreas[i].UpdateLayout();
            if (!IsLayoutDone()) continue;
            for (var i = 0; i < RowLists.Count; i++) RowLists[i].UpdateRows();
            if (IsLayoutDone()) break;
        }
        if (!_isOrderStale) return;
        _isOrderStale = false;
        DrawingOrder.Clear();
        foreach (var layer in Layers)
        {
            DrawingOrder.Add(layer);
            AddToDrawingOrder(layer.Node);
        }
    }

    private static bool IsLayoutDone()
    {
        foreach (var layer in Layers)
            if (layer.Node.NeedsLayout) return false;
        return true;
    }

    private static void AddToDrawingOrder(Node node)
    {
        var (fade, clip) = (node.Get<Fade>(), node.Get<Clip>());
        if (fade is { IsLive: true }) DrawingOrder.Add(fade);
        foreach (var component in node.Components)
            if (component is { IsLive: true } and (Widget or Emitter) and not (Fade or Clip)) DrawingOrder.Add(component);
        if (clip is { IsLive: true }) DrawingOrder.Add(clip);
        for (var i = 0; i < node.ChildCount; i++)
            if (node.Child(i).IsLive) AddToDrawingOrder(node.Child(i));
        if (clip is { IsLive: true }) DrawingOrder.Add(clip.EndMarker);
        if (fade is { IsLive: true }) DrawingOrder.Add(fade.EndMarker);
    }

    public static void HandleInput()
    {
        WidgetPointer.Update();
        WidgetKeys.Update();
    }

    public static void AddToStage(Stage stage)
    {
        stage.Widgets.AddRange(DrawingOrder);
        stage.Widgets.AddRange(ViewportWidgets);
        stage.WorldLabels.AddRange(WorldLabels);
    }

    public static void Reset()
    {
        Layers.Clear();
        ScrollAreas.Clear();
        RowLists.Clear();
        WorldLabels.Clear();
        ViewportWidgets.Clear();
        DrawingOrder.Clear();
        (_isOrderStale, Zoom, Button.ClickSound) = (true, 1, null);
        WidgetPointer.Reset();
        WidgetKeys.Reset();
    }
}
