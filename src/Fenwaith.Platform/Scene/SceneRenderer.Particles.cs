using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

internal sealed partial class SceneRenderer
{
    /// <summary>Spots are drawn with fewer sides if their radius, divided by their distance from the camera, is below this.</summary>
    private const float SmallSpotRatio = 0.02f;

    /// <summary>How quickly dust fades near the camera, where it would cover much of the screen.</summary>
    private const float DustFadeFactor = 1.6f;

    private readonly Vector4[] _tints = new Vector4[Shaders.MaxJoints];
    private int _queuedParticles;

    /// <summary>Distance in metres from which balls of smoke have fewer facets.</summary>
    private const float SimpleSmokeDistance = 40;

    /// <summary>Distance in metres within which particles shrink, because one right in front of the camera would fill the screen.</summary>
    private const float ShrinkDistance = 7;

    /// <summary>
    /// Draws balls, stars and plates. They are opaque, so they don't have to be sorted, and one call draws up to 24 of them.
    /// </summary>
    private void DrawSolidParticles(List<Emitter> emitters)
    {
        _shaders.Particles.Use();
        _shaders.Particles.Set("uRim", _atmosphere.RimLightPower * 0.4f);
        _shaders.Particles.Set("uBurnt", 0);
        for (var form = ParticleShape.Smoke; form <= ParticleShape.Plate; form++)
        {
            if (ParticleMeshes.FindMesh(form, isFar: false) == null) continue;
            Mesh? mesh = null;
            foreach (var emitter in emitters)
            {
                if (emitter.Shape != form || !IsLayerVisible(emitter)) continue;
                var nextMesh = ParticleMeshes.FindMesh(
                    form, isFar: Vector3.Distance(emitter.Node.Position, _view.Eye) * _lodFactor > SimpleSmokeDistance);
                if (nextMesh != mesh) DrawQueuedParticles(mesh);
                mesh = nextMesh;
                foreach (ref readonly var particle in emitter.Particles)
                {
                    var age = particle.Age / particle.Lifetime;
                    var size = particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1);
                    size *= MathF.Min(Vector3.Distance(particle.Position, _view.Eye) / ShrinkDistance, 1);
                    if (size < 0.02f) continue;
                    var color = emitter.GetColor(age);
                    _tints[_queuedParticles] = new(color.R, color.G, color.B, 1);
                    var rotation = Matrix4x4.CreateScale(size) * GetRotation(form, emitter, particle);
                    _jointMatrices[_queuedParticles++] = rotation * Matrix4x4.CreateTranslation(particle.Position);
                    if (_queuedParticles == Shaders.MaxJoints) DrawQueuedParticles(mesh);
                }
            }
            DrawQueuedParticles(mesh);
        }
    }

    private static Matrix4x4 GetRotation(ParticleShape shape, Emitter emitter, in Particle particle) => shape switch
    {
        ParticleShape.Star => Matrix4x4.CreateFromQuaternion(emitter.Node.Rotation),
        ParticleShape.Plate => Matrix4x4.CreateFromYawPitchRoll(
            particle.Seed % 7 + particle.Age * 9, particle.Seed % 5 + particle.Age * 7, 0),
        _ => Matrix4x4.CreateRotationY(particle.Seed % 13),
    };

    private void DrawQueuedParticles(Mesh? mesh)
    {
        if (mesh == null || _queuedParticles == 0) return;
        _shaders.Particles.Set("uJoints", _jointMatrices.AsSpan(0, _queuedParticles));
        _shaders.Particles.Set("uTints", _tints.AsSpan(0, _queuedParticles));
        DrawMesh(mesh, _queuedParticles / (float)Shaders.MaxJoints);
        _queuedParticles = 0;
    }

    /// <summary>Draws dust first, then everything that adds light.</summary>
    private void DrawSpots(Stage stage)
    {
        foreach (var emitter in stage.Emitters)
            if (emitter.Shape == ParticleShape.Dust && IsLayerVisible(emitter)) CollectSpots(emitter);
        DrawBlended(BlendMode.Alpha, cameraOffset: 0);
        foreach (var light in stage.Lights)
        {
            if (!IsLayerVisible(light)) continue;
            var (position, radius, color) = (light.Node.Position, light.ScaledReach, light.CurrentColor);
            var groundHeight = GetGroundHeight(position);
            var groundProximity = Math.Clamp(1 - (position.Y - groundHeight) / radius, 0, 1);
            if (groundProximity > 0 && color.A > 0)
                AddGroundSpot(position, groundHeight, radius, color, 0.5f * color.A * groundProximity, halfwayFactor: 0.55f);
        }
        DrawBlended(BlendMode.Additive, cameraOffset: 1);
        foreach (var light in stage.Lights)
            if (IsLayerVisible(light) && light.CurrentColor is { A: > 0 } color)
                AddFacingSpot(light.Node.Position, light.ScaledReach * 0.6f, color, 0.5f * color.A, isDust: false);
        foreach (var emitter in stage.Emitters)
        {
            if (!IsLayerVisible(emitter)) continue;
            if (emitter.Shape == ParticleShape.Glow) CollectSpots(emitter);
            else if (emitter.Shape == ParticleShape.Spark) CollectSparks(emitter);
        }
        DrawBlended(BlendMode.Additive, cameraOffset: 0);
    }

    private void CollectSpots(Emitter emitter)
    {
        var isDust = emitter.Shape == ParticleShape.Dust;
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var color = emitter.GetColor(age);
            var size = particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1);
            if (color.A > 0.01f && size > 0.01f) AddFacingSpot(particle.Position, size, color, color.A, isDust);
        }
    }

    /// <summary>
    /// Adds a spot that faces the camera. The lower half of a light is flattened to end at the ground, which would otherwise cut it off.
    /// </summary>
    private void AddFacingSpot(Vector3 centre, float radius, Color color, float opacity, bool isDust)
    {
        var forward = centre - _view.Eye;
        var depth = Vector3.Dot(forward, _view.Forward);
        if (depth < 0.3f) return;
        // Dust near the camera fades, because it would hide everything.
        if (isDust) opacity *= Math.Clamp(1.35f - radius / depth * _dustFadeRate, 0.05f, 1);
        else opacity *= GetGlowStrength(depth);
        forward = Vector3.Normalize(forward);
        var rightAxis = Vector3.Cross(Vector3.UnitY, forward);
        rightAxis = rightAxis.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(rightAxis);
        var upAxis = Vector3.Cross(forward, rightAxis);
        if (isDust)
        {
            var isSmall = radius < Vector3.Distance(centre, _view.Eye) * SmallSpotRatio;
            _blendedTriangles.AddDisc(centre, rightAxis * radius, upAxis * radius, color, opacity, isSmall ? 6 : 10);
            return;
        }
        var previousCount = _blendedTriangles.VertexCount;
        _blendedTriangles.AddSpot(centre, rightAxis * radius, upAxis * radius, color, opacity, SpotSideCount, halfwayFactor: 0.4f);
        if (radius < 0.5f) return;
        var groundClearance = Math.Clamp((centre.Y - GetGroundHeight(centre)) / radius, 0, 1);
        if (groundClearance == 1) return;
        foreach (ref var vertex in _blendedTriangles.GetVerticesFrom(previousCount))
            if (vertex.Position.Y < centre.Y) vertex.Position.Y = float.Lerp(centre.Y, vertex.Position.Y, groundClearance);
    }

    /// <summary>
    /// Returns the strength of a light at a distance from the camera. Lights near the camera fade; see <see
    /// cref="Camera.GlowFadeDistance"/>.
    /// </summary>
    private float GetGlowStrength(float depth) => depth < _glowFadeDistance ? Math.Max(2 * depth / _glowFadeDistance - 1, 0) : 1;

    /// <summary>Adds a streak along the path of each spark, bright in the middle.</summary>
    private void CollectSparks(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var color = emitter.GetColor(age);
            var end = particle.Position;
            var opacity = color.A * GetGlowStrength(Vector3.Dot(end - _view.Eye, _view.Forward));
            var (brightColor, clearColor) = (BlendedTriangles.PackColor(color, opacity), BlendedTriangles.PackColor(color, 0));
            var start = end - particle.Velocity * MathF.Min(emitter.TrailSeconds, particle.Age);
            var width = Vector3.Cross(end - start, _view.Eye - end);
            if (width.LengthSquared() < 1e-9f) continue;
            width = Vector3.Normalize(width) * particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1);
            _blendedTriangles.Add(start, clearColor, end + width, clearColor, end, brightColor);
            _blendedTriangles.Add(start, clearColor, end, brightColor, end - width, clearColor);
        }
    }
}
