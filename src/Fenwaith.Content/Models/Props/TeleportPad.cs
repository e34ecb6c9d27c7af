namespace Fenwaith.Content;

/// <summary>A teleport pad. Its ring of light is the same on every map; its plate matches the surroundings.</summary>
public static class TeleportPad
{
    public const float Radius = 5.6f;

    /// <summary>The colour of all teleport effects.</summary>
    public static readonly Color Light = 0x6FD8FF;

    private static readonly Color _deep = 0x3F7FE0;

    public static Node Build(Color plate)
    {
        var mesh = new MeshBuilder();
        Plate(mesh, plate);
        return new("Teleport", layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Collider { Shape = ColliderShape.Box(5, 5, 5), Centre = Vector3.UnitY * 3, IsVolume = true },
            new Teleport { teleporter_transfer = new(Departure) },
            new Model { Mesh = mesh.ToMesh(), Materials = { new Material(MaterialKind.Solid, Color.White) } },
            new Node("Rising", at: new(0, 0.2f, 0), turn: new(-90, 0, 0))
            {
                new Emitter
                {
                    Shape = ParticleForm.Spark, Rate = 14, Loops = true, Lifetime = 1.9f,
                    StartSpeed = 3.2f,
                    StartRadius = 3.4f, StartSize = 0.07f,
                    StartColor = Light, EndColor = _deep.Fade(0),
                },
                new Emitter
                {
                    Shape = ParticleForm.Glow, Rate = 3, Loops = true, Lifetime = 1.6f,
                    StartSpeed = 3.4f,
                    // each glow grows slowly, because the light would flicker otherwise
                    StartSize = 4.4f, Size = new((0, 0.2f), (0.35f, 1)), Variation = 0.1f,
                    StartColor = Light.Fade(0.24f), EndColor = _deep.Fade(0),
                },
            },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/TeleportHum"), Reach = 45, Volume = 0.35f, Loops = true, AutoPlay = true },
        };
    }

    /// <summary>Adds the plate of a teleport pad, which is too flat to affect wheels. Rays of light point to its centre.</summary>
    private static void Plate(MeshBuilder m, Color plate)
    {
        const int sides = 24, rays = 8;
        const float high = 0.14f;
        m.Use(plate).Lathe(default, Vector3.UnitY, sides, ring => ring == 2 ? plate.Shade(0.72f) : null,
            new(-1.2f, Radius + 0.5f), new(high, Radius), new(high, 4.5f), new(high, 0.01f));
        m.UseGlow(Light);
        m.Lathe(default, Vector3.UnitY, sides,
            new Vector2(high, 1.2f), new(high + 0.06f, 1.1f), new(high + 0.06f, 0.01f));
        for (var i = 0; i < sides; i++)
            m.At(Matrix4x4.CreateRotationY(i * MathF.Tau / sides), () => m.Box(new(0, high, 4.7f), new(1.26f, 0.12f, 0.34f)));
        for (var i = 0; i < rays; i++)
            m.At(Matrix4x4.CreateRotationY(i * MathF.Tau / rays), () =>
            {
                m.UseGlow(Light, 0.8f).Box(new(0, high, 3), new(0.5f, 0.12f, 1.5f));
                m.Use(plate.Shade(0.85f)).Box(new(0, 0.2f, Radius + 0.2f), new(1.5f, 0.7f, 0.9f), 0.1f, 0.8f);
            });
    }

    /// <summary>Builds the light that shoots up where a vehicle has teleported away.</summary>
    private static Node Departure() => new("Departure")
    {
        new Node("Rising", turn: new(-90, 0, 0))
        {
            new Emitter
            {
                Shape = ParticleForm.Spark, Burst = 60, Lifetime = 0.9f,
                StartSpeed = 16, Spread = 4,
                StartRadius = 2.5f, StartSize = 0.09f,
                StartColor = Light, EndColor = _deep.Fade(0),
            },
            new Emitter
            {
                Shape = ParticleForm.Glow, Burst = 5, Lifetime = 0.6f,
                StartSpeed = 9,
                StartSize = 5, Variation = 0.7f,
                StartColor = Light.Fade(0.6f), EndColor = _deep.Fade(0),
            },
        },
        new Light { Color = Light, Reach = 12, FadeSeconds = 0.7f },
        new Speaker { Sound = Library.Find<Sound>("SOUNDS/Depart"), Reach = 140, Volume = 0.8f, AutoPlay = true },
    };
}
