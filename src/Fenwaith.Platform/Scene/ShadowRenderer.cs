namespace Fenwaith.Platform;

/// <summary>Draws shadows. They use up the alpha channel of the ground, so that no pixel is darkened twice.</summary>
internal sealed class ShadowRenderer(GpuCache gpuCache, BlendedTriangles triangles)
{
    private const float DrawDistance = 140;

    /// <summary>How far shadows are moved towards the camera, in metres, so that the ground doesn't hide them.</summary>
    private const float CameraOffset = 0.25f;

    /// <summary>A soft shadow has disappeared when its object is this high above the ground, in metres.</summary>
    private const float MaxBlobHeight = 12;

    /// <summary>Opacity of a soft shadow whose object is on the ground.</summary>
    private const float BlobOpacity = 0.42f;

    /// <summary>Minimum y of the direction to the sun, so that shadows don't get too long.</summary>
    private const float MinSunHeight = 0.25f;

    private readonly JointMatrices _jointMatrices = new();

    public void Draw(Stage stage, in View view, Atmosphere atmosphere)
    {
        foreach (var model in stage.Models)
            if (HasVisibleShadow(model, view)) AddShadow(model, atmosphere);
        if (!triangles.IsEmpty)
        {
            SetShadowBlending();
            triangles.Draw(BlendMode.CustomSeparate, CameraOffset); // also removes the triangles, so that the soft shadows follow
        }
        foreach (var blobShadow in stage.BlobShadows)
            if (view.ShowsLayerOf(blobShadow) && Vector3.Distance(blobShadow.Node.Position, view.Eye) < DrawDistance)
                AddBlobShadow(blobShadow, view, atmosphere.ShadowColor);
        triangles.Draw(BlendMode.Alpha, CameraOffset);
    }

    /// <summary>Makes custom blending use the alpha channel: it decides how dark a pixel gets, and is then set to 0.</summary>
    private static void SetShadowBlending()
    {
        const int zero = 0, destinationAlpha = 0x0304, oneMinusDestinationAlpha = 0x0305, addEquation = 0x8006;
        Rlgl.SetBlendFactorsSeparate(destinationAlpha, oneMinusDestinationAlpha, zero, zero, addEquation, addEquation);
    }

    private static bool HasVisibleShadow(Model model, in View view)
    {
        if (!model.CastsShadow || model.Mesh == null || !view.ShowsLayerOf(model)) return false;
        return Vector3.Distance(model.Node.Position, view.Eye) * view.LodFactor < DrawDistance;
    }

    /// <summary>Adds the shadow of a model, by projecting the outline of each joint onto the ground along the sunlight.</summary>
    private void AddShadow(Model model, Atmosphere atmosphere)
    {
        var toSun = Vector3.Normalize(atmosphere.SunDirection);
        var shadowOffset = new Vector2(toSun.X, toSun.Z) / MathF.Max(toSun.Y, MinSunHeight); // per metre of height
        var groundHeight = GroundLevel.GetHeight(model.Node.Position);
        var color = BlendedTriangles.PackColor(atmosphere.ShadowColor, 1);
        var joints = _jointMatrices.Get(model);
        var jointOutlines = gpuCache.Get(model.Mesh!).ShadowOutlines;
        Span<Vector2> projectedPoints = stackalloc Vector2[ShadowOutlines.MaxPoints];
        Span<Vector2> hull = stackalloc Vector2[2 * ShadowOutlines.MaxPoints + 1]; // with the space that FindConvexHull needs
        for (var joint = 0; joint < Math.Min(jointOutlines.Length, joints.Length); joint++)
        {
            var jointOutline = jointOutlines[joint];
            for (var i = 0; i < jointOutline.Length; i++)
            {
                var point = Vector3.Transform(jointOutline[i], joints[joint]);
                projectedPoints[i] = new Vector2(point.X, point.Z) - shadowOffset * MathF.Max(point.Y - groundHeight, 0);
            }
            var count = Geometry2D.FindConvexHull(projectedPoints[..jointOutline.Length], hull);
            for (var i = 1; i + 1 < count; i++)
            {
                triangles.Add(
                    GroundLevel.Project(hull[0], groundHeight), color,
                    GroundLevel.Project(hull[i], groundHeight), color,
                    GroundLevel.Project(hull[i + 1], groundHeight), color);
            }
        }
    }

    /// <summary>Adds the soft shadow below an object, which fades as the object rises.</summary>
    private void AddBlobShadow(BlobShadow blobShadow, in View view, Color color)
    {
        var (position, halfSize) = (blobShadow.Node.Position, new Vector3(blobShadow.Radius));
        if (!view.IsBoxVisible(position - halfSize - new Vector3(0, MaxBlobHeight, 0), position + halfSize)) return;
        var groundHeight = GroundLevel.GetHeight(position);
        var opacity = BlobOpacity * Math.Clamp(1 - (position.Y - groundHeight) / MaxBlobHeight, 0, 1);
        if (opacity > 0.02f)
            triangles.AddGroundSpot(position, groundHeight, blobShadow.Radius, color, opacity, view.SpotSideCount, halfwayFactor: 0.6f);
    }
}

/// <summary>Finds the outermost vertices of the parts that follow each joint of a mesh, from which its shadow is made.</summary>
internal static class ShadowOutlines
{
    public const int MaxPoints = 26;

    public static Vector3[][] Find(Mesh mesh)
    {
        var directions = ConvexHull.GetDirections(MaxPoints);
        var pointsByJoint = mesh.Vertices
            .Where(static vertex => !vertex.IsThin)
            .GroupBy(static vertex => vertex.Joint, static vertex => vertex.Position)
            .ToDictionary(static group => group.Key, static group => group.ToArray());
        var outlines = new Vector3[pointsByJoint.Count == 0 ? 0 : pointsByJoint.Keys.Max() + 1][];
        for (var joint = 0; joint < outlines.Length; joint++)
            outlines[joint] = pointsByJoint.TryGetValue((byte)joint, out var points) ? FindOutline(points) : [];
        return outlines;

        Vector3[] FindOutline(Vector3[] points) =>
            [.. directions.Select(direction => ConvexHull.FindFarthest(points, direction)).Distinct()];
    }
}
