namespace Fenwaith.Game;

/// <summary>The game's collision layers, and masks with the layers that different rays can hit.</summary>
public static class GameLayerUtils
{
    private const int BitsOfALayer = 31;

    public static int GetDefaultLayer() => 0;
    public static int GetTransparentFxLayer() => Layers.Number("TransparentFX");
    public static int GetWheelColliderLayer() => Layers.Number("WheelCollider");
    public static int GetIgnoreWheelColliderLayer() => Layers.Number("IgnoreWheelCollider");
    public static int GetIgnoreRaycastLayer() => Layers.Number("Ignore Raycast");
    public static int GetIgnoreProjectileLayer() => Layers.Number("IgnoreProjectile");
    public static int GetTankClashColliderLayer() => Layers.Number("TankClashCollider");
    public static int GetMyTankColliderLayer() => Layers.Number("MyTankCollider");
    public static int GetMyWreckColliderLayer() => Layers.Number("Wreck");
    public static int GetTreeColliderLayer() => Layers.Number("Tree");

    // Rays are cast in every frame and physics step, so layers are only looked up once. Each mask builds on one above it.
    private static readonly int _tree = GetTreeColliderLayer();
    private static readonly int _shell = AllBut(GetIgnoreRaycastLayer(), GetTankClashColliderLayer());
    private static readonly int _bot = _shell & AllBut(GetIgnoreWheelColliderLayer());
    private static readonly int _vehicle = _bot & AllBut(GetMyTankColliderLayer());
    private static readonly int _rocket = _vehicle & AllBut(GetIgnoreProjectileLayer());
    private static readonly int _ground = _vehicle & ~Layers.AsDrawn & AllBut(GetMyWreckColliderLayer(), GetTreeColliderLayer());

    public static int GetShellRaycastLayerMask() => _shell;
    public static int GetAITankRaycastLayerMask() => _bot;
    public static int GetTankRaycastLayerMask() => _vehicle;
    public static int GetRocketRaycastLayerMask() => _rocket;

    /// <summary>For rays to the ground. Despite the name, they pass through wrecks, and also through trees.</summary>
    public static int GetRaycastLayerMaskWithWreck() => _ground;

    /// <summary>Whether a collider that a ray has hit would stop a shell. Most volumes are only triggers.</summary>
    public static bool IsInTheWay(Collider thing) => !thing.IsVolume || thing.Node.Layer == _tree;

    private static int AllBut(params ReadOnlySpan<int> layers)
    {
        var left = 0;
        foreach (var layer in layers) left |= 1 << (layer & BitsOfALayer); // an unknown layer, -1, leaves out the last one
        return ~left;
    }
}
