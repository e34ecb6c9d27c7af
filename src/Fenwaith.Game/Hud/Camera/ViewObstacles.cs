namespace Fenwaith.Game;

/// <summary>Obstacles that can become transparent: neither terrain, vehicles, falling trees nor effects.</summary>
public static class ViewObstacles
{
    private static readonly int _layers = GameLayers.RocketMask & ~(
        1 << Layers.GetNumber("Terrain") | 1 << GameLayers.TransparentFx
        | 1 << GameLayers.Tree | 1 << Layers.GetNumber("Vehicle"));

    public static bool IsBlocked(Vector3 start, Vector3 direction, float distance) =>
        Rays.Raycast(start, direction, distance, _layers, out _);

    /// <summary>Finds the first obstacle that a moving sphere would hit.</summary>
    public static bool SphereCast(Vector3 start, float radius, Vector3 direction, float distance, out Hit hit) =>
        Rays.SphereCast(start, radius, direction, distance, _layers, out hit);
}
