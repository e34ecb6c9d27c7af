namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>Something here or below has changed its size or place; all nodes above know of it too.</summary>
    internal bool IsUnsettled { get; private set; } = true;

    internal void Unsettle()
    {
        for (var node = this; node is { IsUnsettled: false }; node = node.Parent) node.IsUnsettled = true;
    }

    /// <summary>
    /// Gives all below their sizes and places; the node's own size stands. Branches in which nothing has changed are left out, and
    /// so are those that are off: they come in when they go on.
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
