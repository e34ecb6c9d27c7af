namespace Fenwaith.Content;

/// <summary>Builds what players see of shells: tracers and laser bolts.</summary>
public static class ProjectileVisuals
{
    internal const float TrailLength = 9; // metres

    // These meshes are shared by all shells of a kind, because a battle keeps a hundred shells in its pools. Only the colours of the
    // materials differ.
    private static readonly Lazy<Mesh> _tracerMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UseTintedGlow();
        mesh.AddLathe(new(0, 0, -0.5f), Vector3.UnitZ, sideCount: 5,
            new Ring(Distance: 0, Radius: 0.01f), new(0.35f, 0.07f), new(0.75f, 0.05f), new(1, 0.01f));
        return mesh.ToMesh();
    });

    private static readonly Lazy<Mesh> _trailMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UseFlatPaint(Color.White);
        const float halfWidth = 0.06f;
        var tip = new Vector3(0, 0, -TrailLength);
        foreach (var side in new[] { Vector3.UnitX * halfWidth, Vector3.UnitY * halfWidth }) // two crossed triangles
        {
            mesh.AddTriangle(side, -side, tip);
            mesh.AddTriangle(-side, side, tip); // the back
        }
        return mesh.ToMesh();
    });

    private static readonly Lazy<Mesh> _beamMesh = new(static () => BuildRod(new MeshBuilder().UseTintedGlow(), radius: 0.035f));
    private static readonly Lazy<Mesh> _beamGlowMesh = new(static () =>
        BuildRod(new MeshBuilder().UseFlatPaint(Color.White), radius: 0.09f));

    /// <summary>A glowing shell with a trail of light.</summary>
    public static Node CreateTracer(Color color) => new("Tracer")
    {
        new Model { Mesh = _tracerMesh.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.6f)) } },
        new Model { Mesh = _trailMesh.Value, Materials = { new Material(MaterialKind.Additive, color.Fade(0.45f)) } },
        CreateHalo(size: 0.65f, color),
    };

    /// <summary>The bolt of a laser cannon: a bright beam in a wider glow.</summary>
    public static Node CreateBeam(Color color) => new("Beam")
    {
        new Model { Mesh = _beamMesh.Value, Materials = { new Material(MaterialKind.Solid, color.Mix(Color.White, 0.65f)) } },
        new Model { Mesh = _beamGlowMesh.Value, Materials = { new Material(MaterialKind.Blended, color.Fade(0.6f)) } },
        CreateHalo(size: 0.8f, color),
    };

    /// <summary>A steady glow that moves along with its node: a single particle, which is replaced again and again.</summary>
    public static Emitter CreateHalo(float size, Color color) => new()
    {
        Shape = ParticleShape.Glow, BurstCount = 1, Loops = true, MovesWithNode = true, Lifetime = 1,
        StartSize = size, Variation = 0,
        StartColor = color.Fade(0.5f), EndColor = color.Fade(0.5f),
    };

    /// <summary>Builds a thin rod with pointed ends, most of which is behind the shell.</summary>
    private static Mesh BuildRod(MeshBuilder mesh, float radius)
    {
        const float length = TrailLength * 0.6f;
        mesh.AddLathe(new(0, 0, -length), Vector3.UnitZ, sideCount: 6,
            new Ring(Distance: 0, Radius: 0.01f), new(length * 0.2f, radius),
            new(length, radius), new(length + 0.4f, 0.01f));
        return mesh.ToMesh();
    }
}
