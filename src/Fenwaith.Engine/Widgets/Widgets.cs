namespace Fenwaith.Engine;

/// <summary>All live widgets: arranges them, finds out in which order to draw them, and gives them the player's input.</summary>
internal sealed class Widgets
{
    private readonly List<ScreenLayer> _layers = [];
    private readonly DrawingList _drawingList;

    /// <summary>Whether the layers have to be sorted, and <see cref="DrawingOrder"/> has to be updated.</summary>
    private bool _isOrderStale = true;

    private Widgets()
    {
        _drawingList = new(_layers);
        Layout = new(_layers);
        Search = new(this);
        FocusSearch = new(this);
        Keys = new(this);
        Pointer = new(this);
    }

    public static Widgets Current { get; private set; } = new();

    /// <summary>All screen layers, with the topmost one at the end.</summary>
    public ReadOnlySpan<ScreenLayer> Layers => CollectionsMarshal.AsSpan(_layers);
    public ReadOnlySpan<Component> DrawingOrder => _drawingList.Components;

    public List<Label> WorldLabels { get; } = [];

    /// <summary>Images and texts at a relative position on the screen: (0, 0.5) is halfway up at its left edge.</summary>
    public List<Component> ViewportWidgets { get; } = [];

    public WidgetLayout Layout { get; }
    public WidgetSearch Search { get; }
    public FocusSearch FocusSearch { get; }
    public WidgetKeys Keys { get; }
    public WidgetPointer Pointer { get; }
    public float Zoom { get; set; } = 1; // window pixels per logical pixel in the last frame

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

    /// <summary>Updates the layout and the drawing order, if anything has changed since the last frame.</summary>
    public void Arrange()
    {
        StableSorter.Sort(ViewportWidgets, static widget => widget.Node.Position.Z);
        if (_isOrderStale) StableSorter.Sort(_layers, static layer => layer.DrawingOrder);
        Layout.Update(); // may add rows to lists, which also have to be drawn
        if (!_isOrderStale) return;
        _isOrderStale = false;
        _drawingList.Update();
    }

    public void AddToStage(Stage stage)
    {
        stage.Widgets.AddRange(DrawingOrder);
        stage.Widgets.AddRange(ViewportWidgets);
        stage.WorldLabels.AddRange(WorldLabels);
    }
}

/// <summary>A flat list of all screen layers and their widgets, in the order in which they are drawn.</summary>
/// <param name="layers">All layers, with the topmost one at the end.</param>
internal sealed class DrawingList(List<ScreenLayer> layers)
{
    private readonly List<Component> _components = [];

    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(_components);

    public void Update()
    {
        _components.Clear();
        foreach (var layer in layers)
        {
            _components.Add(layer);
            AddWidgets(layer.Node);
        }
    }

    /// <summary>Adds a node's widgets, and all below. Fades and clips come before those that they affect; end markers, after.</summary>
    private void AddWidgets(Node node)
    {
        var (fade, clip) = (node.Get<Fade>(), node.Get<Clip>());
        if (fade is { IsLive: true }) _components.Add(fade);
        foreach (var component in node.Components)
            if (component is { IsLive: true } and (Widget or Emitter) and not (Fade or Clip)) _components.Add(component);
        if (clip is { IsLive: true }) _components.Add(clip);
        for (var i = 0; i < node.ChildCount; i++)
            if (node.Child(i).IsLive) AddWidgets(node.Child(i));
        if (clip is { IsLive: true }) _components.Add(clip.EndMarker);
        if (fade is { IsLive: true }) _components.Add(fade.EndMarker);
    }
}

/// <summary>Sets the size and position of all widgets. Skips those where nothing has changed.</summary>
/// <remarks>Repeats the layout until nothing changes, because a new size may bring a scroll bar or new rows.</remarks>
internal sealed class WidgetLayout(List<ScreenLayer> layers)
{
    private const int MaxRoundsPerFrame = 5;

    // Live widgets add themselves to these lists.
    public List<ScrollArea> ScrollAreas { get; } = [];
    public List<RowList> RowLists { get; } = [];

    public void Update()
    {
        foreach (var area in ScrollAreas) area.Animate();
        for (var round = 0; round < MaxRoundsPerFrame; round++)
        {
            ArrangeLayers();
            if (NeedsLayout()) continue; // a scroll area has changed something
            for (var i = 0; i < RowLists.Count; i++) RowLists[i].UpdateRows(); // not foreach, because rows may contain other lists
            if (!NeedsLayout()) return;
        }
    }

    /// <summary>Lays out all layers, and then moves the content of scroll areas, which needs the new sizes.</summary>
    private void ArrangeLayers()
    {
        foreach (var layer in layers)
        {
            layer.Arrange();
            layer.Node.UpdateLayout();
        }
        for (var i = 0; i < ScrollAreas.Count; i++) ScrollAreas[i].UpdateLayout();
    }

    private bool NeedsLayout()
    {
        foreach (var layer in layers)
            if (layer.Node.NeedsLayout) return true;
        return false;
    }
}
