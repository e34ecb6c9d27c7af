namespace Fenwaith.Engine;

/// <summary>The 32 layers by which ray casts, cameras and collisions filter objects.</summary>
public static class Layers
{
    internal const int Count = 32;

    public const int All = -1; // a mask in which all bits are set

    /// <summary>Mask of all layers except "Ignore Raycast".</summary>
    public const int DefaultMask = ~(1 << IgnoreRaycastLayer);

    /// <summary>Flag in a ray's layer mask to test the drawn meshes, not the simple shapes for collisions.</summary>
    public const int DrawnMeshesFlag = 1 << 13;

    internal const int
        DefaultLayer = 0, IgnoreRaycastLayer = 2, GroundLayer = 3, IgnoreWheelsLayer = 5,
        OwnVehicleLayer = 7, VehicleLayer = 8, ClashLayer = 9, WreckLayer = 10, TreeLayer = 11, VehicleInfoLayer = 12;

    internal const int WheelMask = 1 << DefaultLayer | 1 << GroundLayer;

    internal static bool Contains(int mask, int layer) => (mask >> layer & 1) != 0;

    private static readonly string[] _layerNames =
    [
        "Default", "TransparentFX", "Ignore Raycast", "Terrain",
        "WheelCollider", "IgnoreWheelCollider", "IgnoreProjectile", "MyTankCollider",
        "Vehicle", "TankClashCollider", "Wreck", "Tree",
        "VehicleInfo", "AsDrawn",
    ];

    /// <summary>Returns the number of a layer, or -1 if the name is unknown.</summary>
    public static int GetNumber(string name) => Array.IndexOf(_layerNames, name);
    public static void IgnoreCollision(int layer, int other) => Simulation.Current.Rules.Ignore(layer, other);
    public static void IgnoreCollision(Collider collider, Collider other) =>
        Simulation.Current.Rules.Ignore(collider, other);
}
