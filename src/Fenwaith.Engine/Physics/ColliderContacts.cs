using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Finds where colliders touch each other, and which of them are near trigger volumes.</summary>
/// <remarks>
/// The physics library only keeps track of shapes whose bounding boxes overlap. Their contacts are found here, just
/// before the library's step, in which it solves them.
/// </remarks>
internal sealed class ColliderContacts : IBroadPhaseFilter
{
    /// <summary>Compares the ids of the shapes. Newer shapes have higher ones.</summary>
    private static readonly Comparison<(Solid A, Solid B)> _oldestFirst = static (first, second) =>
        first.A == second.A ? first.B.ShapeId.CompareTo(second.B.ShapeId) : first.A.ShapeId.CompareTo(second.A.ShapeId);

    private readonly World _world;
    private readonly CollisionRules _rules;
    private readonly ContactReports _reports;
    private readonly VolumeReports _volumes;
    private readonly List<(Solid A, Solid B)> _pairs = [];
    private readonly Action<IDynamicTreeProxy, IDynamicTreeProxy> _addPair; // created only once, to avoid garbage

    public ColliderContacts(World world, CollisionRules rules, ContactReports reports, VolumeReports volumes)
    {
        (_world, _rules, _reports, _volumes) = (world, rules, reports, volumes);
        _addPair = AddPair;
        world.BroadPhaseFilter = this;
        world.DynamicTree.Filter = ShouldTrackOverlap;
    }

    /// <summary>Finds the contacts of a step, oldest shapes first, because the order affects the result.</summary>
    public void FindContacts()
    {
        _world.DynamicTree.EnumerateOverlaps(_addPair);
        _pairs.Sort(_oldestFirst);
        foreach (var (a, b) in _pairs)
        {
            if (a.Collider.IsVolume || b.Collider.IsVolume) _volumes.AddNearby(a.Collider, b.Collider);
            else if (CanCollideNow(a, b)) Collide(a, b);
        }
        _pairs.Clear();
    }

    private void AddPair(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        _pairs.Add(a.ShapeId < b.ShapeId ? (a, b) : (b, a));
    }

    /// <summary>Whether two shapes can push each other now.</summary>
    /// <remarks>Compares their layers again: the rules can have changed since they began to overlap.</remarks>
    private bool CanCollideNow(Solid a, Solid b) =>
        _rules.CanCollide(a.Layer, b.Layer) && _rules.CanCollide(a.Collider, b.Collider) && CanPush(a, b);

    /// <summary>Whether at least one of two shapes is awake, and at least one is moved by forces.</summary>
    private static bool CanPush(Solid a, Solid b)
    {
        ref var dataA = ref a.RigidBody.Data;
        ref var dataB = ref b.RigidBody.Data;
        var isOneAwake = dataA.IsActive || dataB.IsActive;
        var isOneDynamic = dataA.MotionType == MotionType.Dynamic || dataB.MotionType == MotionType.Dynamic;
        return isOneAwake && isOneDynamic;
    }

    private void Collide(Solid a, Solid b)
    {
        ref var dataA = ref a.RigidBody.Data;
        ref var dataB = ref b.RigidBody.Data;
        var areTouching = NarrowPhase.MprEpa(
            a, b, dataA.Orientation, dataB.Orientation, dataA.Position, dataB.Position,
            out var pointA, out var pointB, out var normal, out _); // the normal points from a to b
        if (!areTouching) return;

        // Only vehicles are on the clash layer. They push each other horizontally.
        var areVehicles = a.Layer == Layers.ClashLayer && b.Layer == Layers.ClashLayer;
        if (areVehicles)
        {
            var contactPoint = 0.5f * (pointA + pointB);
            var direction = VehiclePushing.Push(_world, a, b, contactPoint, normal);
            _reports.Add(a.Collider, b.Collider, contactPoint, -(Vector3)direction);
            return;
        }

        // Other solids can touch at several points, or a box on a floor would rock, for example.
        CollisionManifold contacts = default;
        contacts.BuildManifold(a, b, pointA, pointB, normal);
        _world.RegisterContact(a.ShapeId, b.ShapeId, a.RigidBody, b.RigidBody, normal, ref contacts);
        _reports.Add(a.Collider, b.Collider, pointA, -(Vector3)normal);
    }

    /// <summary>Keeps the physics library from searching for contacts itself.</summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy x, IDynamicTreeProxy y) => false;

    /// <summary>Whether the library has to keep track of two shapes whose bounding boxes overlap.</summary>
    /// <remarks>It only asks this when they begin to overlap.</remarks>
    private bool ShouldTrackOverlap(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        if (a.RigidBody == b.RigidBody) return false; // parts of the same body
        if (a.Collider.IsVolume || b.Collider.IsVolume)
            return VolumeReports.CanDetect(a.Collider, b.Collider) || VolumeReports.CanDetect(b.Collider, a.Collider);
        return _rules.CanCollide(a.Layer, b.Layer);
    }
}
