namespace Fenwaith.Engine;

public sealed partial class Node
{
    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T match) return match;
        return null;
    }

    /// <summary>Returns the component of this type on this node or the nearest ancestor with one, or null.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
            if (node.Get<T>() is { } match) return match;
        return null;
    }

    /// <summary>Whether this is the given node or one below it.</summary>
    internal bool IsAtOrBelow(Node? other)
    {
        for (var node = this; node != null; node = node.Parent)
            if (node == other) return true;
        return false;
    }

    /// <summary>Adds all components of a type on and below this node to a list, even on disabled nodes.</summary>
    public void GetBelow<T>(List<T> results) where T : class
    {
        foreach (var component in _components)
            if (component is T match) results.Add(match);
        foreach (var child in _children) child.GetBelow(results);
    }

    /// <summary>Finds the first node with exactly this name, even if it is disabled.</summary>
    /// <remarks>Searches depth first, starting with this node.</remarks>
    public Node? Find(string name) => Find(name, liveOnly: false);

    /// <param name="liveOnly">Whether to skip disabled nodes with everything below them.</param>
    internal Node? Find(string name, bool liveOnly)
    {
        if (liveOnly && !IsLive) return null;
        if (Name == name) return this;
        foreach (var child in _children)
            if (child.Find(name, liveOnly) is { } match) return match;
        return null;
    }

    public void FindTagged(string tag, List<Node> results) => FindTagged(tag, results, liveOnly: false);

    internal void FindTagged(string tag, List<Node> results, bool liveOnly)
    {
        if (liveOnly && !IsLive) return;
        if (Tag == tag) results.Add(this);
        foreach (var child in _children) child.FindTagged(tag, results, liveOnly);
    }

    /// <summary>Finds the first live node with this name and a component of this type, which it returns.</summary>
    internal T? FindLive<T>(string name) where T : class
    {
        if (!IsLive) return null;
        if (Name == name && Get<T>() is { } component) return component;
        foreach (var child in _children)
            if (child.FindLive<T>(name) is { } match) return match;
        return null;
    }
}
