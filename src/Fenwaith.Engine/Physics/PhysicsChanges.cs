using Jitter2.Collision;
using Jitter2.DataStructures;

namespace Fenwaith.Engine;

/// <summary>Holds all live bodies, and passes changes of nodes to the physics library before the next step or query.</summary>
/// <param name="staticBody">The rigid body that holds all static colliders.</param>
internal sealed class PhysicsChanges(World world, RigidBody staticBody, JointConnections joints)
{
    private readonly List<Body> _bodies = [];
    private readonly Queue<Body> _changedBodies = [];
    private readonly Queue<Collider> _changedColliders = [];
    private readonly Queue<Wheel> _changedWheels = [];

    private readonly SleepingBodies _sleepingBodies = new(world);

    private readonly List<Component> _componentsBelow = []; // reused for each search

    public ReadOnlySpan<Body> Bodies => CollectionsMarshal.AsSpan(_bodies);

    public void QueueUpdate(Body body)
    {
        if (body.IsChangeQueued) return;
        body.IsChangeQueued = true;
        _changedBodies.Enqueue(body);
    }

    public void QueueUpdate(Collider collider)
    {
        if (collider.IsChangeQueued) return;
        collider.IsChangeQueued = true;
        _changedColliders.Enqueue(collider);
    }

    public void QueueUpdate(Wheel wheel)
    {
        if (wheel.IsChangeQueued) return;
        wheel.IsChangeQueued = true;
        _changedWheels.Enqueue(wheel);
    }

    /// <summary>Applies all changes. Bodies come first, because colliders, wheels and joints are attached to them.</summary>
    public void Apply()
    {
        while (_changedBodies.TryDequeue(out var body))
        {
            body.IsChangeQueued = false;
            if (body.IsLive) AddOrMove(body);
        }
        while (_changedColliders.TryDequeue(out var collider))
        {
            collider.IsChangeQueued = false;
            if (collider.IsLive) collider.UpdateSolids(staticBody);
        }
        while (_changedWheels.TryDequeue(out var wheel))
        {
            wheel.IsChangeQueued = false;
            if (wheel.IsLive) wheel.Mount.Update();
        }
        joints.ConnectChanged();
    }

    private void AddOrMove(Body body)
    {
        if (_bodies.Contains(body))
        {
            body.SimulatedBody.MoveToNode();
            return;
        }
        body.AddToWorld(world);
        _bodies.Add(body);
        // Colliders and wheels below the new body may now belong to it.
        body.Node.GetBelow(_componentsBelow);
        foreach (var component in _componentsBelow)
        {
            if (component is Collider { IsLive: true } collider) QueueUpdate(collider);
            if (component is Wheel { IsLive: true } wheel) QueueUpdate(wheel);
        }
        _componentsBelow.Clear();
    }

    public void Remove(Body body)
    {
        if (!_bodies.Remove(body)) return;
        joints.ReleaseFrom(body);
        // Without the body, its remaining colliders are static.
        foreach (var collider in body.Colliders)
        {
            collider.Solids.ForgetRemoved();
            QueueUpdate(collider);
        }
        body.RemoveFromWorld(world);
    }

    public void Remove(Collider collider)
    {
        var owner = collider.Owner;
        var surroundings = SleepingBodies.GetSurroundings(collider);
        collider.Solids.Remove(); // after reading the owner and the surroundings, which the collider then no longer has
        owner?.UpdateForColliders();
        if (owner == null && !collider.IsVolume) _sleepingBodies.WakeInside(surroundings);
    }
}

/// <summary>Wakes bodies that have fallen asleep on a static collider when that is removed, so that they fall.</summary>
internal sealed class SleepingBodies(World world)
{
    /// <summary>Bodies that rest on a collider are slightly above it, by up to this number of metres.</summary>
    private const float RestingMargin = 0.1f;

    private readonly List<Body> _bodiesToWake = []; // reused for each search

    public static JBoundingBox GetSurroundings(Collider collider)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var solid in collider.Solids.All)
        {
            var box = solid.WorldBoundingBox;
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        return new(min - new Vector3(RestingMargin), max + new Vector3(RestingMargin));
    }

    public void WakeInside(in JBoundingBox box)
    {
        BodyCollector collector = new(_bodiesToWake);
        world.DynamicTree.Query(ref collector, box);
        foreach (var body in _bodiesToWake) body.RigidBody.SetActivationState(true);
        _bodiesToWake.Clear();
    }

    private readonly struct BodyCollector(List<Body> results) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            if (((Solid)proxy).Collider.Owner is { IsKinematic: false } body) results.Add(body);
        }
    }
}
