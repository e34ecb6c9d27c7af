namespace Fenwaith.Platform;

/// <summary>A part of the window in pixels. As in OpenGL, the bottom is counted from the window's lower edge.</summary>
internal readonly record struct PixelArea(int Left, int Bottom, int Width, int Height);

/// <summary>What a camera sees. The matrix converts the game's coordinates directly to OpenGL's.</summary>
internal readonly struct View
{
    /// <summary>Soft spots that are less than this many metres in front of the camera aren't drawn.</summary>
    public const float MinSpotDepth = 0.3f;

    public readonly Vector3 Eye, Forward;
    public readonly Matrix4x4 Matrix;
    public readonly PixelArea PixelArea;
    public readonly float HalfHeightPerMetre; // half of the view's height at a distance of one metre
    public readonly bool IsOrthographic;
    private readonly bool _isLowQuality;
    private readonly int _layerMask;
    private readonly float _glowFadeDistance;

    public View(Camera camera, PixelArea pixelArea)
    {
        Eye = camera.Node.Position;
        Forward = camera.Node.Forward;
        IsOrthographic = camera.OrthoHeight > 0;
        var projection = IsOrthographic
            ? Projections.CreateOrthographic(camera.OrthoHeight, camera.Aspect)
            : Projections.CreatePerspective(camera.HalfHeightPerMetre, camera.Aspect);
        Matrix = Matrix4x4.CreateLookToLeftHanded(Eye, Forward, camera.Node.Up) * projection;
        PixelArea = pixelArea;
        HalfHeightPerMetre = camera.HalfHeightPerMetre;
        _isLowQuality = camera is { IsLowQuality: true, IsCloseUp: false };
        _layerMask = camera.Mask;
        _glowFadeDistance = camera.GlowFadeDistance;
    }

    public bool ShowsWorld => Layers.Contains(_layerMask, Layers.DefaultLayer);

    /// <summary>Factor for distances when choosing simpler versions of models (levels of detail).</summary>
    public float LodFactor => _isLowQuality ? 5 : 1;
    public int SpotSideCount => _isLowQuality ? 8 : 16;

    public bool ShowsLayerOf(Component component) => Layers.Contains(_layerMask, component.Node.Layer);

    public float GetDepth(Vector3 point) => Vector3.Dot(point - Eye, Forward);

    /// <summary>Returns the strength of a light, which fades near the camera.</summary>
    public float GetGlowStrength(float depth) =>
        depth < _glowFadeDistance ? Math.Max(2 * depth / _glowFadeDistance - 1, 0) : 1;

    /// <summary>Returns the axes of a plane through a point that faces the camera.</summary>
    public (Vector3 Right, Vector3 Up) GetFacingAxes(Vector3 point)
    {
        var forward = Vector3.Normalize(point - Eye);
        var rightAxis = Vector3.Cross(Vector3.UnitY, forward);
        rightAxis = rightAxis.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(rightAxis);
        return (rightAxis, Vector3.Cross(forward, rightAxis));
    }

    /// <summary>Whether a box might be visible: not all of its corners are beyond the same side of the view.</summary>
    public bool IsBoxVisible(Vector3 min, Vector3 max)
    {
        var commonSides = ~0; // the sides of the view beyond which all corners are
        for (var i = 0; i < 8; i++)
        {
            // Each bit of the index selects one end of an axis.
            var x = (i & 1) == 0 ? min.X : max.X;
            var y = (i & 2) == 0 ? min.Y : max.Y;
            var z = (i & 4) == 0 ? min.Z : max.Z;
            commonSides &= GetSidesBeyond(Vector4.Transform(new Vector4(x, y, z, 1), Matrix));
        }
        return commonSides == 0;
    }

    /// <summary>Returns a bit for each side of the view beyond which a point is. No point is too far away.</summary>
    private static int GetSidesBeyond(Vector4 point)
    {
        const int left = 1, right = 2, below = 4, above = 8, behind = 16;
        return (point.X < -point.W ? left : 0)
            | (point.X > point.W ? right : 0)
            | (point.Y < -point.W ? below : 0)
            | (point.Y > point.W ? above : 0)
            | (point.Z < -point.W ? behind : 0);
    }
}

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

    /// <summary>Creates a projection without perspective, from the camera to the far plane.</summary>
    public static Matrix4x4 CreateOrthographic(float height, float aspect) => new(
        2 / (height * aspect), 0, 0, 0,
        0, 2 / height, 0, 0,
        0, 0, 2 / FarPlane, 0,
        0, 0, -1, 1);
}
