namespace Fenwaith.Engine;

/// <summary>The 32 layers by which ray casts, cameras and collisions filter objects.</summary>
public static class Layers
{
    /// <summary>Mask of all layers.</summary>
    public const int All = -1;

    /// <summary>Mask of all layers except "Ignore Raycast".</summary>
    public const int DefaultMask = ~(1 << IgnoreRaycastLayer);

    /// <summary>
    /// Add this flag to a ray's layer mask to test the meshes that are drawn, and not the simple shapes that are used for collisions. Used
    /// for shots and lines of sight.
    /// </summary>
    public const int DrawnMeshesFlag = 1 << 13;

    internal const int
        DefaultLayer = 0, IgnoreRaycastLayer = 2, GroundLayer = 3, IgnoreWheelsLayer = 5,
        OwnVehicleLayer = 7, VehicleLayer = 8, ClashLayer = 9, WreckLayer = 10, TreeLayer = 11;

    /// <summary>Mask of the layers that wheels can stand on.</summary>
    internal const int WheelMask = 1 << DefaultLayer | 1 << GroundLayer;

    private static readonly string[] _layerNames =
    [
        "Default", "TransparentFX", "Ignore Raycast", "Terrain",
        "WheelCollider", "IgnoreWheelCollider", "IgnoreProjectile", "MyTankCollider",
        "Vehicle", "TankClashCollider", "Wreck", "Tree",
        "VehicleInfo", "AsDrawn",
    ];

    // The layers whose solid colliders push each other. A vehicle has an armour collider for shells and the ground, and a clash collider
    // for everything else. Colliders on layers that aren't listed push nothing, and are only found by volumes and rays.
    private static readonly (int Layer, int[] CollidesWith)[] _collisionTable =
    [
        (GroundLayer,       [DefaultLayer, IgnoreWheelsLayer, OwnVehicleLayer, VehicleLayer, WreckLayer, TreeLayer]),
        (DefaultLayer,      [DefaultLayer, IgnoreWheelsLayer, ClashLayer, WreckLayer, TreeLayer]),
        (IgnoreWheelsLayer, [IgnoreWheelsLayer, ClashLayer, WreckLayer, TreeLayer]),
        (WreckLayer,        [ClashLayer, WreckLayer, TreeLayer]),
        (TreeLayer,         [ClashLayer, TreeLayer]),
        (ClashLayer,        [ClashLayer]),
    ];

    private static readonly uint[] _collidingLayers = new uint[32];
    private static readonly HashSet<(int, int)> _ignoredPairs = [];

    /// <summary>Returns the number of a layer, or -1 if the name is unknown.</summary>
    public static int GetNumber(string name) => Array.IndexOf(_layerNames, name);

    /// <summary>Disables collisions between two layers.</summary>
    public static void IgnoreCollision(int layer, int other)
    {
        if ((uint)layer > 31 || (uint)other > 31) return;
        _collidingLayers[layer] &= ~(1u << other);
        _collidingLayers[other] &= ~(1u << layer);
    }

    /// <summary>Disables collisions between two colliders.</summary>
    public static void IgnoreCollision(Collider collider, Collider other) => _ignoredPairs.Add(GetPairKey(collider, other));

    internal static bool CanCollide(int layer, int other) => (_collidingLayers[layer] >> other & 1) != 0;
    internal static bool CanCollide(Collider collider, Collider other) =>
        _ignoredPairs.Count == 0 || !_ignoredPairs.Contains(GetPairKey(collider, other));

    private static (int, int) GetPairKey(Collider collider, Collider other) =>
        collider.Id < other.Id ? (collider.Id, other.Id) : (other.Id, collider.Id);

    internal static void Reset()
    {
        _ignoredPairs.Clear();
        Array.Clear(_collidingLayers);
        foreach (var (layer, collidesWith) in _collisionTable)
            foreach (var other in collidesWith)
            {
                _collidingLayers[layer] |= 1u << other;
                _collidingLayers[other] |= 1u << layer;
            }
    }
}
