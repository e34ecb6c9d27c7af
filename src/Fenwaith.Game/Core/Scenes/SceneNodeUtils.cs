namespace Fenwaith.Game;

/// <summary>Shows, hides and finds nodes. A search includes the given node itself and hidden nodes, and goes depth first.</summary>
public static class SceneNodeUtils
{
    public static void Activate(Node? node) => Switch(node, isOn: true, nameof(Activate));
    public static void DeActivate(Node? node) => Switch(node, isOn: false, nameof(DeActivate));

    private static void Switch(Node? node, bool isOn, string caller)
    {
        if (node.OrNull() == null)
        {
            Log.Warn($"{caller}: node is null");
            return;
        }
        node!.IsOn = isOn;
        if (node.IsOn != isOn) Log.Warn($"{caller}({node.Name}) failed.");
    }

    public static Node? GetChildByName(Node transform, string name)
    {
        var found = transform.Find(name);
        if (found == null) Log.Warn($"Failed GetChildByName: {name}");
        return found;
    }

    public static Node? GetChildTransformByName(Node transform, string name) => GetChildByName(transform, name);
    public static bool IsActiveChildByName(Node transform, string name) => GetChildByName(transform, name)?.IsOn == true;

    public static void ActivateChildByName(Node transform, string name)
    {
        if (GetChildByName(transform, name) is { } child) Activate(child);
    }

    public static void DeactivateChildByName(Node transform, string name)
    {
        if (GetChildByName(transform, name) is { } child) DeActivate(child);
    }

    public static List<Node> GetAllChildrenIncludeInactive(Node transform)
    {
        List<Node> all = [transform];
        for (var i = 0; i < transform.ChildCount; i++) all.AddRange(GetAllChildrenIncludeInactive(transform.Child(i)));
        return all;
    }

    public static List<Node> GetChildrenByTag(Node transform, string tag)
    {
        List<Node> found = [];
        transform.FindTagged(tag, found);
        return found;
    }

    public static List<Node> GetAllTanksInTheScene()
    {
        List<Node> found = [];
        Scenes.FindTagged("Tank", found);
        return found;
    }

    public static VehicleController? GetTankController(Node transform) => transform.Get<VehicleController>();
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

    public static void SwitchPositions(Node t1, Node t2) => (t1.Position, t2.Position) = (t2.Position, t1.Position);

    /// <summary>Moves a node to another parent. Its position relative to the parent stays the same.</summary>
    public static void MoveToParent(Node node, Node parent) => node.SetParent(parent, keepPlace: false);

    public static Node? InstantiateUnderParent(Node parent, Template template)
    {
        var copy = template.Instantiate();
        copy.Place(Vector3.Zero, Quaternion.Identity);
        copy.SetParent(parent, keepPlace: true);
        return copy;
    }
}
