namespace Fenwaith.Engine;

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

    /// <summary>Adds a node's widgets, and all below. A fade affects them all, and a clip only those below. Both have end markers.</summary>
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
