using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Finds the contacts between colliders, and which trigger volumes they are near, in place of the physics library.</summary>
/// <remarks>The library only keeps track of shapes whose bounding boxes overlap, and solves the contacts that are found here.</remarks>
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
        world.DynamicTree.Filter = CanInteract;
    }

    /// <summary>Keeps the physics library from searching for contacts, which this class has found before its step.</summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy x, IDynamicTreeProxy y) => false;

    /// <summary>Selects the pairs of shapes that the library keeps track of. It only asks when their bounding boxes begin to overlap.</summary>
    private bool CanInteract(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        if (a.RigidBody == b.RigidBody) return false;
        if (a.Collider.IsVolume || b.Collider.IsVolume)
            return VolumeReports.CanDetect(a.Collider, b.Collider) || VolumeReports.CanDetect(b.Collider, a.Collider);
        return _rules.CanCollide(a.Layer, b.Layer);
    }

    /// <summary>Handles all pairs with overlapping boxes, oldest shapes first, because the order affects how a battle goes on.</summary>
    public void FindContacts()
    {
        _world.DynamicTree.EnumerateOverlaps(_addPair);
        _pairs.Sort(_oldestFirst);
        foreach (var (a, b) in _pairs)
        {
            if (a.Collider.IsVolume || b.Collider.IsVolume) _volumes.AddNearby(a.Collider, b.Collider);
            else if (CanCollide(a, b)) Collide(a, b);
        }
        _pairs.Clear();
    }

    private void AddPair(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        _pairs.Add(a.ShapeId < b.ShapeId ? (a, b) : (b, a));
    }

    /// <summary>Whether two shapes may push each other now. Their layers are compared again, because the rules can have changed.</summary>
    private bool CanCollide(Solid a, Solid b) =>
        _rules.CanCollide(a.Layer, b.Layer) && _rules.CanCollide(a.Collider, b.Collider) && CanPush(a, b);

    /// <summary>Whether one of two shapes can push the other: at least one is awake, and at least one is moved by forces.</summary>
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
        // Only vehicles are on the clash layer.
        var areVehicles = a.Layer == Layers.ClashLayer && b.Layer == Layers.ClashLayer;
        if (areVehicles)
        {
            var contactPoint = 0.5f * (pointA + pointB);
            var direction = VehiclePushing.Push(_world, a, b, contactPoint, normal);
            _reports.Add(a.Collider, b.Collider, contactPoint, -(Vector3)direction);
            return;
        }
        CollisionManifold contacts = default;
        contacts.BuildManifold(a, b, pointA, pointB, normal);
        _world.RegisterContact(a.ShapeId, b.ShapeId, a.RigidBody, b.RigidBody, normal, ref contacts);
        _reports.Add(a.Collider, b.Collider, pointA, -(Vector3)normal);
    }
}
