namespace Fenwaith.Engine;

public enum ShapeKind { Box, Ball, Capsule, Hull, Mesh }

/// <summary>The shape of a collider. For a dynamic body, a mesh is replaced by its convex hull.</summary>
public readonly record struct ColliderShape(ShapeKind Kind, Vector3 Size, Mesh? Mesh = null)
{
    /// <summary>A more detailed mesh for shots and lines of sight, in local space. It should fit into the simple shape.</summary>
    public Mesh? DrawnMesh { get; init; }

    public static ColliderShape Box(float x, float y, float z) => new(ShapeKind.Box, new(x, y, z));
    public static ColliderShape Ball(float radius) => new(ShapeKind.Ball, new(radius));

    /// <summary>The convex hull of a mesh. Calculated immediately, while the scene is still loading.</summary>
    public static ColliderShape Hull(Mesh mesh)
    {
        _ = mesh.ConvexHullPoints;
        return new(ShapeKind.Hull, default, mesh);
    }

    /// <summary>A capsule along the y axis. The height includes both round ends.</summary>
    public static ColliderShape Capsule(float radius, float height) => new(ShapeKind.Capsule, new(radius, height, radius));
}
