namespace Fenwaith.Game;

/// <summary>The game's layers, and what the rays of each kind of observer see.</summary>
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

    public static int GetShellRaycastLayerMask() => AllBut(GetIgnoreRaycastLayer(), GetTankClashColliderLayer());

    public static int GetAITankRaycastLayerMask() => GetShellRaycastLayerMask() & AllBut(GetIgnoreWheelColliderLayer());

    public static int GetTankRaycastLayerMask() => GetAITankRaycastLayerMask() & AllBut(GetMyTankColliderLayer());

    public static int GetRocketRaycastLayerMask() => GetTankRaycastLayerMask() & AllBut(GetIgnoreProjectileLayer());

    /// <summary>Sees the ground, but neither wrecks nor trees.</summary>
    public static int GetRaycastLayerMaskWithWreck() => GetTankRaycastLayerMask() & AllBut(GetMyWreckColliderLayer(), GetTreeColliderLayer());

    private static int AllBut(params ReadOnlySpan<int> layers)
    {
        var left = 0;
        foreach (var layer in layers) left |= 1 << (layer & BitsOfALayer); // an unknown layer, -1, leaves out the last one
        return ~left;
    }
}
