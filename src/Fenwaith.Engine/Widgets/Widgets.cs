namespace Fenwaith.Engine;

/// <summary>All live widgets, with their layout and their drawing order. Both are only recalculated where something has changed.</summary>
internal sealed class Widgets
{
    /// <summary>Maximum number of layouts per frame. Lists may get new rows when their size changes, so one isn't always enough.</summary>
    private const int MaxLayoutRounds = 5;

    private readonly List<ScreenLayer> _layers = [];
    private readonly List<Component> _drawingOrder = [];

    /// <summary>Whether the layers have to be sorted, and <see cref="DrawingOrder"/> has to be filled again.</summary>
    private bool _isOrderStale = true;

    private Widgets()
    {
        Search = new(this);
        FocusSearch = new(this);
        Keys = new(this);
        Pointer = new(this);
    }

    public static Widgets Current { get; private set; } = new();

    /// <summary>All screen layers, with the topmost one at the end.</summary>
    public ReadOnlySpan<ScreenLayer> Layers => CollectionsMarshal.AsSpan(_layers);

    /// <summary>Each layer, followed by its widgets in drawing order.</summary>
    public ReadOnlySpan<Component> DrawingOrder => CollectionsMarshal.AsSpan(_drawingOrder);

    // Live widgets add themselves to these lists.
    public List<ScrollArea> ScrollAreas { get; } = [];
    public List<RowList> RowLists { get; } = [];

    /// <summary>Labels in the world, not below a layer.</summary>
    public List<Label> WorldLabels { get; } = [];

    /// <summary>Images and texts that aren't below a layer either, but at a relative position on the screen.</summary>
    public List<Component> ViewportWidgets { get; } = [];

    public WidgetSearch Search { get; }
    public FocusSearch FocusSearch { get; }
    public WidgetKeys Keys { get; }
    public WidgetPointer Pointer { get; }

    /// <summary>Window pixels per logical pixel in the last frame.</summary>
    public float Zoom { get; set; } = 1;

    public static void Reset()
    {
        Current = new();
        Button.ClickSound = null;
    }

    public void Add(ScreenLayer layer)
    {
        _layers.Add(layer);
        InvalidateOrder();
    }

    public void Remove(ScreenLayer layer)
    {
        _layers.Remove(layer);
        InvalidateOrder();
    }

    /// <summary>Call this when a widget has been added, removed or moved in the drawing order.</summary>
    public void InvalidateOrder() => _isOrderStale = true;

    public void HandleInput()
    {
        Pointer.Update();
        Keys.Update();
    }

    public void Arrange()
    {
        StableSorter.Sort(ViewportWidgets, static widget => widget.Node.Position.Z);
        if (_isOrderStale) StableSorter.Sort(_layers, static layer => layer.DrawingOrder);
        foreach (var area in ScrollAreas) area.Animate();
        var isLayoutDone = false;
        for (var round = 0; !isLayoutDone && round < MaxLayoutRounds; round++) isLayoutDone = TryFinishLayout();
        if (_isOrderStale) UpdateDrawingOrder();
    }

    private bool TryFinishLayout()
    {
        UpdateLayout();
        if (!IsLayoutDone()) return false; // a scroll area has changed something
        for (var i = 0; i < RowLists.Count; i++) RowLists[i].UpdateRows(); // not foreach, because rows may contain other lists
        return IsLayoutDone(); // if no row was changed
    }

    /// <summary>Lays out all layers, and then moves the content of scroll areas, which needs the new sizes.</summary>
    private void UpdateLayout()
    {
        foreach (var layer in _layers)
        {
            layer.Arrange();
            layer.Node.UpdateLayout();
        }
        for (var i = 0; i < ScrollAreas.Count; i++) ScrollAreas[i].UpdateLayout();
    }

    private bool IsLayoutDone()
    {
        foreach (var layer in _layers)
            if (layer.Node.NeedsLayout) return false;
        return true;
    }

    private void UpdateDrawingOrder()
    {
        _isOrderStale = false;
        _drawingOrder.Clear();
        foreach (var layer in _layers)
        {
            _drawingOrder.Add(layer);
            AddToDrawingOrder(layer.Node);
        }
    }

    /// <summary>
    /// Adds the widgets of a node and of all nodes below it. A fade affects all of them, and a clip only those below, so both are added
    /// before the first widget that they affect, and their end markers after the last one.
    /// </summary>
    private void AddToDrawingOrder(Node node)
    {
        var (fade, clip) = (node.Get<Fade>(), node.Get<Clip>());
        if (fade is { IsLive: true }) _drawingOrder.Add(fade);
        foreach (var component in node.Components)
            if (component is { IsLive: true } and (Widget or Emitter) and not (Fade or Clip)) _drawingOrder.Add(component);
        if (clip is { IsLive: true }) _drawingOrder.Add(clip);
        for (var i = 0; i < node.ChildCount; i++)
            if (node.Child(i).IsLive) AddToDrawingOrder(node.Child(i));
        if (clip is { IsLive: true }) _drawingOrder.Add(clip.EndMarker);
        if (fade is { IsLive: true }) _drawingOrder.Add(fade.EndMarker);
    }

    public void AddToStage(Stage stage)
    {
        stage.Widgets.AddRange(_drawingOrder);
        stage.Widgets.AddRange(ViewportWidgets);
        stage.WorldLabels.AddRange(WorldLabels);
    }
}
