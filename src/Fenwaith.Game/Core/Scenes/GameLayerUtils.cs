namespace Fenwaith.Game;

/// <summary>The game's collision layers, and masks with the layers that different rays can hit.</summary>
public static class GameLayerUtils
{
    private const int LayerBitMask = 31;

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

    // Rays are cast in every frame and physics step, so layers are only looked up once. Each mask builds on one above it.
    private static readonly int _treeLayer = GetTreeColliderLayer();
    private static readonly int _shellMask = AllExcept(GetIgnoreRaycastLayer(), GetTankClashColliderLayer());
    private static readonly int _botMask = _shellMask & AllExcept(GetIgnoreWheelColliderLayer());
    private static readonly int _vehicleMask = _botMask & AllExcept(GetMyTankColliderLayer());
    private static readonly int _rocketMask = _vehicleMask & AllExcept(GetIgnoreProjectileLayer());
    private static readonly int _groundMask = _vehicleMask & ~Layers.DrawnMeshes & AllExcept(GetMyWreckColliderLayer(), GetTreeColliderLayer());

    public static int GetShellRaycastLayerMask() => _shellMask;
    public static int GetAITankRaycastLayerMask() => _botMask;
    public static int GetTankRaycastLayerMask() => _vehicleMask;
    public static int GetRocketRaycastLayerMask() => _rocketMask;

    /// <summary>Layers for rays to the ground. Despite the name, these pass through wrecks, and also through trees.</summary>
    public static int GetRaycastLayerMaskWithWreck() => _groundMask;

    /// <summary>Whether a collider that a ray has hit would stop a shell. Most volumes are only triggers.</summary>
    public static bool StopsShells(Collider thing) => !thing.IsVolume || thing.Node.Layer == _treeLayer;

    private static int AllExcept(params ReadOnlySpan<int> layers)
    {
        var left = 0;
        foreach (var layer in layers) left |= 1 << (layer & LayerBitMask); // an unknown layer (-1) excludes the last one
        return ~left;
    }
}
