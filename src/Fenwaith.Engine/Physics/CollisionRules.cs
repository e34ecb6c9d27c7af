using static Fenwaith.Engine.Layers;

namespace Fenwaith.Engine;

/// <summary>Which layers and colliders push each other.</summary>
internal sealed class CollisionRules
{
    // The layers whose solid colliders push each other. A vehicle has an armour collider for shells and the ground, and
    // a clash collider for everything else. Colliders on layers that aren't listed push nothing, and are only found by
    // volumes and rays.
    private static readonly (int Layer, int[] CollidesWith)[] _collisionTable =
    [
        (GroundLayer,       [DefaultLayer, IgnoreWheelsLayer, OwnVehicleLayer, VehicleLayer, WreckLayer, TreeLayer]),
        (DefaultLayer,      [DefaultLayer, IgnoreWheelsLayer, ClashLayer, WreckLayer, TreeLayer]),
        (IgnoreWheelsLayer, [IgnoreWheelsLayer, ClashLayer, WreckLayer, TreeLayer]),
        (WreckLayer,        [ClashLayer, WreckLayer, TreeLayer]),
        (TreeLayer,         [ClashLayer, TreeLayer]),
        (ClashLayer,        [ClashLayer]),
    ];

    private readonly uint[] _collidingLayers = new uint[Count];
    private readonly HashSet<(int, int)> _ignoredPairs = [];

    public CollisionRules()
    {
        foreach (var (layer, collidesWith) in _collisionTable)
            foreach (var other in collidesWith)
            {
                _collidingLayers[layer] |= 1u << other;
                _collidingLayers[other] |= 1u << layer;
            }
    }

    public void Ignore(int layer, int other)
    {
        if ((uint)layer >= Count || (uint)other >= Count) return;
        _collidingLayers[layer] &= ~(1u << other);
        _collidingLayers[other] &= ~(1u << layer);
    }

    public void Ignore(Collider collider, Collider other) => _ignoredPairs.Add(GetPairKey(collider, other));

    public bool CanCollide(int layer, int other) => (_collidingLayers[layer] >> other & 1) != 0;

    public bool CanCollide(Collider collider, Collider other) =>
        _ignoredPairs.Count == 0 || !_ignoredPairs.Contains(GetPairKey(collider, other));

    private static (int, int) GetPairKey(Collider collider, Collider other) =>
        collider.Id < other.Id ? (collider.Id, other.Id) : (other.Id, collider.Id);
}
