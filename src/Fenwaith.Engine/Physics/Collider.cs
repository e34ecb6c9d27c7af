namespace Fenwaith.Engine;

/// <summary>A shape that others collide with, or a trigger volume that detects them.</summary>
/// <remarks>It belongs to the nearest body above it, and is static if there is none.</remarks>
public class Collider : Component
{
    private static int _lastId;

    public ColliderShape Shape { get; set { field = value; InvalidateShape(); } } = ColliderShape.Box(1, 1, 1);
    public Vector3 Centre { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this is a trigger volume: it pushes nothing, but reports what enters and leaves it.</summary>
    public bool IsVolume { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this trigger volume detects other volumes, too, not only solid shapes.</summary>
    public bool DetectsVolumes { get; set { field = value; InvalidateShape(); } }

    public Body? Body => Node.GetAbove<Body>();

    // ---- connection to the physics library ----

    public Collider() => Solids = new(this);

    // Counted atomically, because background threads build nodes, too.
    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _lastId);

    /// <summary>The shapes that represent this collider in the physics library, even if it is a volume.</summary>
    internal ColliderSolids Solids { get; }

    /// <summary>The body that the solids belong to, or null if they are static.</summary>
    /// <remarks>When <see cref="Body"/> changes, this follows before the next physics step.</remarks>
    internal Body? Owner => Solids.Owner;

    private protected virtual void InvalidateShape()
    {
        if (!IsLive) return;
        Solids.Invalidate();
        Simulation.Current.Changes.QueueUpdate(this);
    }

    internal override void OnActivated() => Simulation.Current.Changes.QueueUpdate(this);
    internal override void OnDeactivated() => Simulation.Current.Changes.Remove(this);

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.Changes.QueueUpdate(this);
    }

    /// <summary>Applies a new layer immediately, because it affects rays.</summary>
    internal override void OnLayerChanged() => Solids.UpdateLayer();

    /// <param name="staticBody">The rigid body that holds all static colliders.</param>
    internal virtual void UpdateSolids(RigidBody staticBody) => Solids.Update(staticBody);
}

public enum ShapeKind { Box, Ball, Capsule, Hull, Mesh }

/// <summary>The shape of a collider. For a dynamic body, a mesh is replaced by its convex hull.</summary>
/// <param name="Size">Lengths of a box, radius of a ball (x), or radius (x) and height (y) of a capsule.</param>
public readonly record struct ColliderShape(ShapeKind Kind, Vector3 Size, Mesh? Mesh = null)
{
    /// <summary>A more detailed mesh for shots and lines of sight, in local space.</summary>
    /// <remarks>It should fit into the simple shape.</remarks>
    public Mesh? DrawnMesh { get; init; }

    public static ColliderShape Box(float x, float y, float z) => new(ShapeKind.Box, new(x, y, z));
    public static ColliderShape Ball(float radius) => new(ShapeKind.Ball, new(radius));

    /// <summary>The convex hull of a mesh. Calculated immediately, while the scene is still loading.</summary>
    public static ColliderShape Hull(Mesh mesh)
    {
        _ = mesh.ConvexHullPoints; // calculated on first access
        return new(ShapeKind.Hull, default, mesh);
    }

    /// <summary>A capsule along the y axis. The height includes both round ends.</summary>
    public static ColliderShape Capsule(float radius, float height) =>
        new(ShapeKind.Capsule, new(radius, height, radius));
}
