namespace Fenwaith.Game;

/// <summary>The game's collision layers, and masks of the layers that different rays can hit.</summary>
public static class GameLayers
{
    private const int LayerNumberMask = 31;

    public static int Default => 0;
    public static int TransparentFx => Layers.GetNumber("TransparentFX");
    public static int WheelCollider => Layers.GetNumber("WheelCollider");
    public static int IgnoreWheelCollider => Layers.GetNumber("IgnoreWheelCollider");
    public static int IgnoreRaycast => Layers.GetNumber("Ignore Raycast");
    public static int IgnoreProjectile => Layers.GetNumber("IgnoreProjectile");
    public static int VehicleClash => Layers.GetNumber("TankClashCollider");
    public static int OwnVehicle => Layers.GetNumber("MyTankCollider");
    public static int Wreck => Layers.GetNumber("Wreck");
    public static int Tree => Layers.GetNumber("Tree");

    // Rays are cast in every frame, so these masks are only calculated once. Each mask is based on one of those above it.
    private static readonly int _treeLayer = Tree;
    public static readonly int ShellMask = GetMaskWithout(IgnoreRaycast, VehicleClash);
    public static readonly int BotSightMask = ShellMask & GetMaskWithout(IgnoreWheelCollider);
    public static readonly int VehicleMask = BotSightMask & GetMaskWithout(OwnVehicle);
    public static readonly int RocketMask = VehicleMask & GetMaskWithout(IgnoreProjectile);
    public static readonly int GroundMask = VehicleMask & ~Layers.DrawnMeshesFlag & GetMaskWithout(Wreck, Tree);

    /// <summary>Moves a node and everything below it to a layer.</summary>
    public static void Assign(Node node, int layer)
    {
        node.Layer = layer;
        for (var i = 0; i < node.ChildCount; i++) Assign(node.Child(i), layer);
    }

    public static bool IsTerrain(Node node) => node.Layer == Layers.GetNumber("Terrain");
    public static bool IsWater(Node node) => node.Tag == "Water";

    /// <summary>Whether shells pass through a node. This depends on its tag, not on its layer.</summary>
    public static bool IsIgnoredByShells(Node node) => node.Tag == "IgnoreProjectile";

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
