namespace Fenwaith.Engine;

/// <summary>A solid shape, or a trigger volume. It belongs to the nearest body above it, and is static if there is none.</summary>
public class Collider : Component
{
    private static int _lastId;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _lastId); // background threads build nodes, too

    public ColliderShape Shape { get; set { field = value; InvalidateShape(); } } = ColliderShape.Box(1, 1, 1);
    public Vector3 Centre { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this is a trigger volume, which pushes nothing but tells its node what enters and leaves it.</summary>
    public bool IsVolume { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this trigger volume detects other volumes, too, not only solid shapes.</summary>
    public bool DetectsVolumes { get; set { field = value; InvalidateShape(); } }
    public Body? Body => Node.GetAbove<Body>();

    // ---- connection to the physics library ----

    public Collider() => Solids = new(this);

    /// <summary>The shapes that represent this collider in the physics library, even if it is a volume.</summary>
    internal ColliderSolids Solids { get; }

    /// <summary>The body that the solids belong to, or null if they are static. Follows <see cref="Body"/> before the next step.</summary>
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
/// <param name="Size">The lengths of a box, the radius of a ball (x), or the radius (x) and height (y) of a capsule.</param>
public readonly record struct ColliderShape(ShapeKind Kind, Vector3 Size, Mesh? Mesh = null)
{
    /// <summary>A more detailed mesh for shots and lines of sight, in local space. It should fit into the simple shape.</summary>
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
