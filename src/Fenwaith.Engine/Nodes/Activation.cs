namespace Fenwaith.Engine;

/// <summary>
/// Activates a branch of nodes: registers its components with the engine (colliders, models, speakers) and in <see cref="Registry{T}"/>,
/// then calls `Created` on the new ones, parents first, and finally adds them to the per-frame updates.
/// </summary>
internal static class Activation
{
    // A stack, because `Created` may activate further branches. Their components are pushed on top, and removed again afterwards.
    private static readonly List<Component> _activatedComponents = [];

    public static void Activate(Node node)
    {
        var startIndex = _activatedComponents.Count;
        node.MarkLive(_activatedComponents);
        CallCreated(startIndex);
    }

    public static void Activate(Component component)
    {
        _activatedComponents.Add(component);
        CallCreated(_activatedComponents.Count - 1);
    }

    private static void CallCreated(int startIndex)
    {
        var endIndex = _activatedComponents.Count;
        for (var i = startIndex; i < endIndex; i++)
        {
            _activatedComponents[i].UpdateLiveState();
            _activatedComponents[i].Register();
        }
        for (var i = startIndex; i < endIndex; i++) _activatedComponents[i].CallOnCreated();
        _activatedComponents.RemoveRange(startIndex, endIndex - startIndex);
    }
}
