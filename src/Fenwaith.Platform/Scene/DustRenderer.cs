namespace Fenwaith.Platform;

/// <summary>Draws dust: soft clouds that face the camera. They fade near it, because they would hide everything.</summary>
internal sealed class DustRenderer(BlendedTriangles triangles)
{
    /// <summary>Clouds are drawn with fewer sides if their radius, divided by their distance from the camera, is below this.</summary>
    private const float SmallCloudRatio = 0.02f;

    /// <summary>The lowest opacity to which a cloud fades near the camera, as a fraction of its own.</summary>
    private const float MinNearOpacity = 0.05f;

    public void Draw(Stage stage, in View view)
    {
        foreach (var emitter in stage.Emitters)
            if (emitter.Shape == ParticleShape.Dust && view.ShowsLayerOf(emitter)) AddClouds(emitter, view);
        triangles.Draw(BlendMode.Alpha, cameraOffset: 0);
    }

    private void AddClouds(Emitter emitter, in View view)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var color = emitter.GetColor(particle);
            var radius = emitter.GetRadius(particle);
            if (SoftSpots.IsVisible(color, radius)) AddCloud(particle.Position, radius, color, view);
        }
    }

    private void AddCloud(Vector3 centre, float radius, Color color, in View view)
    {
        var depth = view.GetDepth(centre);
        if (depth < View.MinSpotDepth) return;
        var opacity = color.A * GetNearOpacity(radius, depth, view);
        var isSmall = radius < Vector3.Distance(centre, view.Eye) * SmallCloudRatio;
        var (rightAxis, upAxis) = view.GetFacingAxes(centre);
        triangles.AddSimpleSpot(centre, rightAxis * radius, upAxis * radius, new(color, opacity, SideCount: isSmall ? 6 : 10));
    }

    /// <summary>Returns how much of its opacity a cloud keeps. The more of the screen it covers, the less that is.</summary>
    private static float GetNearOpacity(float radius, float depth, in View view)
    {
        const float fadingPerCoverage = 1.6f, harmlessFading = 0.35f;
        // "Coverage" is the cloud's radius as a fraction of half the screen's height.
        var fading = radius / depth * (fadingPerCoverage / view.HalfHeightPerMetre);
        return Math.Clamp(1 + harmlessFading - fading, MinNearOpacity, 1);
    }
}
