namespace Fenwaith.Content;

/// <summary>A pad that teleports vehicles. Its plate matches the map, and its ring of light is always the same.</summary>
public static class TeleportPad
{
    public const float Radius = 5.6f;
    public static readonly Color LightColor = 0x6FD8FF; // of all teleport effects

    private static readonly Color _deepBlue = 0x3F7FE0;

    public static Node Build(Color plateColor)
    {
        var mesh = new MeshBuilder();
        AddPlate(mesh, plateColor);
        return new("Teleport", layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Collider { Shape = ColliderShape.Box(5, 5, 5), Centre = Vector3.UnitY * 3, IsVolume = true }, // detects vehicles
            new Teleport { DepartureEffect = new(BuildDepartureEffect) },
            new Model { Mesh = mesh.ToMesh(), Materials = { new Material(MaterialKind.Solid, Color.White) } },
            BuildRisingLight(),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/TeleportHum"), Reach = 45, Volume = 0.35f, Loops = true, AutoPlay = true },
        };
    }

    /// <summary>Builds the sparks and the glow. Particles fly forwards, so their node is turned upwards.</summary>
    private static Node BuildRisingLight() => new("Rising", position: new(0, 0.2f, 0), rotation: new(-90, 0, 0))
    {
        new Emitter
        {
            Shape = ParticleShape.Spark, EmissionRate = 14, Loops = true, Lifetime = 1.9f,
            StartSpeed = 3.2f,
            StartRadius = 3.4f, StartSize = 0.07f,
            StartColor = LightColor, EndColor = _deepBlue.Fade(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Glow, EmissionRate = 3, Loops = true, Lifetime = 1.6f,
            StartSpeed = 3.4f,
            // each glow grows slowly, because the light would flicker if it appeared at full size
            StartSize = 4.4f, SizeCurve = new((0, 0.2f), (0.35f, 1)), Variation = 0.1f,
            StartColor = LightColor.Fade(0.24f), EndColor = _deepBlue.Fade(0),
        },
    };

    /// <summary>Adds the plate, too flat to affect wheels, with rays of light from its rim to its centre.</summary>
    private static void AddPlate(MeshBuilder mesh, Color plateColor)
    {
        const int sideCount = 24, rayCount = 8;
        const float height = 0.14f;
        var darkPlate = plateColor.Shade(0.72f); // inside the ring of light
        mesh.UsePaint(plateColor).AddLathe(default, Vector3.UnitY, sideCount,
            new Ring(Distance: -1.2f, Radius: Radius + 0.5f), new(height, Radius), new(height, 4.5f, darkPlate), new(height, 0.01f));
        mesh.UseGlow(LightColor);
        mesh.AddLathe(default, Vector3.UnitY, sideCount,
            new Ring(height, 1.2f), new(height + 0.06f, 1.1f), new(height + 0.06f, 0.01f));
        AddAround(sideCount, () => mesh.AddBox(new(0, height, 4.7f), new(1.26f, 0.12f, 0.34f))); // a ring of light
        AddAround(rayCount, () =>
        {
            mesh.UseGlow(LightColor, glow: 0.8f).AddBox(new(0, height, 3), new(0.5f, 0.12f, 1.5f));
            // a block on the rim
            mesh.UsePaint(plateColor.Shade(0.85f)).AddBox(new(0, 0.2f, Radius + 0.2f), new(1.5f, 0.7f, 0.9f), bevel: 0.1f, taper: 0.8f);
        });

        void AddAround(int count, Action build)
        {
            for (var i = 0; i < count; i++) mesh.WithTransform(Matrix4x4.CreateRotationY(i * MathF.Tau / count), build);
        }
    }

    private static Node BuildDepartureEffect() => new("Departure")
    {
        new Node("Rising", rotation: new(-90, 0, 0))
        {
            new Emitter
            {
                Shape = ParticleShape.Spark, BurstCount = 60, Lifetime = 0.9f,
                StartSpeed = 16, SpreadAngle = 4,
                StartRadius = 2.5f, StartSize = 0.09f,
                StartColor = LightColor, EndColor = _deepBlue.Fade(0),
            },
            new Emitter
            {
                Shape = ParticleShape.Glow, BurstCount = 5, Lifetime = 0.6f,
                StartSpeed = 9,
                StartSize = 5, Variation = 0.7f,
                StartColor = LightColor.Fade(0.6f), EndColor = _deepBlue.Fade(0),
            },
        },
        new Light { Color = LightColor, Reach = 12, FadeSeconds = 0.7f },
        new Speaker { Sound = Library.Find<Sound>("SOUNDS/Depart"), Reach = 140, Volume = 0.8f, AutoPlay = true },
    };
}
