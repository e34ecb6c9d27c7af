using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// The view and projection of a camera. The game is left-handed (x right, y up, z forward), and this matrix converts its coordinates
/// directly to OpenGL's. So meshes, physics and effects never have to convert anything.
/// </summary>
internal readonly struct View
{
    private const float NearPlane = 0.3f, FarPlane = 2600;

    public readonly Vector3 Eye, Forward;
    public readonly Matrix4x4 Matrix;

    public View(Camera camera)
    {
        Eye = camera.Node.Position;
        Forward = camera.Node.Forward;
        var projection = camera.OrthoHeight > 0
            ? CreateOrthographic(camera.OrthoHeight, camera.Aspect)
            : CreatePerspective(camera.FieldOfView, camera.Aspect);
        Matrix = Matrix4x4.CreateLookToLeftHanded(Eye, Forward, camera.Node.Up) * projection;
    }

    /// <summary>Creates a perspective projection. Depth increases forwards (w = +z) and ranges from -1 to 1, as OpenGL expects.</summary>
    private static Matrix4x4 CreatePerspective(float fieldOfView, float aspect)
    {
        var y = 1 / MathF.Tan(fieldOfView * MathF.PI / 360);
        return new(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (FarPlane + NearPlane) / (FarPlane - NearPlane), 1,
            0, 0, -2 * FarPlane * NearPlane / (FarPlane - NearPlane), 0);
    }

    private static Matrix4x4 CreateOrthographic(float height, float aspect) =>
        new(2 / (height * aspect), 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / FarPlane, 0, 0, 0, -1, 1);

    /// <summary>Whether a box might be visible. False only if the whole box is certainly outside the view.</summary>
    public bool IsBoxVisible(Vector3 min, Vector3 max)
    {
        int leftCount = 0, rightCount = 0, belowCount = 0, aboveCount = 0, behindCount = 0;
        for (var i = 0; i < 8; i++)
        {
            float x = (i & 1) == 0 ? min.X : max.X, y = (i & 2) == 0 ? min.Y : max.Y, z = (i & 4) == 0 ? min.Z : max.Z;
            var corner = Vector4.Transform(new Vector4(x, y, z, 1), Matrix);
            if (corner.X < -corner.W) leftCount++;
            if (corner.X > corner.W) rightCount++;
            if (corner.Y < -corner.W) belowCount++;
            if (corner.Y > corner.W) aboveCount++;
            if (corner.Z < -corner.W) behindCount++;
        }
        return leftCount < 8 && rightCount < 8 && belowCount < 8 && aboveCount < 8 && behindCount < 8;
    }
}
