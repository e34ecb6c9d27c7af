namespace Fenwaith.Platform;

/// <summary>Draws dust, and then everything that adds light: lamps, their light on the ground, glowing particles and sparks.</summary>
internal sealed class DustAndLightRenderer(BlendedTriangles triangles)
{
    /// <summary>Spots are drawn with fewer sides if their radius, divided by their distance from the camera, is below this.</summary>
    private const float SmallSpotRatio = 0.02f;

    /// <summary>How quickly dust fades near the camera, where it would cover much of the screen.</summary>
    private const float DustFadeFactor = 1.6f;

    /// <summary>Spots that are less than this many metres in front of the camera aren't drawn.</summary>
    private const float MinDepth = 0.3f;

    /// <summary>Lights with a smaller radius are too small to be cut off visibly by the ground.</summary>
    private const float MinFlattenedRadius = 0.5f;

    /// <summary>Radius of a light's visible glow, as a fraction of the distance that it illuminates.</summary>
    private const float GlowRadiusFactor = 0.6f;

    private const float LightOpacity = 0.5f;

    /// <summary>Particles whose opacity or radius is below this can't be seen.</summary>
    private const float MinVisibleSize = 0.01f;

    public void Draw(Stage stage, in View view)
    {
        DrawDust(stage, view);
        DrawLightsOnGround(stage, view);
        DrawGlow(stage, view);
    }

    private void DrawDust(Stage stage, in View view)
    {
        foreach (var emitter in stage.Emitters)
            if (emitter.Shape == ParticleShape.Dust && view.ShowsLayerOf(emitter)) AddParticles(emitter, view);
        triangles.Draw(BlendMode.Alpha, cameraOffset: 0);
    }

    private void DrawLightsOnGround(Stage stage, in View view)
    {
        foreach (var light in stage.Lights)
            if (view.ShowsLayerOf(light)) AddLightOnGround(light, view.SpotSideCount);
        triangles.Draw(BlendMode.Additive, cameraOffset: 1); // in front of the ground, which would otherwise hide parts of the spots
    }

    /// <summary>Draws the lights themselves, glowing particles and sparks.</summary>
    private void DrawGlow(Stage stage, in View view)
    {
        foreach (var light in stage.Lights)
            if (view.ShowsLayerOf(light) && light.CurrentColor is { A: > 0 } color)
                AddLight(light.Node.Position, light.ScaledReach * GlowRadiusFactor, color, LightOpacity * color.A, view);
        foreach (var emitter in stage.Emitters)
        {
            if (!view.ShowsLayerOf(emitter)) continue;
            if (emitter.Shape == ParticleShape.Glow) AddParticles(emitter, view);
            else if (emitter.Shape == ParticleShape.Spark) AddSparks(emitter, view);
        }
        triangles.Draw(BlendMode.Additive, cameraOffset: 0);
    }

    private void AddLightOnGround(Light light, int sideCount)
    {
        var (position, radius, color) = (light.Node.Position, light.ScaledReach, light.CurrentColor);
        var groundHeight = GroundLevel.GetHeight(position);
        var groundProximity = Math.Clamp(1 - (position.Y - groundHeight) / radius, 0, 1);
        if (groundProximity > 0 && color.A > 0)
            triangles.AddGroundSpot(
                position, groundHeight, radius, color, LightOpacity * color.A * groundProximity, sideCount, halfwayFactor: 0.55f);
    }

    private void AddParticles(Emitter emitter, in View view)
    {
        var isDust = emitter.Shape == ParticleShape.Dust;
        foreach (ref readonly var particle in emitter.Particles)
        {
            var color = emitter.GetColor(particle);
            var radius = emitter.GetRadius(particle);
            if (color.A <= MinVisibleSize || radius <= MinVisibleSize) continue;
            if (isDust) AddDust(particle.Position, radius, color, view);
            else AddLight(particle.Position, radius, color, color.A, view);
        }
    }

    /// <summary>Adds a cloud of dust that faces the camera. It fades near the camera, because it would hide everything.</summary>
    private void AddDust(Vector3 centre, float radius, Color color, in View view)
    {
        var depth = view.GetDepth(centre);
        if (depth < MinDepth) return;
        const float fullOpacityLimit = 0.35f, minOpacityFactor = 0.05f;
        var coverage = radius / depth * (DustFadeFactor / view.HalfHeightPerMetre); // grows with the part of the screen that it covers
        var opacity = color.A * Math.Clamp(1 + fullOpacityLimit - coverage, minOpacityFactor, 1);
        var (rightAxis, upAxis) = GetFacingAxes(centre, view.Eye);
        var isSmall = radius < Vector3.Distance(centre, view.Eye) * SmallSpotRatio;
        triangles.AddSimpleSpot(centre, rightAxis * radius, upAxis * radius, color, opacity, sideCount: isSmall ? 6 : 10);
    }

    /// <summary>Adds a light that faces the camera. It is flattened above the ground, which would cut it off.</summary>
    private void AddLight(Vector3 centre, float radius, Color color, float opacity, in View view)
    {
        var depth = view.GetDepth(centre);
        if (depth < MinDepth) return;
        var (rightAxis, upAxis) = GetFacingAxes(centre, view.Eye);
        var previousCount = triangles.VertexCount;
        triangles.AddSpot(
            centre, rightAxis * radius, upAxis * radius, color, opacity * view.GetGlowStrength(depth), view.SpotSideCount,
            halfwayFactor: 0.4f);
        if (radius < MinFlattenedRadius) return;
        var groundClearance = Math.Clamp((centre.Y - GroundLevel.GetHeight(centre)) / radius, 0, 1);
        if (groundClearance >= 1) return;
        foreach (ref var vertex in triangles.GetVerticesSince(previousCount))
            if (vertex.Position.Y < centre.Y) vertex.Position.Y = float.Lerp(centre.Y, vertex.Position.Y, groundClearance);
    }

    /// <summary>Returns the axes of a plane that faces the camera.</summary>
    private static (Vector3 Right, Vector3 Up) GetFacingAxes(Vector3 centre, Vector3 eye)
    {
        var forward = Vector3.Normalize(centre - eye);
        var rightAxis = Vector3.Cross(Vector3.UnitY, forward);
        rightAxis = rightAxis.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(rightAxis);
        return (rightAxis, Vector3.Cross(forward, rightAxis));
    }

    /// <summary>Adds a streak along the path of each spark, bright in the middle.</summary>
    private void AddSparks(Emitter emitter, in View view)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var color = emitter.GetColor(particle);
            var end = particle.Position;
            var opacity = color.A * view.GetGlowStrength(view.GetDepth(end));
            var (brightColor, clearColor) = (BlendedTriangles.PackColor(color, opacity), BlendedTriangles.PackColor(color, 0));
            var start = end - particle.Velocity * MathF.Min(emitter.TrailSeconds, particle.Age);
            var side = Vector3.Cross(end - start, view.Eye - end); // at right angles to the streak, as seen from the camera
            if (side.LengthSquared() < 1e-9f) continue;
            side = Vector3.Normalize(side) * emitter.GetRadius(particle);
            triangles.Add(start, clearColor, end + side, clearColor, end, brightColor);
            triangles.Add(start, clearColor, end, brightColor, end - side, clearColor);
        }
    }
}
