using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// The view and projection of a camera. The game is left-handed (x right, y up, z forward), and this matrix converts its coordinates
/// directly to OpenGL's. So meshes, physics and effects never have to convert anything.
/// </summary>
internal readonly struct View
{
    private const float Near = 0.3f, Far = 2600;

    public readonly Vector3 Eye, Forward;
    public readonly Matrix4x4 Matrix;

    public View(Camera camera)
    {
        Eye = camera.Node.Position;
        Forward = camera.Node.Forward;
        var lens = camera.OrthoHeight > 0
            ? Ortho(camera.OrthoHeight, camera.Aspect)
            : Perspective(camera.FieldOfView, camera.Aspect);
        Matrix = Matrix4x4.CreateLookToLeftHanded(Eye, Forward, camera.Node.Up) * lens;
    }

    /// <summary>Creates a perspective projection. Depth increases forwards (w = +z) and ranges from -1 to 1, as OpenGL expects.</summary>
    private static Matrix4x4 Perspective(float fieldOfView, float aspect)
    {
        var y = 1 / MathF.Tan(fieldOfView * MathF.PI / 360);
        return new(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (Far + Near) / (Far - Near), 1,
            0, 0, -2 * Far * Near / (Far - Near), 0);
    }

    private static Matrix4x4 Ortho(float height, float aspect) =>
        new(2 / (height * aspect), 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / Far, 0, 0, 0, -1, 1);

    /// <summary>Whether a box might be visible. False only if the whole box is certainly outside the view.</summary>
    public bool IsBoxVisible(Vector3 low, Vector3 high)
    {
        int left = 0, right = 0, under = 0, over = 0, behind = 0;
        for (var i = 0; i < 8; i++)
        {
            float x = (i & 1) == 0 ? low.X : high.X, y = (i & 2) == 0 ? low.Y : high.Y, z = (i & 4) == 0 ? low.Z : high.Z;
            var corner = Vector4.Transform(new Vector4(x, y, z, 1), Matrix);
            if (corner.X < -corner.W) left++;
            if (corner.X > corner.W) right++;
            if (corner.Y < -corner.W) under++;
            if (corner.Y > corner.W) over++;
            if (corner.Z < -corner.W) behind++;
        }
        return left < 8 && right < 8 && under < 8 && over < 8 && behind < 8;
    }
}
