namespace Fenwaith.Engine;

/// <summary>The shapes that represent a collider in the physics library: one, or many for a mesh.</summary>
/// <remarks>
/// <see cref="Update"/> is called after any change. If the collider's shape has changed, <see cref="Invalidate"/> is
/// called before it.
/// </remarks>
internal sealed class ColliderSolids(Collider collider)
{
    /// <summary>What the solids were created from, or null if they have to be created again.</summary>
    private (ColliderShape Shape, Vector3 Scale)? _source;
    private Pose _pose;

    public Solid[] All { get; private set; } = [];
    public Body? Owner { get; private set; } // the body that the solids belong to, or null if they are static

    /// <summary>Whether the body of the solids is asleep. All of them belong to the same one.</summary>
    public bool AreAsleep => All is [{ RigidBody.IsActive: false }, ..];

    /// <summary>Passes the collider's current shape and pose to the physics library.</summary>
    /// <param name="staticBody">The rigid body that holds all static colliders.</param>
    public void Update(RigidBody staticBody)
    {
        var owner = Body.FindOwner(collider);
        var source = (collider.Shape, collider.Node.WorldScale);
        if (owner == Owner && _source == source)
        {
            UpdatePose();
            return;
        }
        Remove();
        Owner = owner;
        _source = source;
        All = SolidFactory.Create(collider, isDynamic: owner is { IsKinematic: false });
        owner?.Colliders.Add(collider);
        SetPose(GetCurrentPose());
        var rigidBody = owner?.RigidBody ?? staticBody;
        // The body itself sets its mass and inertia.
        foreach (var solid in All) rigidBody.AddShape(solid, MassInertiaUpdateMode.Preserve);
        owner?.UpdateForColliders();
    }

    /// <summary>Moves the solids if the collider has moved on its body or, if it is static, in the world.</summary>
    public void UpdatePose()
    {
        var pose = GetCurrentPose();
        if (pose.IsNear(_pose)) return;
        SetPose(pose);
        foreach (var solid in All)
        {
            solid.UpdateWorldBoundingBox();
            solid.RigidBody.World.DynamicTree.Update(solid);
        }
    }

    private Pose GetCurrentPose()
    {
        var pose = Pose.RelativeTo(Owner, collider.Node, collider.Centre);
        if (Owner == null) return pose;
        var centreOfMass = Owner.CentreOfMass * Owner.Node.WorldScale; // the origin of a body in the physics library
        return pose with { Position = pose.Position - centreOfMass };
    }

    private void SetPose(Pose pose)
    {
        _pose = pose;
        foreach (var solid in All)
        {
            solid.Layer = collider.Node.Layer;
            solid.SetPoseInBody(pose.Position, pose.Rotation);
        }
    }

    /// <summary>Makes the next update create the solids again.</summary>
    public void Invalidate() => _source = null;

    public void UpdateLayer()
    {
        foreach (var solid in All)
        {
            solid.Layer = collider.Node.Layer;
            solid.RigidBody.World.DynamicTree.Update(solid); // updates which colliders this one can collide with
        }
    }

    public void Remove()
    {
        foreach (var solid in All) solid.RigidBody?.RemoveShape(solid, MassInertiaUpdateMode.Preserve);
        Owner?.Colliders.Remove(collider);
        ForgetRemoved();
    }

    /// <summary>Forgets solids that the physics library has removed already, for example with their body.</summary>
    public void ForgetRemoved()
    {
        Owner = null;
        All = [];
        Invalidate();
    }
}
