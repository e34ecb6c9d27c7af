namespace Fenwaith.Platform;

/// <summary>Creates projections for OpenGL, where the depth ranges from -1 to 1.</summary>
internal static class Projections
{
    private const float NearPlane = 0.3f, FarPlane = 2600;

    /// <summary>Creates a perspective projection, whose depth increases forwards (w = +z).</summary>
    public static Matrix4x4 CreatePerspective(float halfHeightPerMetre, float aspect)
    {
        var y = 1 / halfHeightPerMetre;
        return new(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (FarPlane + NearPlane) / (FarPlane - NearPlane), 1,
            0, 0, -2 * FarPlane * NearPlane / (FarPlane - NearPlane), 0);
    }

    /// <summary>Creates a projection without perspective, which shows everything from the camera to the far plane.</summary>
    public static Matrix4x4 CreateOrthographic(float height, float aspect) => new(
        2 / (height * aspect), 0, 0, 0,
        0, 2 / height, 0, 0,
        0, 0, 2 / FarPlane, 0,
        0, 0, -1, 1);
}
