namespace Fenwaith.Platform;

/// <summary>Draws what adds light to the frame: light on the ground, lamps, glowing particles and sparks.</summary>
internal sealed class LightRenderer(BlendedTriangles triangles)
{
    /// <summary>Radius in metres from which glowing spots are flattened, so that the ground doesn't cut them.</summary>
    private const float MinFlattenedRadius = 0.5f;

    /// <summary>Radius of a lamp's visible glow, as a fraction of the distance that it illuminates.</summary>
    private const float GlowRadiusFactor = 0.6f;

    private const float LampOpacity = 0.5f;

    /// <summary>How strong spots are about halfway to their edge, compared with their centre.</summary>
    private const float InnerStrengthOnGround = 0.55f, InnerStrengthOfGlow = 0.4f;

    public void Draw(Stage stage, in View view)
    {
        foreach (var light in stage.Lights)
            if (view.ShowsLayerOf(light)) AddLightOnGround(light, view.SpotSideCount);
        // In front of the ground, which would otherwise hide parts of the spots.
        triangles.Draw(BlendMode.Additive, cameraOffset: 1);

        foreach (var light in stage.Lights)
            if (view.ShowsLayerOf(light)) AddLamp(light, view);
        foreach (var emitter in stage.Emitters)
        {
            if (!view.ShowsLayerOf(emitter)) continue;
            if (emitter.Shape == ParticleShape.Glow) AddGlowingParticles(emitter, view);
            else if (emitter.Shape == ParticleShape.Spark) AddSparks(emitter, view);
        }
        triangles.Draw(BlendMode.Additive, cameraOffset: 0);
    }

    private void AddLightOnGround(Light light, int sideCount)
    {
        var (position, radius, color) = (light.Node.Position, light.ScaledReach, light.CurrentColor);
        var groundHeight = GroundLevel.GetHeight(position);
        var groundProximity = Math.Clamp(1 - (position.Y - groundHeight) / radius, 0, 1);
        if (groundProximity <= 0 || color.A <= 0) return;
        var look = new SpotLook(color, LampOpacity * color.A * groundProximity, sideCount);
        triangles.AddGroundSpot(position, groundHeight, radius, look, InnerStrengthOnGround);
    }

    private void AddLamp(Light light, in View view)
    {
        var color = light.CurrentColor;
        if (color.A > 0)
            AddGlow(light.Node.Position, light.ScaledReach * GlowRadiusFactor, color, LampOpacity * color.A, view);
    }

    private void AddGlowingParticles(Emitter emitter, in View view)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var color = emitter.GetColor(particle);
            var radius = emitter.GetRadius(particle);
            if (SoftSpots.IsVisible(color, radius)) AddGlow(particle.Position, radius, color, color.A, view);
        }
    }

    /// <summary>Adds a glowing spot that faces the camera, flattened where the ground would cut it off.</summary>
    private void AddGlow(Vector3 centre, float radius, Color color, float opacity, in View view)
    {
        var depth = view.GetDepth(centre);
        if (depth < View.MinSpotDepth) return;
        var look = new SpotLook(color, opacity * view.GetGlowStrength(depth), view.SpotSideCount);
        var (rightAxis, upAxis) = view.GetFacingAxes(centre);
        var vertices = triangles.AddSpot(centre, rightAxis * radius, upAxis * radius, look, InnerStrengthOfGlow);
        if (radius >= MinFlattenedRadius) FlattenAboveGround(vertices, centre, radius);
    }

    private static void FlattenAboveGround(Span<BlendVertex> vertices, Vector3 centre, float radius)
    {
        var groundClearance = Math.Clamp((centre.Y - GroundLevel.GetHeight(centre)) / radius, 0, 1);
        if (groundClearance >= 1) return;
        foreach (ref var vertex in vertices)
            if (vertex.Position.Y < centre.Y)
                vertex.Position.Y = float.Lerp(centre.Y, vertex.Position.Y, groundClearance);
    }

    private void AddSparks(Emitter emitter, in View view)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var color = emitter.GetColor(particle);
            var head = particle.Position;
            var opacity = color.A * view.GetGlowStrength(view.GetDepth(head));
            var clearColor = BlendedTriangles.PackColor(color, 0);
            var tail = head - particle.Velocity * MathF.Min(emitter.TrailSeconds, particle.Age);
            // At right angles to the streak, as seen from the camera.
            var side = Vector3.Cross(head - tail, view.Eye - head);
            if (side.LengthSquared() < 1e-9f) continue;
            side = Vector3.Normalize(side) * emitter.GetRadius(particle);
            var tailVertex = new BlendVertex(tail, clearColor);
            var headVertex = new BlendVertex(head, BlendedTriangles.PackColor(color, opacity));
            triangles.Add(tailVertex, new(head + side, clearColor), headVertex);
            triangles.Add(tailVertex, headVertex, new(head - side, clearColor));
        }
    }
}
