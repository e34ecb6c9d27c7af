namespace Fenwaith.Platform;

/// <summary>Meshes for solid particles, with many copies of a shape that are drawn in one call.</summary>
internal static class ParticleMeshes
{
    private static readonly Mesh _smokeMesh = BuildSmoke(detail: 2), _simpleSmokeMesh = BuildSmoke(detail: 1);
    private static readonly Mesh _fireMesh = BuildFire();
    private static readonly Mesh _starMesh = CreateCopies(static (builder, _) => AddStar(builder)).ToMesh();
    private static readonly Mesh _plateMesh = CreateCopies(static (builder, _) => AddPlate(builder)).ToMesh();

    public static ParticleShape[] Shapes { get; } =
        [ParticleShape.Smoke, ParticleShape.Fire, ParticleShape.Star, ParticleShape.Plate];

    public static Mesh Get(ParticleShape shape, bool isFar) => shape switch
    {
        ParticleShape.Smoke => isFar ? _simpleSmokeMesh : _smokeMesh,
        ParticleShape.Fire => _fireMesh,
        ParticleShape.Star => _starMesh,
        ParticleShape.Plate => _plateMesh,
        _ => throw new ArgumentException($"{shape} has no mesh."),
    };

    /// <summary>Builds all copies of a shape. Each has a joint of its own, whose number can also be a seed.</summary>
    private static MeshBuilder CreateCopies(Action<MeshBuilder, int> addShape)
    {
        var builder = new MeshBuilder();
        for (var joint = 0; joint < InstanceBatch.MaxCopies; joint++)
            builder.WithJoint(joint, () => addShape(builder, joint));
        return builder;
    }

    private static Mesh BuildSmoke(int detail)
    {
        var builder = CreateBalls(glow: 0, detail);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(builder.Vertices))
        {
            var outwards = Vector3.Normalize(vertex.Position);
            vertex.Normal = outwards; // smooth shading, because faceted smoke looks like rocks
            vertex.Color = Color.White.Shade(0.86f + 0.14f * outwards.Y); // darkest at the bottom
        }
        return builder.ToMesh();
    }

    private static Mesh BuildFire()
    {
        var builder = CreateBalls(glow: 1, detail: 1);
        var vertices = CollectionsMarshal.AsSpan(builder.Vertices);
        for (var i = 0; i < vertices.Length; i++)
        {
            // AddBall gives each triangle its own three vertices, so that it can have its own brightness.
            var triangle = i / 3;
            var flicker = 0.1f * (Noise.GetValue(triangle, 3) - 0.5f);
            var height = Vector3.Normalize(vertices[i].Position).Y;
            vertices[i].Color = Color.White.Shade(1.02f - 0.16f * height + flicker); // brightest at the bottom
        }
        return builder.ToMesh();
    }

    private static MeshBuilder CreateBalls(float glow, int detail) => CreateCopies((builder, seed) => builder
        .UseTintedGlow(glow)
        .AddBall(default, Vector3.One, detail, direction => GetLumpyRadius(direction, seed)));

    private static float GetLumpyRadius(Vector3 direction, int seed)
    {
        const float meanRadius = 0.86f, grainHeight = 0.2f, bumpHeight = 0.1f;
        // Each direction falls into a cell of a grid, which has its own random number.
        var (column, row) = ((int)(direction.X * 40), (int)(direction.Y * 40 + direction.Z * 90));
        var grain = grainHeight * Noise.GetValue(column, row, seed);
        var bumps = bumpHeight * MathF.Sin(direction.X * 5 + seed) * MathF.Sin(direction.Y * 5);
        return meanRadius + grain + bumps;
    }

    private static void AddPlate(MeshBuilder builder) =>
        builder.UseTintedGlow(glow: 0).AddBox(default, new(1, 0.32f, 0.72f), taper: 0.7f);

    private static void AddStar(MeshBuilder builder)
    {
        AddSpike(Vector3.UnitZ, length: 1.7f, width: 0.28f, sideCount: 6);
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 7);
            AddSpike(new(cos, sin, 0.7f), length: i % 2 == 0 ? 0.75f : 1.05f, width: 0.13f, sideCount: 4);
        }

        void AddSpike(Vector3 direction, float length, float width, int sideCount) =>
            builder.UseGlow(0xFFF6D0).AddLathe(default, direction, sideCount,
                new Ring(0, width * 0.5f), new(length * 0.24f, width, 0xFFA53A), new(length, 0.01f));
    }
}
