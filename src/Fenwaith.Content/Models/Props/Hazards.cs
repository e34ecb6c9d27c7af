namespace Fenwaith.Content;

/// <summary>Mines, water and lava, which react to vehicles that drive into them.</summary>
public static class Hazards
{
    private const float MineRadius = 1;

    private static readonly Lazy<Mesh> _mineMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UsePaint(PropColors.Iron);
        mesh.AddLathe(default, Vector3.UnitY, 10,
            new Vector2(0, 0.95f), new(0.1f, 1), new(0.22f, 0.7f), new(0.26f, 0.66f));
        mesh.UsePaint(0xF2B134).AddLathe(new(0, 0.24f, 0), Vector3.UnitY, 10, new Vector2(0, 0.62f), new(0.06f, 0.5f));
        mesh.UsePaint(PropColors.Rubber).AddLathe(new(0, 0.28f, 0), Vector3.UnitY, 8, new Vector2(0, 0.34f), new(0.12f, 0.24f));
        return mesh.ToMesh();
    });

    /// <summary>Builds a mine that lies on the ground. It has to be in the map's <see cref="MineList"/>.</summary>
    [Resource("PROPS/Mine")]
    internal static Node BuildMine()
    {
        var blinkAnimator =
            new Animator { { "", new(1.2f, static (lamp, progress) => lamp.Child(0).IsOn = progress < 0.6f, Loops: true) } };
        var lightEmitter = new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.5f,
            StartSize = 0.8f,
            StartColor = ((Color)0xFFC040).Fade(0.7f), EndColor = ((Color)0xFFC040).Fade(0),
        };
        var warningSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Mine"), Reach = 120 };
        return new("Mine", layer: Layers.GetNumber("Ignore Raycast"))
        {
            // This volume is high enough to detect vehicles that fly over the mine.
            new Collider { Shape = ColliderShape.Box(3 * MineRadius, 6, 3 * MineRadius), Centre = 3 * Vector3.UnitY, IsVolume = true },
            warningSpeaker,
            new MineController
            {
                Animations = [blinkAnimator],
                MineDetection = warningSpeaker,
                y_offset = 0.6f,
                ExplosionTemplate =
                    new(static () => HitTemplates.AddExplosion(Effects.CreateExplosion(2.6f), seconds: 2.8f, power: 150000)),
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
                new Model { Mesh = _mineMesh.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
            },
            new Node("Lamp", position: new(0, 0.5f, 0)) { blinkAnimator, new Node("Light", isOn: false) { lightEmitter } },
        };
    }

    /// <summary>Builds the volume below the surface of water, in which vehicles throw up spray.</summary>
    public static Node BuildWaterVolume(Vector3 centre, Vector3 size) => new(
        "River", position: centre, layer: Layers.GetNumber("Ignore Raycast"))
    {
        new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = true },
        new RiverTankDetector(),
    };

    /// <summary>Builds the volume above lava. A vehicle loses about a fifteenth of its hit points there each second.</summary>
    public static Node BuildLavaVolume(Vector3 centre, Vector3 size) => new(
        "Magma", position: centre, layer: Layers.GetNumber("Ignore Raycast"))
    {
        new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = true },
        new DamageController { MinDamage = 45, MaxDamage = 65, MiddleCoef = 3, VeteranCoef = 7 },
    };
}
