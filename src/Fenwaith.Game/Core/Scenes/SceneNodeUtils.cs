namespace Fenwaith.Game;

/// <summary>Shows, hides and finds nodes that should exist, and logs a warning if they don't.</summary>
public static class SceneNodeUtils
{
    public static void Activate(Node? node) => SetActive(node, isOn: true, nameof(Activate));
    public static void DeActivate(Node? node) => SetActive(node, isOn: false, nameof(DeActivate));

    private static void SetActive(Node? node, bool isOn, string caller)
    {
        if (node.OrNull() == null)
        {
            Log.Warn($"{caller}: node is null");
            return;
        }
        node!.IsOn = isOn;
        if (node.IsOn != isOn) Log.Warn($"{caller}({node.Name}) failed.");
    }

    /// <summary>Finds the first node with this name, depth first. The search includes the given node itself and hidden nodes.</summary>
    public static Node? GetChildByName(Node node, string name)
    {
        var child = node.Find(name);
        if (child == null) Log.Warn($"Failed GetChildByName: {name}");
        return child;
    }

    public static void ActivateChildByName(Node node, string name)
    {
        if (GetChildByName(node, name) is { } child) Activate(child);
    }

    public static void DeactivateChildByName(Node node, string name)
    {
        if (GetChildByName(node, name) is { } child) DeActivate(child);
    }
}
