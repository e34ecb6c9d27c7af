/*
 * Assembles the node tree of a mine that blinks, warns and explodes. Build puts a tall detection
 * volume on the root and a low one on the body, which has the tag and the model. The controller
 * holds the same animator and speaker objects that are placed in the tree, so each must stay a
 * single shared instance. The mesh is created on first use and then shared by all mines.
 */
namespace Fenwaith.Content;

/// <summary>A mine that lies on the ground. It has to be in the map's <see cref="MineList"/>.</summary>
internal static class Mine
{
    private const float Radius = 1;
    private const float DetectionWidth = 3 * Radius;
    private const float DetectionHeight = 6; // metres; enough for vehicles that fly

    private static readonly Lazy<Mesh> _mesh = new(static () =>
    {
        var mesh = new MeshBuilder().UsePaint(PropColors.Iron);
        // The three lathes are stacked, each sunk 0.02 into the one below: iron up to 0.26, the
        // yellow disc from 0.24 to 0.3, and rubber from 0.28 to 0.4.
        mesh.AddLathe(default, Vector3.UnitY, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.95f), new(0.1f, Radius), new(0.22f, 0.7f), new(0.26f, 0.66f));
        mesh.UsePaint(0xF2B134).AddLathe(new(0, 0.24f, 0), Vector3.UnitY, sideCount: 10, new Ring(0, 0.62f), new(0.06f, 0.5f));
        mesh.UsePaint(PropColors.Rubber).AddLathe(new(0, 0.28f, 0), Vector3.UnitY, sideCount: 8, new Ring(0, 0.34f), new(0.12f, 0.24f));
        return mesh.ToMesh();
    });

    [Resource("PROPS/Mine")]
    internal static Node Build()
    {
        var lightNode = new Node("Light", isOn: false) { CreateLampLight() };
        // The light is on for the first 0.6 of each loop, which is 0.72 of 1.2 seconds. It starts
        // switched off, so it stays dark until the animator runs.
        var blinkAnimator = new Animator { new(Seconds: 1.2f, (_, progress) => lightNode.IsOn = progress < 0.6f, Loops: true) };
        var warningSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Mine"), Reach = 120 };
        return new("Mine", layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Collider
            {
                // The centre is raised by half the height, so the volume spans y from 0 to 6
                // instead of reaching underground.
                Shape = ColliderShape.Box(DetectionWidth, DetectionHeight, DetectionWidth),
                Centre = Vector3.UnitY * (DetectionHeight / 2),
                IsVolume = true,
            },
            warningSpeaker,
            new MineController
            {
                Animations = [blinkAnimator],
                WarningSound = warningSpeaker,
                ExplosionHeight = 0.6f,
                ExplosionTemplate =
                    new(static () => HitTemplates.AddExplosion(Explosions.Create(size: 2.6f), seconds: 2.8f, power: 150000)),
            },
            BuildBody(),
            new Node("Lamp", position: new(0, 0.5f, 0)) { blinkAnimator, lightNode },
        };
    }

    /// <summary>Builds the part that shells hit. Wheels roll over it.</summary>
    private static Node BuildBody() => new("Body", tag: "Mine")
    {
        new Collider { Shape = ColliderShape.Box(1.8f * Radius, 0.5f, 1.8f * Radius), Centre = new(0, 0.2f, 0), IsVolume = true },
        new Model { Mesh = _mesh.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
    };

    private static Emitter CreateLampLight()
    {
        // One particle makes one flash. It fades out within 0.5 seconds, before the animator
        // switches the node off after 0.72.
        Color color = 0xFFC040;
        return new()
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.5f,
            StartSize = 0.8f,
            StartColor = color.Fade(0.7f), EndColor = color.Fade(0),
        };
    }
}
