using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>Builds what players see of projectiles: tracers, laser bolts, and rockets with their smoke.</summary>
public static class ProjectileVisuals
{
    /// <summary>Length of the trail behind a shell, in metres.</summary>
    internal const float TrailLength = 9;

    // These meshes are shared by all shells of a kind, because a battle keeps a hundred shells in its pools. Only the colours of the
    // materials differ.
    private static readonly Lazy<Mesh> _tracerMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UseTintedGlow();
        mesh.AddLathe(new(0, 0, -0.5f), Vector3.UnitZ, 5,
            new Vector2(0, 0.01f), new(0.35f, 0.07f), new(0.75f, 0.05f), new(1, 0.01f));
        return mesh.ToMesh();
    });

    private static readonly Lazy<Mesh> _trailMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UsePaint(Color.White, 1);
        foreach (var sideAxis in new[] { Vector3.UnitX, Vector3.UnitY })
        {
            mesh.AddTriangle(sideAxis * 0.06f, -sideAxis * 0.06f, new(0, 0, -TrailLength));
            mesh.AddTriangle(-sideAxis * 0.06f, sideAxis * 0.06f, new(0, 0, -TrailLength));
        }
        return mesh.ToMesh();
    });

    private static readonly Lazy<Mesh> _beamMesh = new(static () => BuildRod(new MeshBuilder().UseTintedGlow(), 0.035f));
    private static readonly Lazy<Mesh> _beamGlowMesh = new(static () => BuildRod(new MeshBuilder().UsePaint(Color.White, 1), 0.09f));

    private static Mesh BuildRod(MeshBuilder mesh, float radius)
    {
        const float length = TrailLength * 0.6f;
        mesh.AddLathe(new(0, 0, -length), Vector3.UnitZ, 6,
            new Vector2(0, 0.01f), new(length * 0.2f, radius), new(length, radius), new(length + 0.4f, 0.01f));
        return mesh.ToMesh();
    }

    /// <summary>A flying shell: a bright needle with a thin trail, pointing forwards.</summary>
    public static Node CreateTracer(Color color) => new("Tracer")
    {
        new Model { Mesh = _tracerMesh.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.6f)) } },
        new Model { Mesh = _trailMesh.Value, Materials = { new Material(MaterialKind.Additive, color.Fade(0.45f)) } },
        CreateHalo(0.65f, color),
    };

    /// <summary>A laser bolt: a rod of light with a bright core.</summary>
    public static Node CreateBeam(Color color) => new("Beam")
    {
        new Model { Mesh = _beamMesh.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.65f)) } },
        new Model { Mesh = _beamGlowMesh.Value, Materials = { new Material(MaterialKind.Blended, color.Fade(0.6f)) } },
        CreateHalo(0.8f, color),
    };

    /// <summary>A steady glow that moves along with its node. It loops.</summary>
    public static Emitter CreateHalo(float size, Color color) => new()
    {
        Shape = ParticleShape.Glow, BurstCount = 1, Loops = true, MovesWithNode = true, Lifetime = 1,
        StartSize = size, Variation = 0,
        StartColor = color.Fade(0.5f), EndColor = color.Fade(0.5f),
    };

    /// <summary>Builds a rocket with four fins, one metre long. Its nose points forwards.</summary>
    public static Mesh BuildRocketMesh(Color bodyColor, Color noseColor)
    {
        var mesh = new MeshBuilder().UsePaint(bodyColor);
        mesh.AddLathe(new(0, 0, -0.5f), Vector3.UnitZ, 6, new Vector2(0, 0.07f), new(0.08f, 0.1f), new(0.7f, 0.1f));
        mesh.UsePaint(noseColor).AddLathe(new(0, 0, 0.2f), Vector3.UnitZ, 6,
            new Vector2(0, 0.1f), new(0.12f, 0.085f), new(0.3f, 0.01f));
        mesh.UsePaint(bodyColor.Shade(0.6f));
        for (var i = 0; i < 4; i++) mesh.WithTransform(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.PI / 2), AddFin);
        return mesh.ToMesh();

        void AddFin() => mesh.AddBox(new(0, 0.15f, -0.38f), new(0.025f, 0.2f, 0.2f), taper: 0.6f);
    }

    /// <summary>The fire at a rocket's tail. It loops.</summary>
    public static Emitter CreateRocketFlare(Color color) => new()
    {
        Shape = ParticleShape.Fire, EmissionRate = 40, Loops = true, MovesWithNode = true, Lifetime = 0.07f,
        StartSpeed = 2.3f, SpreadAngle = 15,
        StartSize = 0.2f, SizeCurve = BurstSize,
        StartColor = color, EndColor = 0xE0662C,
    };

    /// <summary>Pale smoke that stays in the air behind a rocket. It loops.</summary>
    public static Emitter CreateRocketTrail(Color color) => new()
    {
        Shape = ParticleShape.Dust, EmissionRate = 100, Loops = true, Lifetime = 2.2f,
        StartSpeed = 0.6f, SpreadAngle = 180, WindVelocity = new(1, 0.5f, 0.2f),
        StartSize = 0.85f, SizeCurve = GrowingSize, Variation = 0.25f,
        StartColor = color.Fade(0.4f), EndColor = color.Fade(0),
    };
}
