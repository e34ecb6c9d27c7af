namespace Fenwaith.Engine;

/// <summary>All live widgets, and the parts that arrange and sort them, and pass them the player's input.</summary>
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
        Pointer = new(Search, Keys);
        Fingers = new(Search);
    }

    public static Widgets Current { get; private set; } = new();

    /// <summary>All screen layers, with the topmost one at the end.</summary>
    public ReadOnlySpan<ScreenLayer> Layers => CollectionsMarshal.AsSpan(_layers);

    /// <summary>Each layer, followed by its widgets in the order in which they are drawn.</summary>
    public ReadOnlySpan<Component> DrawingOrder => _drawingList.Components;

    /// <summary>Labels that aren't below a <see cref="ScreenLayer"/>, and are drawn in the world instead.</summary>
    public List<Label> WorldLabels { get; } = [];

    /// <summary>Images and texts at a relative screen position, such as (0.5, 0.5) for the centre.</summary>
    public List<Component> ViewportWidgets { get; } = [];

    public WidgetLayout Layout { get; }
    public WidgetSearch Search { get; }
    public FocusSearch FocusSearch { get; }
    public WidgetKeys Keys { get; }
    public WidgetPointer Pointer { get; }
    public WidgetFingers Fingers { get; }
    public float Zoom { get; set; } = 1; // window pixels per logical pixel in the last frame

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
        Layout.Update(); // may add rows to lists, which changes the order, too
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

    public static void Reset()
    {
        Current = new();
        Button.ClickSound = null;
    }
}
