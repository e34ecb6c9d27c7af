using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// Draws balls, stars and plates, such as smoke and debris. They are opaque, so they don't have to be sorted, and one call draws up to 24
/// of them.
/// </summary>
internal sealed class SolidParticles(ShaderProgram shader, MeshDrawer meshDrawer)
{
    /// <summary>Distance in metres from which balls of smoke have fewer facets.</summary>
    private const float SimpleSmokeDistance = 40;

    /// <summary>Distance in metres within which particles shrink, because one right in front of the camera would fill the screen.</summary>
    private const float ShrinkDistance = 7;

    /// <summary>Particles have less rim light than vehicles, by this factor.</summary>
    private const float RimLightFactor = 0.4f;

    private const float MinSize = 0.02f;

    private readonly Matrix4x4[] _matrices = new Matrix4x4[Shaders.MaxJoints];
    private readonly Vector4[] _tints = new Vector4[Shaders.MaxJoints];

    /// <summary>Number of particles that are waiting for the next draw call. They all have the same mesh.</summary>
    private int _queuedCount;

    public void Draw(List<Emitter> emitters, in View view, Atmosphere atmosphere)
    {
        shader.Use();
        shader.Set("uRim", atmosphere.RimLightPower * RimLightFactor);
        shader.Set("uBurnt", 0);
        for (var shape = ParticleShape.Smoke; shape <= ParticleShape.Plate; shape++)
        {
            if (ParticleMeshes.FindMesh(shape, isFar: false) == null) continue;
            Mesh? mesh = null;
            foreach (var emitter in emitters)
            {
                if (emitter.Shape != shape || !view.ShowsLayerOf(emitter)) continue;
                var isFar = Vector3.Distance(emitter.Node.Position, view.Eye) * view.LodFactor > SimpleSmokeDistance;
                var nextMesh = ParticleMeshes.FindMesh(shape, isFar);
                if (nextMesh != mesh) DrawQueued(mesh);
                mesh = nextMesh;
                Queue(emitter, view.Eye, mesh);
            }
            DrawQueued(mesh);
        }
    }

    private void Queue(Emitter emitter, Vector3 eye, Mesh? mesh)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var size = particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1);
            size *= MathF.Min(Vector3.Distance(particle.Position, eye) / ShrinkDistance, 1);
            if (size < MinSize) continue;
            var color = emitter.GetColor(age);
            _tints[_queuedCount] = new(color.R, color.G, color.B, 1);
            var rotation = Matrix4x4.CreateScale(size) * GetRotation(emitter, particle);
            _matrices[_queuedCount++] = rotation * Matrix4x4.CreateTranslation(particle.Position);
            if (_queuedCount == Shaders.MaxJoints) DrawQueued(mesh);
        }
    }

    private static Matrix4x4 GetRotation(Emitter emitter, in Particle particle) => emitter.Shape switch
    {
        ParticleShape.Star => Matrix4x4.CreateFromQuaternion(emitter.Node.Rotation),
        ParticleShape.Plate => Matrix4x4.CreateFromYawPitchRoll(
            particle.Seed % 7 + particle.Age * 9, particle.Seed % 5 + particle.Age * 7, 0),
        _ => Matrix4x4.CreateRotationY(particle.Seed % 13),
    };

    private void DrawQueued(Mesh? mesh)
    {
        if (mesh == null || _queuedCount == 0) return;
        shader.Set("uJoints", _matrices.AsSpan(0, _queuedCount));
        shader.Set("uTints", _tints.AsSpan(0, _queuedCount));
        meshDrawer.Draw(mesh, _queuedCount / (float)Shaders.MaxJoints);
        _queuedCount = 0;
    }
}
