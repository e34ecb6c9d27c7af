namespace Fenwaith.Engine;

/// <summary>
/// Activates a branch of nodes: registers its components with the engine (colliders, models, speakers) and in <see cref="Registry{T}"/>,
/// then calls `Created` on the new ones, parents first, and finally adds them to the per-frame updates.
/// </summary>
internal static class Activation
{
    // A stack, because `Created` may activate further branches. Their components are pushed on top, and removed again afterwards.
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
