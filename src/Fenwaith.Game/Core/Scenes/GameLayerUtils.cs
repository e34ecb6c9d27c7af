namespace Fenwaith.Game;

/// <summary>The game's collision layers, and masks of the layers that different rays can hit.</summary>
public static class GameLayerUtils
{
    private const int LayerNumberMask = 31;

    public static int GetDefaultLayer() => 0;
    public static int GetTransparentFxLayer() => Layers.GetNumber("TransparentFX");
    public static int GetWheelColliderLayer() => Layers.GetNumber("WheelCollider");
    public static int GetIgnoreWheelColliderLayer() => Layers.GetNumber("IgnoreWheelCollider");
    public static int GetIgnoreRaycastLayer() => Layers.GetNumber("Ignore Raycast");
    public static int GetIgnoreProjectileLayer() => Layers.GetNumber("IgnoreProjectile");
    public static int GetTankClashColliderLayer() => Layers.GetNumber("TankClashCollider");
    public static int GetMyTankColliderLayer() => Layers.GetNumber("MyTankCollider");
    public static int GetMyWreckColliderLayer() => Layers.GetNumber("Wreck");
    public static int GetTreeColliderLayer() => Layers.GetNumber("Tree");

    // Rays are cast in every frame, so these masks are only calculated once. Each mask is based on one of those above it.
    private static readonly int _treeLayer = GetTreeColliderLayer();
    private static readonly int _shellMask = GetMaskWithout(GetIgnoreRaycastLayer(), GetTankClashColliderLayer());
    private static readonly int _botRaycastMask = _shellMask & GetMaskWithout(GetIgnoreWheelColliderLayer());
    private static readonly int _vehicleMask = _botRaycastMask & GetMaskWithout(GetMyTankColliderLayer());
    private static readonly int _rocketMask = _vehicleMask & GetMaskWithout(GetIgnoreProjectileLayer());
    private static readonly int _groundMask =
        _vehicleMask & ~Layers.DrawnMeshesFlag & GetMaskWithout(GetMyWreckColliderLayer(), GetTreeColliderLayer());

    public static int GetShellRaycastLayerMask() => _shellMask;
    public static int GetAITankRaycastLayerMask() => _botRaycastMask;
    public static int GetTankRaycastLayerMask() => _vehicleMask;
    public static int GetRocketRaycastLayerMask() => _rocketMask;

    /// <summary>Layers that rays to the ground can hit. Despite the name, wrecks aren't among them, and neither are trees.</summary>
    public static int GetRaycastLayerMaskWithWreck() => _groundMask;

    /// <summary>Moves a node and everything below it to a layer.</summary>
    public static void SetLayerRecursively(Node node, int layer)
    {
        node.Layer = layer;
        for (var i = 0; i < node.ChildCount; i++) SetLayerRecursively(node.Child(i), layer);
    }

    public static bool IsTerrain(Node node) => node.Layer == Layers.GetNumber("Terrain");
    public static bool IsWater(Node node) => node.Tag == "Water";

    /// <summary>Whether shells pass through a node. This depends on its tag, despite the name.</summary>
    public static bool IsIgnoreProjectileLayer(Node node) => node.Tag == "IgnoreProjectile";

    /// <summary>Whether a collider stops shells. Most volumes don't, because they are only triggers, but those of trees do.</summary>
    public static bool StopsShells(Collider collider) => !collider.IsVolume || collider.Node.Layer == _treeLayer;

    private static int GetMaskWithout(params ReadOnlySpan<int> layers)
    {
        var excludedMask = 0;
        // An unknown layer has the number -1, which the bit mask turns into the last layer.
        foreach (var layer in layers) excludedMask |= 1 << (layer & LayerNumberMask);
        return ~excludedMask;
    }
}
