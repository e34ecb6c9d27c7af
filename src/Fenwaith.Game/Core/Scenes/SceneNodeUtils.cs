namespace Fenwaith.Game;

/// <summary>Shows, hides and finds nodes. A search includes the given node itself and hidden nodes, and goes depth first.</summary>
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

    public static Node? GetChildByName(Node node, string name)
    {
        var child = node.Find(name);
        if (child == null) Log.Warn($"Failed GetChildByName: {name}");
        return child;
    }

    public static Node? GetChildTransformByName(Node node, string name) => GetChildByName(node, name);
    public static bool IsActiveChildByName(Node node, string name) => GetChildByName(node, name)?.IsOn == true;

    public static void ActivateChildByName(Node node, string name)
    {
        if (GetChildByName(node, name) is { } child) Activate(child);
    }

    public static void DeactivateChildByName(Node node, string name)
    {
        if (GetChildByName(node, name) is { } child) DeActivate(child);
    }

    public static List<Node> GetAllChildrenIncludeInactive(Node node)
    {
        List<Node> nodes = [node];
        for (var i = 0; i < node.ChildCount; i++) nodes.AddRange(GetAllChildrenIncludeInactive(node.Child(i)));
        return nodes;
    }

    public static List<Node> GetChildrenByTag(Node node, string tag)
    {
        List<Node> children = [];
        node.FindTagged(tag, children);
        return children;
    }

    public static List<Node> GetAllTanksInTheScene()
    {
        List<Node> tanks = [];
        Scenes.FindTagged("Tank", tanks);
        return tanks;
    }

    public static VehicleController? GetTankController(Node node) => node.Get<VehicleController>();
    public static Camera? GetMainCamera() => Scenes.MainCamera;

    public static void DestroyChildren(Node node)
    {
        for (var i = node.ChildCount - 1; i >= 0; i--) node.Child(i).Destroy();
    }

    public static void SetStatusForChildrenRenderers(Node node, bool enableMesh)
    {
        List<Model> models = [];
        node.GetBelow(models);
        foreach (var model in models) model.IsEnabled = enableMesh;
    }

    public static void DisableChildrenRenderers(Node node) => SetStatusForChildrenRenderers(node, enableMesh: false);

    public static bool IsTerrain(Node node) => node.Layer == Layers.GetNumber("Terrain");

    /// <summary>Checks the node's tag, despite the name.</summary>
    public static bool IsIgnoreProjectileLayer(Node node) => node.Tag == "IgnoreProjectile";
    public static bool IsWater(Node node) => node.Tag == "Water";

    public static void SwitchPositions(Node a, Node b) => (a.Position, b.Position) = (b.Position, a.Position);

    /// <summary>Moves a node to another parent. Its position relative to the parent stays the same.</summary>
    public static void MoveToParent(Node node, Node parent) => node.SetParent(parent, keepWorldTransform: false);

    public static Node? InstantiateUnderParent(Node parent, Template template)
    {
        var instance = template.Instantiate();
        instance.Place(Vector3.Zero, Quaternion.Identity);
        instance.SetParent(parent, keepWorldTransform: true);
        return instance;
    }
}
