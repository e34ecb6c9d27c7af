/*
 * Collects changes to bodies, colliders, wheels and joints, and passes them to the physics library
 * together. Components are queued at most once, and ApplyChanges works through the queues; the
 * public ray casts and overlap queries call it first, so they see the current scene. Bodies own
 * the colliders and wheels below them, so a body that is new or removed queues its colliders
 * again, and these look up their owner when they are applied. Removal takes effect at once and
 * doesn't wait for the queues.
 */
using Jitter2.Dynamics;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    /// <summary>
    /// A body, collider or wheel has IsChangeQueued set while it waits in its list, which saves
    /// searching the list for duplicates.
    /// </summary>
    private readonly List<Body> _changedBodies = [];
    private readonly List<Collider> _changedColliders = [];
    private readonly List<Wheel> _changedWheels = [];
    private readonly List<Joint> _changedJoints = [];
    private readonly List<Component> _componentsBelow = [];

    public void QueueChange(Body body)
    {
        if (body.IsChangeQueued || body.Node == _nodeKeepingBody) return;
        body.IsChangeQueued = true;
        _changedBodies.Add(body);
    }

    public void QueueChange(Collider collider)
    {
        if (collider.IsChangeQueued) return;
        collider.IsChangeQueued = true;
        _changedColliders.Add(collider);
    }

    public void QueueChange(Wheel wheel)
    {
        if (wheel.IsChangeQueued) return;
        wheel.IsChangeQueued = true;
        _changedWheels.Add(wheel);
    }

    /// <summary>
    /// Joints have no such flag, so the list itself is searched. They can stay in it over several
    /// calls of ApplyChanges, until both bodies are live.
    /// </summary>
    public void QueueChange(Joint joint)
    {
        if (!_changedJoints.Contains(joint)) _changedJoints.Add(joint);
    }

    /// <summary>
    /// Passes all queued changes to the physics library. Bodies come first, because colliders, wheels and joints are attached to them.
    /// </summary>
    public void ApplyChanges()
    {
        if (_changedBodies.Count > 0) ApplyBodyChanges();
        if (_changedColliders.Count > 0) ApplyColliderChanges();
        if (_changedWheels.Count > 0) ApplyWheelChanges();
        // Runs backwards so that RemoveAt doesn't make it skip a joint. Connect releases old
        // constraints first, so a joint that is already connected gets rebuilt.
        for (var i = _changedJoints.Count - 1; i >= 0; i--)
            if (!_changedJoints[i].IsLive || Connect(_changedJoints[i])) _changedJoints.RemoveAt(i);
    }

    private void ApplyBodyChanges()
    {
        // Count is read again in each pass, so a body queued while the loop runs is still handled,
        // where foreach would throw.
        for (var i = 0; i < _changedBodies.Count; i++)
        {
            var body = _changedBodies[i];
            body.IsChangeQueued = false;
            if (!body.IsLive) continue;
            var isNew = !_bodies.Contains(body);
            body.MoveToNode(_world);
            if (!isNew) continue;
            _bodies.Add(body);
            // Colliders and wheels below the new body may now belong to it.
            body.Node.GetBelow(_componentsBelow);
            foreach (var component in _componentsBelow)
            {
                if (component is Collider { IsLive: true } collider) QueueChange(collider);
                if (component is Wheel { IsLive: true } wheel) QueueChange(wheel);
            }
            _componentsBelow.Clear();
        }
        _changedBodies.Clear();
    }

    private void ApplyColliderChanges()
    {
        for (var i = 0; i < _changedColliders.Count; i++)
        {
            var collider = _changedColliders[i];
            collider.IsChangeQueued = false;
            if (!collider.IsLive || collider is Terrain) continue;
            var owner = FindOwner(collider);
            var shapeSettings = (collider.Shape, collider.Node.WorldScale);
            // Solids are rebuilt only if the owner, shape or world scale has changed, or if there
            // are none, as after Detach. Otherwise it's enough to move them.
            if (owner != collider.Owner || collider.BuiltShape != shapeSettings || collider.Solids.Length == 0)
            {
                Detach(collider);
                collider.Owner = owner;
                collider.BuiltShape = shapeSettings;
                collider.Solids = SolidFactory.Create(collider, owner is { IsKinematic: false });
                owner?.Colliders.Add(collider);
                // The solids get their pose before they are added to a rigid body. They aren't in
                // the tree of colliders yet, so isNew skips updating it.
                PlaceShapes(collider, isNew: true);
                foreach (var solid in collider.Solids) (owner?.RigidBody ?? _staticBody).AddShape(solid, MassInertiaUpdateMode.Preserve);
                owner?.UpdateForColliders();
            }
            else PlaceShapes(collider);
        }
        _changedColliders.Clear();
    }

    private static Body? FindOwner(Component component) => component.Node.GetAbove<Body>() is { IsLive: true } body ? body : null;

    /// <summary>Moves a collider's shapes to the pose of its node, relative to its body.</summary>
    public void PlaceShapes(Collider collider, bool isNew = false)
    {
        var (centre, rotation) = ToBodySpace(collider.Node, collider.Centre, collider.Owner?.Node);
        // The origin of a rigid body is its centre of mass, not its node, so shapes are placed
        // relative to that.
        if (collider.Owner is { } owner) centre -= owner.CentreOfMass * owner.Node.WorldScale;
        var previousPose = collider.BuiltPose;
        // Ignores moves below about 0.03 mm, as 1e-9 is a squared distance. Abs is needed because
        // q and -q are the same rotation. BuiltPose stays as it is when a move is ignored, so slow
        // drift adds up until it passes the limit.
        var isUnchanged = Vector3.DistanceSquared(previousPose.Centre, centre) < 1e-9f
            && MathF.Abs(Quaternion.Dot(previousPose.Rotation, rotation)) > 0.9999999f;
        if (isUnchanged && !isNew) return;
        collider.BuiltPose = (centre, rotation);
        foreach (var solid in collider.Solids)
        {
            solid.Layer = collider.Node.Layer;
            solid.SetPose(centre, rotation);
            if (isNew) continue;
            solid.UpdateWorldBoundingBox();
            _world.DynamicTree.Update(solid);
        }
    }

    /// <summary>
    /// Converts a point and a node's rotation to the space of its body, in metres, or to world space if it has none. Combines the local
    /// transforms node by node, because world coordinates would add rounding errors.
    /// </summary>
    private static (Vector3 Point, Quaternion Rotation) ToBodySpace(Node node, Vector3 point, Node? bodyNode)
    {
        if (bodyNode == null) return (node.ToWorld(point), node.Rotation);
        _ = node.Position; // further changes are only reported once the transform has been read
        var rotation = Quaternion.Identity;
        // Stops below the body's node, whose position and rotation are the rigid body's own; only
        // its scale is applied at the end. With a body scale of 2, a child at (1, 0, 0) ends up at
        // (2, 0, 0). For a collider on the body's own node the loop doesn't run, and the rotation
        // is the identity.
        for (var current = node; current != bodyNode && current != null; current = current.Parent)
        {
            point = current.LocalPosition + Vector3.Transform(point * current.LocalScale, current.LocalRotation);
            rotation = current.LocalRotation * rotation;
        }
        return (point * bodyNode.WorldScale, rotation);
    }

    private void ApplyWheelChanges()
    {
        foreach (var wheel in _changedWheels)
        {
            wheel.IsChangeQueued = false;
            if (!wheel.IsLive) continue;
            var owner = FindOwner(wheel);
            if (owner != wheel.Owner)
            {
                wheel.Owner?.Wheels.Remove(wheel);
                owner?.Wheels.Add(wheel);
                wheel.Owner = owner;
                owner?.UpdateForColliders();
            }
            if (owner == null) continue;
            var (position, rotation) = ToBodySpace(wheel.Node, wheel.Centre, owner.Node);
            // Yaw is the angle of this vector around the vertical axis in degrees: (0, 0, 1) gives
            // 0 and (1, 0, 0) gives 90. Dividing the position by the world scale undoes the
            // scaling in ToBodySpace.
            var forward = Vector3.Transform(Vector3.UnitZ, rotation);
            (wheel.LocalPosition, wheel.Yaw) = (position / owner.Node.WorldScale, MathF.Atan2(forward.X, forward.Z) * (180 / MathF.PI));
        }
        _changedWheels.Clear();
    }

    public void Remove(Body body)
    {
        if (!_bodies.Remove(body)) return;
        // Joints are queued first and released afterwards, because Release removes them from the
        // list that this loop walks through.
        foreach (var joint in _joints)
            if (joint.IsAttachedTo(body)) QueueChange(joint);
        ReleaseChangedJoints();
        // Without the body, its remaining colliders are static.
        foreach (var collider in body.Colliders)
        {
            (collider.Owner, collider.Solids) = (null, []);
            // Detach can't be used here, as it would change body.Colliders during the loop. With
            // no solids left, the collider is rebuilt by the next ApplyChanges.
            QueueChange(collider);
        }
        body.RemoveFromWorld(_world);
    }

    public void Remove(Collider collider)
    {
        var isStatic = collider.Owner == null;
        // Has to be read before Detach, which clears the solids and the owner.
        var box = isStatic ? GetBoundingBox(collider) : default;
        var owner = collider.Owner;
        Detach(collider);
        owner?.UpdateForColliders();
        if (isStatic && !collider.IsVolume) WakeBodiesAround(box);
    }

    /// <summary>
    /// Leaves the collider without owner and solids. It doesn't call UpdateForColliders, so that is
    /// up to the caller.
    /// </summary>
    private static void Detach(Collider collider)
    {
        foreach (var solid in collider.Solids) solid.RigidBody?.RemoveShape(solid, MassInertiaUpdateMode.Preserve);
        collider.Owner?.Colliders.Remove(collider);
        (collider.Owner, collider.Solids) = (null, []);
    }

    public void Remove(Wheel wheel)
    {
        wheel.Owner?.Wheels.Remove(wheel);
        wheel.Owner = null;
    }

    /// <summary>
    /// Applies a new layer immediately, so that rays take it into account. Volumes detect all layers, so they aren't affected.
    /// </summary>
    public void UpdateLayer(Collider collider)
    {
        foreach (var solid in collider.Solids)
        {
            solid.Layer = collider.Node.Layer;
            _world.DynamicTree.Update(solid); // updates which colliders this one can collide with
        }
    }

    private static (Vector3, Vector3) GetBoundingBox(Collider collider)
    {
        if (collider.Solids.Length == 0) return default;
        // Starts with an inverted box, so that the first solid's box replaces both corners.
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var solid in collider.Solids)
        {
            var box = solid.WorldBoundingBox;
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        return (min, max);
    }
}
