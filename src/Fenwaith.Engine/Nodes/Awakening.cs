namespace Fenwaith.Engine;

/// <summary>
/// Brings a branch of nodes to life: registers its components with the engine (colliders, models, speakers) and in <see cref="Known{T}"/>,
/// then calls `Created` on the new ones, parents first, and last adds them to the per-frame updates.
/// </summary>
internal static class Awakening
{
    // A stack: `Created` may bring further branches to life, whose components are pushed on top and removed again.
    private static readonly List<Component> _woken = [];

    public static void Wake(Node node)
    {
        var first = _woken.Count;
        node.MarkLive(_woken);
        CallFrom(first);
    }

    public static void Wake(Component component)
    {
        _woken.Add(component);
        CallFrom(_woken.Count - 1);
    }

    private static void CallFrom(int first)
    {
        var end = _woken.Count;
        for (var i = first; i < end; i++)
        {
            _woken[i].UpdateLife();
            _woken[i].BecomeKnown();
        }
        for (var i = first; i < end; i++) _woken[i].Create();
        _woken.RemoveRange(first, end - first);
    }
}
