namespace Fenwaith.Engine;

/// <summary>Activates a node and everything below it.</summary>
/// <remarks>First registers all components, and then calls OnCreated on the new ones.</remarks>
internal static class Activation
{
    // Works as a stack, because OnCreated may activate further nodes in the middle of the list.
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
