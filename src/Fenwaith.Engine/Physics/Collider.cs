using Jitter2.Dynamics;

namespace Fenwaith.Engine;

/// <summary>
/// A solid shape, or a trigger volume that only detects other colliders. It belongs to the nearest body above it, and is static if there is
/// none.
/// </summary>
public class Collider : Component
{
    private static int _lastId;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _lastId);

    public ColliderShape Shape { get; set { field = value; InvalidateShape(); } } = ColliderShape.Box(1, 1, 1);

    /// <summary>Offset from the node in local space.</summary>
    public Vector3 Centre { get; set { field = value; InvalidateShape(); } }

    /// <summary>
    /// Whether this is a trigger volume: it doesn't push anything, but notifies its node's components of what enters and leaves it.
    /// </summary>
    public bool IsVolume { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this volume also detects other volumes.</summary>
    public bool DetectsVolumes { get; set { field = value; InvalidateShape(); } }

    public Body? Body => Node.GetAbove<Body>();

    // ---- connection to the physics library ----

    /// <summary>The settings from which the solids were created.</summary>
    private (ColliderShape, Vector3 Scale) _solidSettings;

    /// <summary>The pose of the solids relative to their body, as last passed to the physics library.</summary>
    private Pose _solidPose;

    /// <summary>The shapes that represent this collider in the physics library.</summary>
    internal Solid[] Solids { get; private set; } = [];

    /// <summary>The body that the solids belong to, or null if they are static.</summary>
    internal Body? Owner { get; private set; }
    internal bool IsChangeQueued { get; set; }

    /// <summary>Whether the collider belongs to a sleeping body.</summary>
    internal bool IsAsleep => Solids is [{ RigidBody.IsActive: false }, ..];

    private protected virtual void InvalidateShape()
    {
        if (!IsLive) return;
        _solidSettings = default;
        Simulation.Current.Changes.Add(this);
    }

    internal override void OnActivated() => Simulation.Current.Changes.Add(this);
    internal override void OnDeactivated() => Simulation.Current.Changes.Remove(this);

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.Changes.Add(this);
    }

    /// <summary>
    /// Applies a new layer immediately, so that rays take it into account. Volumes detect all layers, so they aren't affected.
    /// </summary>
    internal override void OnLayerChanged()
    {
        foreach (var solid in Solids)
        {
            solid.Layer = Node.Layer;
            solid.RigidBody.World.DynamicTree.Update(solid); // updates which colliders this one can collide with
        }
    }

    /// <summary>Passes the current shape and pose to the physics library.</summary>
    /// <param name="staticBody">The rigid body that holds all static colliders.</param>
    internal virtual void UpdateSolids(RigidBody staticBody)
    {
        var owner = Body.FindOwner(this);
        var settings = (Shape, Node.WorldScale);
        if (owner == Owner && _solidSettings == settings && Solids.Length > 0)
        {
            PlaceSolids();
            return;
        }
        RemoveSolids();
        (Owner, _solidSettings) = (owner, settings);
        Solids = SolidFactory.Create(this, isDynamic: owner is { IsKinematic: false });
        owner?.Colliders.Add(this);
        SetSolidPose(GetSolidPose());
        foreach (var solid in Solids) (owner?.RigidBody ?? staticBody).AddShape(solid, MassInertiaUpdateMode.Preserve);
        owner?.UpdateForColliders();
    }

    /// <summary>Moves the solids to the pose of the node, relative to their body.</summary>
    internal void PlaceSolids()
    {
        var pose = GetSolidPose();
        var isUnchanged = Vector3.DistanceSquared(_solidPose.Position, pose.Position) < 1e-9f
            && MathF.Abs(Quaternion.Dot(_solidPose.Rotation, pose.Rotation)) > 0.9999999f;
        if (isUnchanged) return;
        SetSolidPose(pose);
        foreach (var solid in Solids)
        {
            solid.UpdateWorldBoundingBox();
            solid.RigidBody.World.DynamicTree.Update(solid);
        }
    }

    private Pose GetSolidPose()
    {
        var pose = Pose.RelativeTo(Owner, Node, Centre);
        return Owner == null ? pose : pose with { Position = pose.Position - Owner.CentreOfMass * Owner.Node.WorldScale };
    }

    private void SetSolidPose(Pose pose)
    {
        _solidPose = pose;
        foreach (var solid in Solids)
        {
            solid.Layer = Node.Layer;
            solid.SetPose(pose.Position, pose.Rotation);
        }
    }

    internal void RemoveSolids()
    {
        foreach (var solid in Solids) solid.RigidBody?.RemoveShape(solid, MassInertiaUpdateMode.Preserve);
        Owner?.Colliders.Remove(this);
        ForgetSolids();
    }

    /// <summary>Call this when the body was removed from the physics library together with the solids.</summary>
    internal void ForgetSolids() => (Owner, Solids) = (null, []);
}
