namespace Fenwaith.Platform;

/// <summary>Draws the shadows that models cast in the sunlight.</summary>
/// <remarks>The alpha channel says how much darker a pixel can get, so that overlapping shadows don't add up.</remarks>
internal sealed class ShadowRenderer(GpuCache gpuCache, BlendedTriangles triangles)
{
    // These two are also for the round shadows of BlobShadowRenderer.
    public const float DrawDistance = 140;
    public const float CameraOffset = 0.25f; // towards the camera, so that the ground doesn't hide shadows

    // Minimum y of the direction to the sun, so that shadows don't get too long.
    private const float MinSunHeight = 0.25f;

    private readonly JointMatrices _jointMatrices = new();

    public void Draw(Stage stage, in View view, Atmosphere atmosphere)
    {
        var toSun = Vector3.Normalize(atmosphere.SunDirection);
        var shadowOffset = new Vector2(toSun.X, toSun.Z) / MathF.Max(toSun.Y, MinSunHeight); // per metre of height
        var color = BlendedTriangles.PackColor(atmosphere.ShadowColor, 1);
        foreach (var model in stage.Models)
            if (HasVisibleShadow(model, view)) AddShadow(model, shadowOffset, color);
        if (triangles.IsEmpty) return;
        SetShadowBlending();
        triangles.Draw(BlendMode.CustomSeparate, CameraOffset);
    }

    /// <summary>Lets the alpha channel decide how dark a pixel gets, and then sets it to 0.</summary>
    private static void SetShadowBlending()
    {
        // These are OpenGL's numbers.
        const int zero = 0, destinationAlpha = 0x0304, oneMinusDestinationAlpha = 0x0305, addEquation = 0x8006;
        Rlgl.SetBlendFactorsSeparate(destinationAlpha, oneMinusDestinationAlpha, zero, zero, addEquation, addEquation);
    }

    private static bool HasVisibleShadow(Model model, in View view)
    {
        if (!model.CastsShadow || model.Mesh == null || !view.ShowsLayerOf(model)) return false;
        return Vector3.Distance(model.Node.Position, view.Eye) * view.LodFactor < DrawDistance;
    }

    private void AddShadow(Model model, Vector2 shadowOffset, uint color)
    {
        var groundHeight = GroundLevel.GetHeight(model.Node.Position);
        var jointMatrices = _jointMatrices.Get(model);
        var outlines = gpuCache.Get(model.Mesh!).ShadowOutlines;
        Span<Vector2> shadowPoints = stackalloc Vector2[ShadowOutlines.MaxPoints];
        // With the space that FindConvexHull needs.
        Span<Vector2> hull = stackalloc Vector2[2 * ShadowOutlines.MaxPoints + 1];
        for (var joint = 0; joint < Math.Min(outlines.Length, jointMatrices.Length); joint++)
        {
            var outline = outlines[joint];
            for (var i = 0; i < outline.Length; i++)
            {
                var point = Vector3.Transform(outline[i], jointMatrices[joint]);
                shadowPoints[i] = new Vector2(point.X, point.Z) - shadowOffset * MathF.Max(point.Y - groundHeight, 0);
            }
            var hullLength = Geometry2D.FindConvexHull(shadowPoints[..outline.Length], hull);
            FillOnGround(hull[..hullLength], groundHeight, color);
        }
    }

    private void FillOnGround(ReadOnlySpan<Vector2> points, float groundHeight, uint color)
    {
        for (var i = 1; i + 1 < points.Length; i++)
            triangles.Add(GetVertex(points[0]), GetVertex(points[i]), GetVertex(points[i + 1]));

        BlendVertex GetVertex(Vector2 point) => new(GroundLevel.Project(point, groundHeight), color);
    }
}
