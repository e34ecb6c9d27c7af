namespace Fenwaith.Content;

// This part builds projectiles: tracers, laser bolts, and rockets with their smoke.
public static partial class Effects
{
    /// <summary>Length of the trail behind a shell, in metres.</summary>
    internal const float TrailLength = 9;

    // These meshes are shared by all shells of a kind, because a battle keeps a hundred shells in its pools. Only the colours of the
    // materials differ.
    private static readonly Lazy<Mesh> _needle = new(static () =>
    {
        var needle = new MeshBuilder().UseTintedGlow();
        needle.Lathe(new(0, 0, -0.5f), Vector3.UnitZ, 5,
            new Vector2(0, 0.01f), new(0.35f, 0.07f), new(0.75f, 0.05f), new(1, 0.01f));
        return needle.ToMesh();
    });

    private static readonly Lazy<Mesh> _streak = new(static () =>
    {
        var trail = new MeshBuilder().Use(Color.White, 1);
        foreach (var across in new[] { Vector3.UnitX, Vector3.UnitY })
        {
            trail.Triangle(across * 0.06f, -across * 0.06f, new(0, 0, -TrailLength));
            trail.Triangle(-across * 0.06f, across * 0.06f, new(0, 0, -TrailLength));
        }
        return trail.ToMesh();
    });

    private static readonly Lazy<Mesh> _beam = new(static () => Rod(new MeshBuilder().UseTintedGlow(), 0.035f));
    private static readonly Lazy<Mesh> _shine = new(static () => Rod(new MeshBuilder().Use(Color.White, 1), 0.09f));

    private static Mesh Rod(MeshBuilder rod, float radius)
    {
        const float length = TrailLength * 0.6f;
        rod.Lathe(new(0, 0, -length), Vector3.UnitZ, 6,
            new Vector2(0, 0.01f), new(length * 0.2f, radius), new(length, radius), new(length + 0.4f, 0.01f));
        return rod.ToMesh();
    }

    /// <summary>A flying shell: a bright needle with a thin trail, pointing forwards.</summary>
    public static Node Tracer(Color color) => new("Tracer")
    {
        new Model { Mesh = _needle.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.6f)) } },
        new Model { Mesh = _streak.Value, Materials = { new Material(MaterialKind.Additive, color.Fade(0.45f)) } },
        Halo(0.65f, color),
    };

    /// <summary>A laser bolt: a rod of light with a bright core.</summary>
    public static Node Beam(Color color) => new("Beam")
    {
        new Model { Mesh = _beam.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.65f)) } },
        new Model { Mesh = _shine.Value, Materials = { new Material(MaterialKind.Blended, color.Fade(0.6f)) } },
        Halo(0.8f, color),
    };

    /// <summary>A steady glow that moves along with its node. It loops.</summary>
    public static Emitter Halo(float size, Color color) => new()
    {
        Shape = ParticleForm.Glow, Burst = 1, Loops = true, MovesWithNode = true, Lifetime = 1,
        StartSize = size, Variation = 0,
        StartColor = color.Fade(0.5f), EndColor = color.Fade(0.5f),
    };

    /// <summary>Builds a rocket with four fins, one metre long. Its nose points forwards.</summary>
    public static Mesh Rocket(Color paint, Color nose)
    {
        var rocket = new MeshBuilder().Use(paint);
        rocket.Lathe(new(0, 0, -0.5f), Vector3.UnitZ, 6, new Vector2(0, 0.07f), new(0.08f, 0.1f), new(0.7f, 0.1f));
        rocket.Use(nose).Lathe(new(0, 0, 0.2f), Vector3.UnitZ, 6,
            new Vector2(0, 0.1f), new(0.12f, 0.085f), new(0.3f, 0.01f));
        rocket.Use(paint.Shade(0.6f));
        for (var i = 0; i < 4; i++) rocket.At(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.PI / 2), Fin);
        return rocket.ToMesh();

        void Fin() => rocket.Box(new(0, 0.15f, -0.38f), new(0.025f, 0.2f, 0.2f), taper: 0.6f);
    }

    /// <summary>The fire at a rocket's tail. It loops.</summary>
    public static Emitter RocketFlare(Color color) => new()
    {
        Shape = ParticleForm.Fire, Rate = 40, Loops = true, MovesWithNode = true, Lifetime = 0.07f,
        StartSpeed = 2.3f, Spread = 15,
        StartSize = 0.2f, Size = _burst,
        StartColor = color, EndColor = 0xE0662C,
    };

    /// <summary>Pale smoke that stays in the air behind a rocket. It loops.</summary>
    public static Emitter RocketTrail(Color color) => new()
    {
        Shape = ParticleForm.Dust, Rate = 100, Loops = true, Lifetime = 2.2f,
        StartSpeed = 0.6f, Spread = 180, Wind = new(1, 0.5f, 0.2f),
        StartSize = 0.85f, Size = _grow, Variation = 0.25f,
        StartColor = color.Fade(0.4f), EndColor = color.Fade(0),
    };
}
