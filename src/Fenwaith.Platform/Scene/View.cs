namespace Fenwaith.Platform;

/// <summary>What a camera sees. The matrix converts the game's coordinates (x right, y up, z forward) directly to OpenGL's.</summary>
internal readonly struct View
{
    private const float NearPlane = 0.3f, FarPlane = 2600;
    private const float LowQualityLodFactor = 5;

    public readonly Vector3 Eye, Forward;
    public readonly Matrix4x4 Matrix;

    /// <summary>The camera's part of the window in pixels: left, bottom, width and height.</summary>
    public readonly Vector4 PixelArea;

    /// <summary>Half of the view's height at a distance of one metre.</summary>
    public readonly float HalfHeightPerMetre;

    /// <summary>Factor for distances when choosing simpler versions of models. It is above 1 with low graphics quality.</summary>
    public readonly float LodFactor;

    public readonly bool IsOrthographic;
    private readonly int _layerMask;
    private readonly float _glowFadeDistance;

    public View(Camera camera, Vector4 pixelArea)
    {
        Eye = camera.Node.Position;
        Forward = camera.Node.Forward;
        IsOrthographic = camera.OrthoHeight > 0;
        var projection = IsOrthographic
            ? CreateOrthographic(camera.OrthoHeight, camera.Aspect)
            : CreatePerspective(camera.HalfHeightPerMetre, camera.Aspect);
        Matrix = Matrix4x4.CreateLookToLeftHanded(Eye, Forward, camera.Node.Up) * projection;
        PixelArea = pixelArea;
        HalfHeightPerMetre = camera.HalfHeightPerMetre;
        LodFactor = camera is { IsLowQuality: true, IsCloseUp: false } ? LowQualityLodFactor : 1;
        _layerMask = camera.Mask;
        _glowFadeDistance = camera.GlowFadeDistance;
    }

    /// <summary>Whether the camera shows the layer of the world that contains the sky, the ground and most objects.</summary>
    public bool ShowsWorld => Layers.Contains(_layerMask, Layers.DefaultLayer);

    /// <summary>The number of sides that soft spots of light or shadow are drawn with.</summary>
    public int SpotSideCount => LodFactor > 1 ? 8 : 16;

    public bool ShowsLayerOf(Component component) => Layers.Contains(_layerMask, component.Node.Layer);

    public float GetDepth(Vector3 point) => Vector3.Dot(point - Eye, Forward);

    /// <summary>Returns the strength of a light, which fades out near the camera; see <see cref="Camera.GlowFadeDistance"/>.</summary>
    public float GetGlowStrength(float depth) => depth < _glowFadeDistance ? Math.Max(2 * depth / _glowFadeDistance - 1, 0) : 1;

    /// <summary>Creates a perspective projection. Depth increases forwards (w = +z) and ranges from -1 to 1, as OpenGL expects.</summary>
    private static Matrix4x4 CreatePerspective(float halfHeightPerMetre, float aspect)
    {
        var y = 1 / halfHeightPerMetre;
        return new(
            y / aspect, 0, 0, 0,
            0, y, 0, 0,
            0, 0, (FarPlane + NearPlane) / (FarPlane - NearPlane), 1,
            0, 0, -2 * FarPlane * NearPlane / (FarPlane - NearPlane), 0);
    }

    private static Matrix4x4 CreateOrthographic(float height, float aspect) => new(
        2 / (height * aspect), 0, 0, 0,
        0, 2 / height, 0, 0,
        0, 0, 2 / FarPlane, 0,
        0, 0, -1, 1);

    /// <summary>Whether a box might be visible. False only if the whole box is certainly outside the view.</summary>
    public bool IsBoxVisible(Vector3 min, Vector3 max)
    {
        const int left = 1, right = 2, below = 4, above = 8, behind = 16; // nothing is too far away
        var commonSides = left | right | below | above | behind; // the sides of the view on which all corners are
        for (var i = 0; i < 8; i++)
        {
            float x = (i & 1) == 0 ? min.X : max.X, y = (i & 2) == 0 ? min.Y : max.Y, z = (i & 4) == 0 ? min.Z : max.Z;
            var corner = Vector4.Transform(new Vector4(x, y, z, 1), Matrix);
            commonSides &= (corner.X < -corner.W ? left : 0) | (corner.X > corner.W ? right : 0)
                | (corner.Y < -corner.W ? below : 0) | (corner.Y > corner.W ? above : 0) | (corner.Z < -corner.W ? behind : 0);
        }
        return commonSides == 0;
    }
}
