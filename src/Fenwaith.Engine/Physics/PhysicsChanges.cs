using System.Runtime.CompilerServices;

namespace Fenwaith.Engine;

/// <summary>Collects changes of live nodes, and passes them to the physics library before it is used next.</summary>
/// <param name="staticBody">The rigid body that holds all static colliders.</param>
internal sealed class PhysicsChanges(World world, RigidBody staticBody, JointConnections joints)
{
    private readonly List<Body> _bodies = [];
    private readonly ChangeQueue<Body> _changedBodies = new();
    private readonly ChangeQueue<Collider> _changedColliders = new();
    private readonly ChangeQueue<Wheel> _changedWheels = new();
    private readonly SleepingBodies _sleepingBodies = new(world);
    private readonly List<Component> _componentsBelow = []; // reused for each search

    public ReadOnlySpan<Body> Bodies => CollectionsMarshal.AsSpan(_bodies);

    public void QueueUpdate(Body body) => _changedBodies.Add(body);
    public void QueueUpdate(Collider collider) => _changedColliders.Add(collider);
    public void QueueUpdate(Wheel wheel) => _changedWheels.Add(wheel);

    /// <summary>Applies all changes: first those of bodies, because everything else is attached to them.</summary>
    public void Apply()
    {
        while (_changedBodies.TakeNext() is { } body) AddOrMove(body);
        while (_changedColliders.TakeNext() is { } collider) collider.UpdateSolids(staticBody);
        while (_changedWheels.TakeNext() is { } wheel) wheel.Mount.Update();
        joints.ConnectQueued();
    }

    /// <summary>Adds a new body to the physics library, or moves an existing one to its node.</summary>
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
        // Without the body, its remaining colliders are static. They get new solids, as the old ones go with the body.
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

/// <summary>Components that have changed, each of them once.</summary>
internal sealed class ChangeQueue<T> where T : Component
{
    private readonly Queue<T> _components = [];

    public void Add(T component)
    {
        if (component.IsChangeQueued) return;
        component.IsChangeQueued = true;
        _components.Enqueue(component);
    }

    /// <summary>Returns the next component that is still live, or null.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)] // this runs before every ray cast
    public T? TakeNext()
    {
        while (_components.TryDequeue(out var component))
        {
            component.IsChangeQueued = false;
            if (component.IsLive) return component;
        }
        return null;
    }
}
