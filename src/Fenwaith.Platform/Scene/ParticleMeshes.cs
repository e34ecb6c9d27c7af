using System.Runtime.InteropServices;
using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// Meshes for solid particles. Each mesh contains 24 copies of a shape, with a joint for each copy, so that one call draws up to 24
/// particles.
/// </summary>
internal static class ParticleMeshes
{
    private static readonly Mesh _smoke = Balls(glow: 0, detail: 2), _simpleSmoke = Balls(glow: 0, detail: 1);
    private static readonly Mesh _fire = Balls(glow: 1, detail: 1);
    private static readonly Mesh _star = Copies(Star);
    private static readonly Mesh _plate =
        Copies(static builder => builder.UseTintedMatt().Box(default, new(1, 0.32f, 0.72f), taper: 0.7f));

    public static Mesh? Of(ParticleForm form, bool isFar) => form switch
    {
        ParticleForm.Smoke => isFar ? _simpleSmoke : _smoke,
        ParticleForm.Fire => _fire,
        ParticleForm.Star => _star,
        ParticleForm.Plate => _plate,
        _ => null,
    };

    /// <summary>Switches the builder to a matt surface in the particle's colour, which is lit by the scene.</summary>
    private static MeshBuilder UseTintedMatt(this MeshBuilder builder)
    {
        builder.UseTintedGlow();
        builder.Glow = 0;
        return builder;
    }

    private static Mesh Copies(Action<MeshBuilder> build)
    {
        var builder = new MeshBuilder();
        for (var i = 0; i < Shaders.MaxJoints; i++)
        {
            builder.Joint = (byte)i;
            build(builder);
        }
        return builder.ToMesh();
    }

    private static Mesh Balls(float glow, int detail)
    {
        var builder = new MeshBuilder();
        for (var seed = 0; seed < Shaders.MaxJoints; seed++)
        {
            builder.Joint = (byte)seed;
            builder.UseTintedGlow().Glow = glow;
            builder.Ball(default, Vector3.One, detail, way => Lump(way, seed));
        }
        var corners = CollectionsMarshal.AsSpan(builder.Vertices);
        for (var i = 0; i < corners.Length; i++)
        {
            var outwards = Vector3.Normalize(corners[i].Position);
            if (glow == 0) corners[i].Normal = outwards; // smooth shading, because faceted smoke looks like rocks
            // Fire is hottest at the bottom, where smoke is darkest.
            var shade = glow > 0 ? 1.02f - 0.16f * outwards.Y + 0.1f * (Noise.At(i / 3, 3) - 0.5f) : 0.86f + 0.14f * outwards.Y;
            corners[i].Color = Color.White.Shade(shade);
        }
        return builder.ToMesh();

        static float Lump(Vector3 way, int seed)
        {
            var grain = 0.2f * Noise.At((int)(way.X * 40), (int)(way.Y * 40 + way.Z * 90), seed);
            var swell = 0.1f * MathF.Sin(way.X * 5 + seed) * MathF.Sin(way.Y * 5);
            return 0.86f + grain + swell;
        }
    }

    /// <summary>
    /// Builds a star from a long spike forward and seven short ones around it. The spikes are white at the base and orange at the tips.
    /// </summary>
    private static void Star(MeshBuilder builder)
    {
        Spike(Vector3.UnitZ, 1.7f, 0.28f, sides: 6);
        for (var i = 0; i < 7; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 7);
            Spike(new(cosine, sine, 0.7f), 0.75f + 0.3f * (i % 2), 0.13f, sides: 4);
        }

        void Spike(Vector3 way, float length, float width, int sides) =>
            builder.UseGlow(0xFFF6D0).Lathe(default, way, sides, static ring => ring == 0 ? null : 0xFFA53A,
                new(0, width * 0.5f), new(length * 0.24f, width), new(length, 0.01f));
    }
}
