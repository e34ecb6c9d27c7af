namespace Fenwaith.Platform;

/// <summary>Draws balls, stars and plates, such as smoke and debris. They are opaque, so they don't have to be sorted.</summary>
internal sealed class SolidParticles(ShaderProgram shader, MeshDrawer meshDrawer)
{
    private const float SimpleSmokeDistance = 40; // distance in metres from which balls of smoke have fewer facets

    /// <summary>Distance in metres within which particles shrink, because one right in front of the camera would fill the screen.</summary>
    private const float ShrinkDistance = 7;
    private const float RimLightFactor = 0.4f; // particles have less rim light than vehicles, by this factor
    private const float MinSize = 0.02f;

    private readonly InstanceBatch _batch = new(shader, meshDrawer);

    public void Draw(List<Emitter> emitters, in View view, Atmosphere atmosphere)
    {
        shader.Use();
        shader.Set("uRim", atmosphere.RimLightPower * RimLightFactor);
        shader.Set("uBurnt", 0);
        foreach (var shape in ParticleMeshes.Shapes) // one after another, so that as many particles as possible share a draw call
            foreach (var emitter in emitters)
            {
                if (emitter.Shape != shape || !view.ShowsLayerOf(emitter)) continue;
                var isFar = Vector3.Distance(emitter.Node.Position, view.Eye) * view.LodFactor > SimpleSmokeDistance;
                _batch.UseMesh(ParticleMeshes.Get(shape, isFar));
                AddParticles(emitter, view.Eye);
            }
        _batch.Draw();
    }

    private void AddParticles(Emitter emitter, Vector3 eye)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var size = emitter.GetRadius(particle) * MathF.Min(Vector3.Distance(particle.Position, eye) / ShrinkDistance, 1);
            if (size < MinSize) continue;
            var scaledRotation = Matrix4x4.CreateScale(size) * GetRotation(emitter, particle);
            _batch.Add(scaledRotation * Matrix4x4.CreateTranslation(particle.Position), emitter.GetColor(particle));
        }
    }

    private static Matrix4x4 GetRotation(Emitter emitter, in Particle particle) => emitter.Shape switch
    {
        ParticleShape.Star => Matrix4x4.CreateFromQuaternion(emitter.Node.Rotation),
        ParticleShape.Plate => GetTumblingRotation(particle),
        _ => Matrix4x4.CreateRotationY(GetStartAngle(particle, 13)), // smoke and fire
    };

    private static Matrix4x4 GetTumblingRotation(in Particle particle)
    {
        const float yawSpeed = 9, pitchSpeed = 7; // in radians per second
        return Matrix4x4.CreateFromYawPitchRoll(
            GetStartAngle(particle, 7) + particle.Age * yawSpeed, GetStartAngle(particle, 5) + particle.Age * pitchSpeed, 0);
    }

    /// <summary>Returns an angle in radians that differs from particle to particle, but never changes.</summary>
    private static float GetStartAngle(in Particle particle, int count) => particle.Seed % count;
}
