namespace Fenwaith.Engine;

/// <summary>The 32 layers that rays, cameras and collisions tell apart.</summary>
public static class Layers
{
    /// <summary>Mask of every layer, and of every one but "Ignore Raycast".</summary>
    public const int All = -1, Usual = ~4;

    private static readonly string[] _names =
    [
        "Default", "TransparentFX", "Ignore Raycast", "Terrain", "WheelCollider", "IgnoreWheelCollider", "IgnoreProjectile", "MyTankCollider",
        "Vehicle", "TankClashCollider", "Wreck", "Tree", "VehicleInfo",
    ];

    /// <summary>The number of a layer; -1 for an unknown name.</summary>
    public static int Number(string name) => Array.IndexOf(_names, name);

    /// <summary>Lets two layers pass through each other from now on.</summary>
    public static void LetPass(int layer, int other) { }

    /// <summary>Lets two colliders pass through each other from now on.</summary>
    public static void LetPass(Collider one, Collider other) { }
}
