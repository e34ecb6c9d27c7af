namespace Fenwaith.Engine;

/// <summary>
/// Brings a branch of nodes to life: registers its components with the engine (colliders, models, speakers) and in <see cref="Registry{T}"/>,
/// then calls `Created` on the new ones, parents first, and last adds them to the per-frame updates.
/// </summary>
internal static class Activation
{
    // A stack: `Created` may bring further branches to life, whose components are pushed on top and removed again.
    private static readonly List<Component> _activated = [];

    public static void Activate(Node node)
    {
        var first = _activated.Count;
        node.MarkLive(_activated);
        CallCreated(first);
    }

    public static void Activate(Component component)
    {
        _activated.Add(component);
        CallCreated(_activated.Count - 1);
    }

    private static void CallCreated(int first)
    {
        var end = _activated.Count;
        for (var i = first; i < end; i++)
        {
            _activated[i].UpdateLife();
            _activated[i].BecomeKnown();
        }
        for (var i = first; i < end; i++) _activated[i].Create();
        _activated.RemoveRange(first, end - first);
    }
}
