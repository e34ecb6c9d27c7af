namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>Whether a widget on or below this node has changed its size or position since the last layout.</summary>
    internal bool NeedsLayout { get; private set; } = true;

    internal void InvalidateLayout()
    {
        for (var node = this; node is { NeedsLayout: false }; node = node.Parent) node.NeedsLayout = true;
    }

    /// <summary>Lays out all changed widgets below this node, but doesn't resize the node itself. Disabled ones have to wait.</summary>
    internal void UpdateLayout()
    {
        if (!NeedsLayout) return;
        var isStack = Get<Stack>() != null;
        foreach (var child in _children)
        {
            if (!child.IsOn) continue;
            if (child._area is { } area && _area != null) area.ApplyAnchors(_area);
            if (!child.NeedsLayout) continue;
            if ((!isStack || !child.Area.Anchors.AreUnset) && child.Get<Stack>() is { } stack) stack.ArrangeWithContent();
            child.UpdateLayout();
        }
        NeedsLayout = false;
    }
}
