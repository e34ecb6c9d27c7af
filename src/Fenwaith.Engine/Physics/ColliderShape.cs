namespace Fenwaith.Engine;

public enum FormKind { Box, Ball, Capsule, Hull, Mesh }

/// <summary>The shape of a collider. A mesh can't move: a dynamic body uses its convex hull instead.</summary>
public readonly record struct ColliderShape(FormKind Kind, Vector3 Size, Mesh? Mesh = null)
{
    /// <summary>
    /// The mesh that shots and lines of sight hit, in local space, or null if they hit the form itself. They may miss parts of it that
    /// stick out of the form.
    /// </summary>
    public Mesh? DrawnMesh { get; init; }

    public static ColliderShape Box(float x, float y, float z) => new(FormKind.Box, new(x, y, z));
    public static ColliderShape Ball(float radius) => new(FormKind.Ball, new(radius));

    /// <summary>The convex hull of a mesh. It is calculated here, while a scene is being built, and not when it goes live.</summary>
    public static ColliderShape Hull(Mesh mesh)
    {
        _ = mesh.ConvexHullPoints;
        return new(FormKind.Hull, default, mesh);
    }

    /// <summary>A capsule along the y axis. Its height includes both round ends.</summary>
    public static ColliderShape Capsule(float radius, float height) => new(FormKind.Capsule, new(radius, height, radius));
}
