namespace Fenwaith.Engine;

public enum FormKind { Box, Ball, Capsule, Hull, Mesh }

/// <summary>The shape of a collider. A mesh stands still; on a body that moves its hull counts.</summary>
public readonly record struct Form(FormKind Kind, Vector3 Size, Mesh? Mesh = null)
{
    /// <summary>
    /// What shots and sight meet of the thing, in its node's space. They may miss what sticks out of the form. None: the form itself.
    /// </summary>
    public Mesh? Drawn { get; init; }

    public static Form Box(float x, float y, float z) => new(FormKind.Box, new(x, y, z));
    public static Form Ball(float radius) => new(FormKind.Ball, new(radius));

    /// <summary>The tight skin around a mesh. It is found here, so that a scene has it before its things are live.</summary>
    public static Form Hull(Mesh mesh)
    {
        _ = mesh.Outermost;
        return new(FormKind.Hull, default, mesh);
    }

    /// <summary>Stands along y; the height holds both round ends.</summary>
    public static Form Capsule(float radius, float height) => new(FormKind.Capsule, new(radius, height, radius));
}
