namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>Whether the size or position of a widget on this node or below it has changed since the last layout.</summary>
    internal bool IsUnsettled { get; private set; } = true;

    internal void Unsettle()
    {
        for (var node = this; node is { IsUnsettled: false }; node = node.Parent) node.IsUnsettled = true;
    }

    /// <summary>
    /// Lays out all widgets below this node; its own size stays. Skips branches without changes, and branches that are switched off: they
    /// are laid out once they are switched on.
    /// </summary>
    internal void Settle()
    {
        if (!IsUnsettled) return;
        var isStack = Get<Stack>() != null;
        foreach (var child in _children)
        {
            if (!child.IsOn) continue;
            if (child._area is { } area && _area != null) area.Hang(_area);
            if (!child.IsUnsettled) continue;
            if ((!isStack || !child.Area.IsFree) && child.Get<Stack>() is { } stack) stack.Arrange();
            child.Settle();
        }
        IsUnsettled = false;
    }
}
