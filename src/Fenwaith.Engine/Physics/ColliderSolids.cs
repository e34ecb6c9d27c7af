namespace Fenwaith.Engine;

/// <summary>The shapes that represent a collider in the physics library. They belong to the nearest body above it.</summary>
/// <remarks><see cref="Update"/> is called after any change, and before it <see cref="Invalidate"/> if the shape has changed.</remarks>
internal sealed class ColliderSolids(Collider collider)
{
    /// <summary>The shape and scale from which the solids were created, or null if they have to be created again.</summary>
    private (ColliderShape Shape, Vector3 Scale)? _source;
    private Pose _pose;

    public Solid[] All { get; private set; } = [];
    public Body? Owner { get; private set; } // the body that the solids belong to, or null if they are static
    public bool AreAsleep => All is [{ RigidBody.IsActive: false }, ..];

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

    /// <summary>Passes the collider's current shape and pose to the physics library.</summary>
    /// <param name="staticBody">The rigid body that holds all static colliders.</param>
    public void Update(RigidBody staticBody)
    {
        var owner = Body.FindOwner(collider);
        var source = (collider.Shape, collider.Node.WorldScale);
        if (owner == Owner && _source == source)
        {
            Place();
            return;
        }
        Remove();
        Owner = owner;
        _source = source;
        All = SolidFactory.Create(collider, isDynamic: owner is { IsKinematic: false });
        owner?.Colliders.Add(collider);
        SetPose(GetCurrentPose());
        // The mass and inertia are set by the body itself, not by the physics library.
        foreach (var solid in All) (owner?.RigidBody ?? staticBody).AddShape(solid, MassInertiaUpdateMode.Preserve);
        owner?.UpdateForColliders();
    }

    public void Place()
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
            solid.SetPose(pose.Position, pose.Rotation);
        }
    }

    public void Remove()
    {
        foreach (var solid in All) solid.RigidBody?.RemoveShape(solid, MassInertiaUpdateMode.Preserve);
        Owner?.Colliders.Remove(collider);
        ForgetRemoved();
    }

    /// <summary>Called when the solids have been removed from the physics library, for example together with their body.</summary>
    public void ForgetRemoved()
    {
        Owner = null;
        All = [];
        Invalidate();
    }
}

/// <summary>Creates a collider's shapes for the physics library, scaled like its node.</summary>
internal static class SolidFactory
{
    public static Solid[] Create(Collider collider, bool isDynamic)
    {
        var scale = Vector3.Abs(collider.Node.WorldScale);
        var (kind, size, mesh) = collider.Shape;
        return kind switch
        {
            ShapeKind.Box => [new BoxSolid(collider, size * scale)],
            ShapeKind.Ball => [CreateBall(collider, scale)],
            ShapeKind.Capsule => [CreateCapsule(collider, scale)],
            ShapeKind.Hull when mesh != null => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null && isDynamic => [new HullSolid(collider, mesh, scale)],
            ShapeKind.Mesh when mesh != null => [.. CreateTriangles(collider, mesh, scale)],
            _ => [], // the mesh is missing
        };
    }

    private static CapsuleSolid CreateBall(Collider collider, Vector3 scale)
    {
        var radius = collider.Shape.Size.X * MathF.Max(MathF.Max(scale.X, scale.Y), scale.Z);
        return new(collider, radius, length: 0);
    }

    private static CapsuleSolid CreateCapsule(Collider collider, Vector3 scale)
    {
        var radius = collider.Shape.Size.X * MathF.Max(scale.X, scale.Z);
        var height = collider.Shape.Size.Y * scale.Y; // with both round ends
        return new(collider, radius, length: height - 2 * radius);
    }

    private static IEnumerable<Solid> CreateTriangles(Collider collider, Mesh mesh, Vector3 scale)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (GetVertex(i), GetVertex(i + 1), GetVertex(i + 2));
            var hasArea = Vector3.Cross(b - a, c - a).LengthSquared() > 1e-10f;
            if (hasArea) yield return new TriangleSolid(collider, a, b, c);
        }

        Vector3 GetVertex(int index) => mesh.Vertices[mesh.Indices[index]].Position * scale;
    }
}
