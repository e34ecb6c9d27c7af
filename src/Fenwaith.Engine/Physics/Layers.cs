namespace Fenwaith.Engine;

/// <summary>The 32 layers that rays, cameras and collisions tell apart.</summary>
public static class Layers
{
    /// <summary>Mask of every layer, and of every one but "Ignore Raycast".</summary>
    public const int All = -1, Usual = ~(1 << IgnoreRaycast);

    /// <summary>
    /// Nothing stands on this layer: with it a mask is for shots and sight, which meet things as they are drawn. Without it a ray
    /// meets the plain forms that stop and carry vehicles.
    /// </summary>
    public const int AsDrawn = 1 << 13;

    internal const int
        Default = 0, IgnoreRaycast = 2, Ground = 3, IgnoreWheels = 5,
        OwnVehicle = 7, Vehicle = 8, Clash = 9, Wreck = 10, Tree = 11;

    /// <summary>What carries wheels.</summary>
    internal const int UnderWheels = 1 << Default | 1 << Ground;

    private static readonly string[] _names =
    [
        "Default", "TransparentFX", "Ignore Raycast", "Terrain",
        "WheelCollider", "IgnoreWheelCollider", "IgnoreProjectile", "MyTankCollider",
        "Vehicle", "TankClashCollider", "Wreck", "Tree",
        "VehicleInfo", "AsDrawn",
    ];

    // Solids push each other only where both sides are listed here. The armour of a vehicle meets shells and the ground; other
    // things meet its clash collider. Layers that are missing push nothing: only volumes and rays notice what stands on them.
    private static readonly (int Layer, int[] Pushes)[] _table =
    [
        (Ground,       [Default, IgnoreWheels, OwnVehicle, Vehicle, Wreck, Tree]),
        (Default,      [Default, IgnoreWheels, Clash, Wreck, Tree]),
        (IgnoreWheels, [IgnoreWheels, Clash, Wreck, Tree]),
        (Wreck,        [Clash, Wreck, Tree]),
        (Tree,         [Clash, Tree]),
        (Clash,        [Clash]),
    ];

    private static readonly uint[] _pushes = new uint[32];
    private static readonly HashSet<(int, int)> _passing = [];

    /// <summary>The number of a layer; -1 for an unknown name.</summary>
    public static int Number(string name) => Array.IndexOf(_names, name);

    /// <summary>Lets two layers pass through each other from now on.</summary>
    public static void LetPass(int layer, int other)
    {
        if ((uint)layer > 31 || (uint)other > 31) return;
        _pushes[layer] &= ~(1u << other);
        _pushes[other] &= ~(1u << layer);
    }

    /// <summary>Lets two colliders pass through each other from now on.</summary>
    public static void LetPass(Collider one, Collider other) => _passing.Add(Pair(one, other));

    internal static bool Push(int layer, int other) => (_pushes[layer] >> other & 1) != 0;
    internal static bool Push(Collider one, Collider other) => _passing.Count == 0 || !_passing.Contains(Pair(one, other));

    private static (int, int) Pair(Collider one, Collider other) => one.Id < other.Id ? (one.Id, other.Id) : (other.Id, one.Id);

    internal static void Reset()
    {
        _passing.Clear();
        Array.Clear(_pushes);
        foreach (var (layer, pushes) in _table)
            foreach (var other in pushes)
            {
                _pushes[layer] |= 1u << other;
                _pushes[other] |= 1u << layer;
            }
    }
}
