namespace Fenwaith.Engine;

/// <summary>
/// What happens when a branch of nodes becomes live: first the engine's own parts take their places (colliders, models,
/// speakers) and managers and listeners are known, then `Created` runs where it has not yet, parents first, and last the components
/// join the passes.
/// </summary>
internal static class Awakening
{
    // A creation step may wake further branches; their components are stacked on top and taken off again.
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
