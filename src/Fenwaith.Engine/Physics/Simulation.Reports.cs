using Jitter2.Collision;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    private readonly record struct VolumeOverlap(Collider Volume, Collider Other, long Step);
    private readonly record struct ActiveContact(Collider First, Collider Second, Vector3 Point, Vector3 Normal, bool IsFirst, long Step);

    // Colliders that rest on each other can lose contact briefly. A gap of up to this many steps doesn't count as a new contact.
    private const int RestingSteps = 3;

    private static readonly Comparison<(Solid A, Solid B)> _oldestFirst = static (first, second) =>
        first.A == second.A ? first.B.ShapeId.CompareTo(second.B.ShapeId) : first.A.ShapeId.CompareTo(second.A.ShapeId);

    private readonly Action<IDynamicTreeProxy, IDynamicTreeProxy> _addPair;
    private readonly List<(Solid A, Solid B)> _pairs = [];
    private readonly Dictionary<(int, int), VolumeOverlap> _overlaps = [];
    private readonly Dictionary<(int, int), ActiveContact> _contacts = [];
    private readonly List<(Collider Volume, Collider Other)> _nearbyPairs = [], _enteredPairs = [];
    private readonly List<(int, int)> _contactsInStep = [], _endedPairs = [];

    /// <summary>Selects the pairs of shapes that the broad phase keeps track of.</summary>
    private static bool CanInteract(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        if (a.RigidBody == b.RigidBody) return false;
        if (a.Collider.IsVolume || b.Collider.IsVolume) return CanDetect(a.Collider, b.Collider) || CanDetect(b.Collider, a.Collider);
        return Layers.CanCollide(a.Layer, b.Layer);
    }

    private static bool CanDetect(Collider volume, Collider other) => volume.IsVolume && (!other.IsVolume || volume.DetectsVolumes);

    /// <summary>
    /// Handles all pairs with overlapping bounding boxes, oldest shapes first. Battles can only be repeated exactly if this order is always
    /// the same, and the broad phase returns the pairs in a different order each time the program is started.
    /// </summary>
    private void HandlePairsInOrder()
    {
        _world.DynamicTree.EnumerateOverlaps(_addPair);
        _pairs.Sort(_oldestFirst);
        foreach (var (a, b) in _pairs) HandlePair(a, b);
        _pairs.Clear();
    }

    private void AddPair(IDynamicTreeProxy x, IDynamicTreeProxy y)
    {
        var (a, b) = ((Solid)x, (Solid)y);
        _pairs.Add(a.ShapeId < b.ShapeId ? (a, b) : (b, a));
    }

    /// <summary>
    /// Prevents the physics library from searching for contacts itself, because they have all been added before its step.
    /// </summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy x, IDynamicTreeProxy y) => false;

    private void HandlePair(Solid a, Solid b)
    {
        if (a.Collider.IsVolume || b.Collider.IsVolume)
        {
            if (CanDetect(a.Collider, b.Collider)) _nearbyPairs.Add((a.Collider, b.Collider));
            if (CanDetect(b.Collider, a.Collider)) _nearbyPairs.Add((b.Collider, a.Collider));
        }
        else if (Layers.CanCollide(a.Layer, b.Layer) && Layers.CanCollide(a.Collider, b.Collider)) Collide(a, b);
    }

    private void Collide(Solid a, Solid b)
    {
        ref var dataA = ref a.RigidBody.Data;
        ref var dataB = ref b.RigidBody.Data;
        if (!dataA.IsActive && !dataB.IsActive) return;
        if (dataA.MotionType != MotionType.Dynamic && dataB.MotionType != MotionType.Dynamic) return;
        var areTouching = NarrowPhase.MprEpa(
            a, b, dataA.Orientation, dataB.Orientation, dataA.Position, dataB.Position,
            out var pointA, out var pointB, out var normal, out _);
        if (!areTouching) return;
        if (a.Layer == Layers.ClashLayer && b.Layer == Layers.ClashLayer)
        {
            PushHorizontally(a, b, 0.5f * (pointA + pointB), normal);
            return;
        }
        CollisionManifold contacts = default;
        contacts.BuildManifold(a, b, pointA, pointB, normal);
        _world.RegisterContact(a.ShapeId, b.ShapeId, a.RigidBody, b.RigidBody, normal, ref contacts);
        RecordContact(a.Collider, b.Collider, pointA, -(Vector3)normal);
    }

    /// <summary>
    /// Makes two vehicles push each other horizontally, at the height of their centres of mass. With real contacts, a crash or a crowd
    /// would lift one vehicle onto the others, where its wheels can't reach the ground.
    /// </summary>
    private void PushHorizontally(Solid a, Solid b, JVector contactPoint, JVector normal)
    {
        var (centreA, centreB) = (a.RigidBody.Data.Position, b.RigidBody.Data.Position);
        normal.Y = 0;
        if (normal.Length() < 0.3f) normal = new(centreB.X - centreA.X, 0, centreB.Z - centreA.Z);
        normal = JVector.NormalizeSafe(normal);
        if (normal == default) normal = JVector.UnitX; // one body is exactly above the other, so any horizontal direction will do
        var depth = Math.Clamp(JVector.Dot(GetSupportPoint(a, normal) - GetSupportPoint(b, -normal), normal), 0, 1);
        if (a.RigidBody.MotionType != MotionType.Dynamic) PushAway(a.RigidBody, b.RigidBody, contactPoint, normal, depth);
        else if (b.RigidBody.MotionType != MotionType.Dynamic) PushAway(b.RigidBody, a.RigidBody, contactPoint, -normal, depth);
        else
        {
            var halfDepth = normal * (0.5f * depth);
            JVector pointA = new(contactPoint.X + halfDepth.X, centreA.Y, contactPoint.Z + halfDepth.Z);
            JVector pointB = new(contactPoint.X - halfDepth.X, centreB.Y, contactPoint.Z - halfDepth.Z);
            _world.RegisterContact(a.ShapeId, b.ShapeId, a.RigidBody, b.RigidBody, pointA, pointB, normal);
        }
        RecordContact(a.Collider, b.Collider, contactPoint, -(Vector3)normal);
    }

    /// <summary>
    /// Makes a kinematic body push another one, by changing the other body's velocity before the solver runs. Walls can then still stop the
    /// pushed body. A normal contact would press it through them.
    /// </summary>
    /// <param name="direction">Horizontal direction from the kinematic body to the other one.</param>
    /// <param name="depth">How far the bodies overlap, in metres.</param>
    private static void PushAway(RigidBody pusher, RigidBody target, JVector contactPoint, JVector direction, float depth)
    {
        const float separationSeconds = 0.1f; // time in which overlapping bodies are pushed apart
        var canTipOver = (target.AllowedMotion & MotionAxes.Angular) != 0;
        var maxSeparationSpeed = canTipOver ? 2 : 4; // maximum speed of the separation in metres per second
        ref var pusherData = ref pusher.Data;
        ref var targetData = ref target.Data;
        contactPoint.Y = targetData.Position.Y; // a push at any other height would tilt the vehicle
        var leverArm = contactPoint - targetData.Position;
        var pusherVelocity = pusher.Tag is Body pusherBody ? pusherBody.AverageVelocity : default;
        var approachVelocity = pusherVelocity + pusherData.AngularVelocity % (contactPoint - pusherData.Position)
            - targetData.Velocity - targetData.AngularVelocity % leverArm;
        var missingSpeed = JVector.Dot(approachVelocity, direction) + MathF.Min(depth / separationSeconds, maxSeparationSpeed);
        if (missingSpeed <= 0) return;
        var angularResponse = JVector.Transform(leverArm % direction, targetData.InverseInertiaWorld);
        var impulse = missingSpeed / (1 / target.Mass + JVector.Dot(angularResponse % leverArm, direction));
        target.Velocity += impulse / target.Mass * direction;
        target.AngularVelocity += impulse * angularResponse;
    }

    private static JVector GetSupportPoint(Solid solid, in JVector direction)
    {
        ref var data = ref solid.RigidBody.Data;
        solid.SupportMap(JVector.ConjugatedTransform(direction, data.Orientation), out var point);
        return JVector.Transform(point, data.Orientation) + data.Position;
    }

    /// <param name="normal">Direction from the second collider to the first.</param>
    private void RecordContact(Collider first, Collider second, Vector3 point, Vector3 normal)
    {
        var key = (first.Id, second.Id);
        var isKnown = _contacts.TryGetValue(key, out var lastContact);
        if (isKnown && lastContact.Step == _step) return;
        _contacts[key] = new(first, second, point, normal, !isKnown || _step - lastContact.Step > RestingSteps, _step);
        _contactsInStep.Add(key);
    }

    /// <summary>Runs the callbacks for volumes and contacts. They may create, disable and destroy anything.</summary>
    public void RunCallbacks()
    {
        UpdateOverlaps();
        foreach (var key in _endedPairs)
            if (_overlaps.Remove(key, out var pair)) Notify(pair.Volume, pair.Other, Callbacks.OnVolumeLeft);
        _endedPairs.Clear();
        foreach (var (volume, other) in _enteredPairs) Notify(volume, other, Callbacks.OnVolumeEntered);
        _enteredPairs.Clear();

        foreach (var key in _contactsInStep)
        {
            var (first, other, point, normal, isFirst, _) = _contacts[key];
            Notify(new(first, other, point, normal, isFirst));
            Notify(new(other, first, point, -normal, isFirst));
        }
        _contactsInStep.Clear();
        if (_step % 64 == 0) ForgetOldContacts();
    }

    private void UpdateOverlaps()
    {
        foreach (var (volume, other) in _nearbyPairs)
        {
            if (!AreOverlapping(volume, other)) continue;
            var key = (volume.Id, other.Id);
            if (!_overlaps.ContainsKey(key)) _enteredPairs.Add((volume, other));
            _overlaps[key] = new(volume, other, _step);
        }
        _nearbyPairs.Clear();
        // Sleeping colliders aren't tested, so a pair still counts as overlapping while both are asleep.
        foreach (var (key, pair) in _overlaps)
            if (pair.Step != _step && !(IsAsleep(pair.Volume) && IsAsleep(pair.Other))) _endedPairs.Add(key);
    }

    private static bool AreOverlapping(Collider first, Collider second)
    {
        foreach (var a in first.Solids)
            foreach (var b in second.Solids)
            {
                ref var dataA = ref a.RigidBody.Data;
                ref var dataB = ref b.RigidBody.Data;
                if (NarrowPhase.Overlap(a, b, dataA.Orientation, dataB.Orientation, dataA.Position, dataB.Position)) return true;
            }
        return false;
    }

    private static bool IsAsleep(Collider collider) => collider.Solids is [{ RigidBody.IsActive: false }, ..];

    private void ForgetOldContacts()
    {
        foreach (var (key, pair) in _contacts)
            if (_step - pair.Step > RestingSteps && !(IsAsleep(pair.First) && IsAsleep(pair.Second))) _endedPairs.Add(key);
        foreach (var key in _endedPairs) _contacts.Remove(key);
        _endedPairs.Clear();
    }

    private static void Notify(Collider volume, Collider other, Callbacks callback)
    {
        if (!volume.IsLive) return;
        var components = volume.Node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.OverriddenCallbacks & callback) == 0 || !component.IsLive) continue;
            try
            {
                if (callback == Callbacks.OnVolumeEntered) component.OnVolumeEntered(other);
                else component.OnVolumeLeft(other);
            }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }

    private static void Notify(in Contact contact)
    {
        var node = contact.OwnCollider.Node;
        var body = contact.OwnCollider.Owner?.Node;
        Notify(node, contact);
        if (body != null && body != node) Notify(body, contact);
    }

    private static void Notify(Node node, in Contact contact)
    {
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.OverriddenCallbacks & Callbacks.OnTouched) == 0 || !component.IsLive) continue;
            try { component.OnTouched(contact); }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }
}
