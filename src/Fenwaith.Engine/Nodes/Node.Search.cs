namespace Fenwaith.Engine;

public sealed partial class Node
{
    /// <summary>The first component of that class, a class derived from it or that interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T found) return found;
        return null;
    }

    /// <summary>The same on this node or the nearest one above it.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
            if (node.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Adds all such components of this node and all below it to the list, hidden ones too.</summary>
    public void GetBelow<T>(List<T> into) where T : class
    {
        foreach (var component in _components)
            if (component is T found) into.Add(found);
        foreach (var child in _children) child.GetBelow(into);
    }

    /// <summary>The first node of that exact name: this one, then depth first in child order, hidden ones too.</summary>
    public Node? Find(string name) => Find(name, liveOnly: false);

    internal Node? Find(string name, bool liveOnly)
    {
        if (liveOnly && !IsLive) return null;
        if (Name == name) return this;
        foreach (var child in _children)
            if (child.Find(name, liveOnly) is { } found) return found;
        return null;
    }

    /// <summary>Adds all nodes with that tag to the list, hidden ones too.</summary>
    public void FindTagged(string tag, List<Node> into) => FindTagged(tag, into, liveOnly: false);

    internal void FindTagged(string tag, List<Node> into, bool liveOnly)
    {
        if (liveOnly && !IsLive) return;
        if (Tag == tag) into.Add(this);
        foreach (var child in _children) child.FindTagged(tag, into, liveOnly);
    }

    /// <summary>The first live node of that name that carries a <typeparamref name="T"/>.</summary>
    internal T? FindLive<T>(string name) where T : class
    {
        if (!IsLive) return null;
        if (Name == name && Get<T>() is { } mine) return mine;
        foreach (var child in _children)
            if (child.FindLive<T>(name) is { } found) return found;
        return null;
    }
}
