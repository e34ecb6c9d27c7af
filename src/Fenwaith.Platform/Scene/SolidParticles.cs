namespace Fenwaith.Platform;

/// <summary>Draws balls, stars and plates, such as smoke and debris. They are opaque, so they don't have to be sorted.</summary>
internal sealed class SolidParticles(ShaderProgram shader, MeshDrawer meshDrawer)
{
    /// <summary>Distance in metres from which balls of smoke have fewer facets.</summary>
    private const float SimpleSmokeDistance = 40;

    /// <summary>Distance in metres within which particles shrink, because one right in front of the camera would fill the screen.</summary>
    private const float ShrinkDistance = 7;

    /// <summary>Particles have less rim light than vehicles, by this factor.</summary>
    private const float RimLightFactor = 0.4f;

    private const float MinSize = 0.02f;

    private readonly Batch _batch = new(shader, meshDrawer);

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
            var rotation = Matrix4x4.CreateScale(size) * GetRotation(emitter, particle);
            _batch.Add(rotation * Matrix4x4.CreateTranslation(particle.Position), emitter.GetColor(particle));
        }
    }

    /// <summary>Returns the rotation of a particle. Its seed gives each one a different angle at the start.</summary>
    private static Matrix4x4 GetRotation(Emitter emitter, in Particle particle)
    {
        const float yawSpeed = 9, pitchSpeed = 7; // of tumbling plates, in radians per second
        return emitter.Shape switch
        {
            ParticleShape.Star => Matrix4x4.CreateFromQuaternion(emitter.Node.Rotation),
            ParticleShape.Plate => Matrix4x4.CreateFromYawPitchRoll(
                particle.Seed % 7 + particle.Age * yawSpeed, particle.Seed % 5 + particle.Age * pitchSpeed, 0),
            _ => Matrix4x4.CreateRotationY(particle.Seed % 13),
        };
    }

    /// <summary>Collects particles with the same mesh, and draws them together.</summary>
    private sealed class Batch(ShaderProgram shader, MeshDrawer meshDrawer)
    {
        private readonly Matrix4x4[] _matrices = new Matrix4x4[Shaders.MaxJoints];
        private readonly Vector4[] _tints = new Vector4[Shaders.MaxJoints];
        private Mesh? _mesh;
        private int _count;

        /// <summary>Sets the mesh for the next particles. Those with another mesh are drawn first.</summary>
        public void UseMesh(Mesh mesh)
        {
            if (mesh != _mesh) Draw();
            _mesh = mesh;
        }

        public void Add(in Matrix4x4 matrix, Color color)
        {
            _matrices[_count] = matrix;
            _tints[_count++] = new(color.R, color.G, color.B, 1);
            if (_count == Shaders.MaxJoints) Draw();
        }

        public void Draw()
        {
            if (_mesh == null || _count == 0) return;
            shader.Set("uJoints", _matrices.AsSpan(0, _count));
            shader.Set("uTints", _tints.AsSpan(0, _count));
            meshDrawer.Draw(_mesh, _count / (float)Shaders.MaxJoints);
            _count = 0;
        }
    }
}
