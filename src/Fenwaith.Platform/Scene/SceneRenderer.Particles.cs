using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

internal sealed partial class SceneRenderer
{
    /// <summary>Ratio of a spot's radius to its distance from the camera, below which the spot is drawn with fewer sides.</summary>
    private const float SmallSpot = 0.02f;

    /// <summary>How quickly dust fades as it covers more of the screen.</summary>
    private const float LargeSpotsFade = 1.6f;

    private readonly Vector4[] _tints = new Vector4[Shaders.MaxJoints];
    private int _queuedParticles;

    /// <summary>Distance in metres from which balls of smoke have fewer facets.</summary>
    private const float PlainSmoke = 40;

    /// <summary>Distance in metres within which particles shrink, because one right in front of the camera would fill the screen.</summary>
    private const float ShrinkDistance = 7;

    /// <summary>
    /// Draws balls, stars and plates. They are opaque, so they don't have to be sorted, and one call draws up to 24 of them.
    /// </summary>
    private void DrawSolidParticles(List<Emitter> emitters)
    {
        _shaders.Particles.Use();
        _shaders.Particles.Set("uRim", _atmosphere.RimLight * 0.4f);
        _shaders.Particles.Set("uBurnt", 0);
        for (var form = ParticleForm.Smoke; form <= ParticleForm.Plate; form++)
        {
            if (ParticleMeshes.Of(form, isFar: false) == null) continue;
            Mesh? mesh = null;
            foreach (var emitter in emitters)
            {
                if (emitter.Shape != form || !IsShown(emitter)) continue;
                var next = ParticleMeshes.Of(
                    form, isFar: Vector3.Distance(emitter.Node.Position, _view.Eye) * _lodFactor > PlainSmoke);
                if (next != mesh) DrawQueuedParticles(mesh);
                mesh = next;
                foreach (ref readonly var particle in emitter.Particles)
                {
                    var age = particle.Age / particle.Lifetime;
                    var size = particle.Size * (emitter.Size?.At(age) ?? 1);
                    size *= MathF.Min(Vector3.Distance(particle.Position, _view.Eye) / ShrinkDistance, 1);
                    if (size < 0.02f) continue;
                    var color = emitter.ColorAt(age);
                    _tints[_queuedParticles] = new(color.R, color.G, color.B, 1);
                    var turned = Matrix4x4.CreateScale(size) * RotationOf(form, emitter, particle);
                    _joints[_queuedParticles++] = turned * Matrix4x4.CreateTranslation(particle.Position);
                    if (_queuedParticles == Shaders.MaxJoints) DrawQueuedParticles(mesh);
                }
            }
            DrawQueuedParticles(mesh);
        }
    }

    private static Matrix4x4 RotationOf(ParticleForm form, Emitter emitter, in Particle particle) => form switch
    {
        ParticleForm.Star => Matrix4x4.CreateFromQuaternion(emitter.Node.Rotation),
        ParticleForm.Plate => Matrix4x4.CreateFromYawPitchRoll(
            particle.Seed % 7 + particle.Age * 9, particle.Seed % 5 + particle.Age * 7, 0),
        _ => Matrix4x4.CreateRotationY(particle.Seed % 13),
    };

    private void DrawQueuedParticles(Mesh? mesh)
    {
        if (mesh == null || _queuedParticles == 0) return;
        _shaders.Particles.Set("uJoints", _joints.AsSpan(0, _queuedParticles));
        _shaders.Particles.Set("uTints", _tints.AsSpan(0, _queuedParticles));
        Submit(mesh, _queuedParticles / (float)Shaders.MaxJoints);
        _queuedParticles = 0;
    }

    /// <summary>Draws dust first, then everything that adds light.</summary>
    private void DrawSpots(Stage stage)
    {
        foreach (var emitter in stage.Emitters)
            if (emitter.Shape == ParticleForm.Dust && IsShown(emitter)) CollectSpots(emitter);
        DrawBlended(BlendMode.Alpha, pull: 0);
        foreach (var light in stage.Lights)
        {
            if (!IsShown(light)) continue;
            var (at, reach, color) = (light.Node.Position, light.ScaledReach, light.CurrentColor);
            var floor = GroundHeightBelow(at);
            var near = Math.Clamp(1 - (at.Y - floor) / reach, 0, 1);
            if (near > 0 && color.A > 0)
                AddGroundSpot(at, floor, reach, color, 0.5f * color.A * near, body: 0.55f);
        }
        DrawBlended(BlendMode.Additive, pull: 1);
        foreach (var light in stage.Lights)
            if (IsShown(light) && light.CurrentColor is { A: > 0 } color)
                AddFacingSpot(light.Node.Position, light.ScaledReach * 0.6f, color, 0.5f * color.A, isDust: false);
        foreach (var emitter in stage.Emitters)
        {
            if (!IsShown(emitter)) continue;
            if (emitter.Shape == ParticleForm.Glow) CollectSpots(emitter);
            else if (emitter.Shape == ParticleForm.Spark) CollectSparks(emitter);
        }
        DrawBlended(BlendMode.Additive, pull: 0);
    }

    private void CollectSpots(Emitter emitter)
    {
        var isDust = emitter.Shape == ParticleForm.Dust;
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var color = emitter.ColorAt(age);
            var size = particle.Size * (emitter.Size?.At(age) ?? 1);
            if (color.A > 0.01f && size > 0.01f) AddFacingSpot(particle.Position, size, color, color.A, isDust);
        }
    }

    /// <summary>
    /// Adds a spot that faces the camera. The lower half of a light is flattened to end at the ground, which would otherwise cut it off.
    /// </summary>
    private void AddFacingSpot(Vector3 centre, float radius, Color color, float strength, bool isDust)
    {
        var forward = centre - _view.Eye;
        var depth = Vector3.Dot(forward, _view.Forward);
        if (depth < 0.3f) return;
        // Dust near the camera fades, because it would hide everything.
        if (isDust) strength *= Math.Clamp(1.35f - radius / depth * _dustFade, 0.05f, 1);
        else strength *= GlowStrengthAt(depth);
        forward = Vector3.Normalize(forward);
        var across = Vector3.Cross(Vector3.UnitY, forward);
        across = across.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(across);
        var along = Vector3.Cross(forward, across);
        if (isDust)
        {
            var isSmall = radius < Vector3.Distance(centre, _view.Eye) * SmallSpot;
            _blended.AddDisc(centre, across * radius, along * radius, color, strength, isSmall ? 6 : 10);
            return;
        }
        var before = _blended.Count;
        _blended.AddSpot(centre, across * radius, along * radius, color, strength, SpotSides, body: 0.4f);
        if (radius < 0.5f) return;
        var room = Math.Clamp((centre.Y - GroundHeightBelow(centre)) / radius, 0, 1);
        if (room == 1) return;
        foreach (ref var point in _blended.GetVerticesFrom(before))
            if (point.Position.Y < centre.Y) point.Position.Y = float.Lerp(centre.Y, point.Position.Y, room);
    }

    /// <summary>
    /// Returns the strength of a light at a distance from the camera. Lights near the camera fade; see <see
    /// cref="Camera.GlowFadeDistance"/>.
    /// </summary>
    private float GlowStrengthAt(float depth) => depth < _glowFadeDistance ? Math.Max(2 * depth / _glowFadeDistance - 1, 0) : 1;

    /// <summary>Adds a streak along the path of each spark, bright in the middle.</summary>
    private void CollectSparks(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var color = emitter.ColorAt(age);
            var end = particle.Position;
            var strength = color.A * GlowStrengthAt(Vector3.Dot(end - _view.Eye, _view.Forward));
            var (hot, none) = (BlendedTriangles.Pack(color, strength), BlendedTriangles.Pack(color, 0));
            var start = end - particle.Velocity * MathF.Min(emitter.Trail, particle.Age);
            var width = Vector3.Cross(end - start, _view.Eye - end);
            if (width.LengthSquared() < 1e-9f) continue;
            width = Vector3.Normalize(width) * particle.Size * (emitter.Size?.At(age) ?? 1);
            _blended.Add(start, none, end + width, none, end, hot);
            _blended.Add(start, none, end, hot, end - width, none);
        }
    }
}
