namespace Fenwaith.Content;

/// <summary>Mines, water and lava, which react to vehicles that drive into them.</summary>
public static class Hazards
{
    private const float MineRadius = 1;

    private static readonly Lazy<Mesh> _mine = new(static () =>
    {
        var mine = new MeshBuilder().Use(0x474C55);
        mine.Lathe(default, Vector3.UnitY, 10,
            new Vector2(0, 0.95f), new(0.1f, 1), new(0.22f, 0.7f), new(0.26f, 0.66f));
        mine.Use(0xF2B134).Lathe(new(0, 0.24f, 0), Vector3.UnitY, 10, new Vector2(0, 0.62f), new(0.06f, 0.5f));
        mine.Use(0x2B2C31).Lathe(new(0, 0.28f, 0), Vector3.UnitY, 8, new Vector2(0, 0.34f), new(0.12f, 0.24f));
        return mine.ToMesh();
    });

    /// <summary>Builds a mine that lies on the ground. It has to be in the map's <see cref="MineList"/>.</summary>
    [Resource("PROPS/Mine")]
    internal static Node Mine()
    {
        var blinks =
            new Animator { { "", new(1.2f, static (lamp, part) => lamp.Child(0).IsOn = part < 0.6f, Loops: true) } };
        var light = new Emitter
        {
            Shape = ParticleForm.Glow, Burst = 1, Lifetime = 0.5f,
            StartSize = 0.8f,
            StartColor = ((Color)0xFFC040).Fade(0.7f), EndColor = ((Color)0xFFC040).Fade(0),
        };
        var warning = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Mine"), Reach = 120 };
        return new("Mine", layer: Layers.GetNumber("Ignore Raycast"))
        {
            // This volume is high enough to detect vehicles that fly over the mine.
            new Collider { Shape = ColliderShape.Box(3 * MineRadius, 6, 3 * MineRadius), Centre = 3 * Vector3.UnitY, IsVolume = true },
            warning,
            new MineController
            {
                Animations = [blinks],
                MineDetection = warning,
                y_offset = 0.6f,
                ExplosionTemplate = new(static () => HitTemplates.Blast(Effects.Explosion(2.6f), seconds: 2.8f, power: 150000)),
            },
            // Only shells hit this part; wheels roll over it.
            new Node("Body", tag: "Mine")
            {
                new Collider
                {
                    Shape = ColliderShape.Box(1.8f * MineRadius, 0.5f, 1.8f * MineRadius),
                    Centre = new(0, 0.2f, 0),
                    IsVolume = true,
                },
                new Model { Mesh = _mine.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
            },
            new Node("Lamp", at: new(0, 0.5f, 0)) { blinks, new Node("Light", on: false) { light } },
        };
    }

    /// <summary>Builds the volume below the surface of water, in which vehicles throw up spray.</summary>
    public static Node River(Vector3 centre, Vector3 size) => new(
        "River", at: centre, layer: Layers.GetNumber("Ignore Raycast"))
    {
        new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = true },
        new RiverTankDetector(),
    };

    /// <summary>Builds the volume above lava. A vehicle loses about a fifteenth of its hit points there each second.</summary>
    public static Node Magma(Vector3 centre, Vector3 size) => new(
        "Magma", at: centre, layer: Layers.GetNumber("Ignore Raycast"))
    {
        new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = true },
        new DamageController { MinDamage = 45, MaxDamage = 65, MiddleCoef = 3, VeteranCoef = 7 },
    };
}
