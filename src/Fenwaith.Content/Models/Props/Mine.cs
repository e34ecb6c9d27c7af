namespace Fenwaith.Content;

/// <summary>A mine that lies on the ground. It has to be in the map's <see cref="MineList"/>.</summary>
internal static class Mine
{
    private const float Radius = 1;

    private static readonly Lazy<Mesh> _mesh = new(static () =>
    {
        var mesh = new MeshBuilder().UsePaint(PropColors.Iron);
        mesh.AddLathe(default, Vector3.UnitY, 10, new Ring(0, 0.95f), new(0.1f, Radius), new(0.22f, 0.7f), new(0.26f, 0.66f));
        mesh.UsePaint(0xF2B134).AddLathe(new(0, 0.24f, 0), Vector3.UnitY, 10, new Ring(0, 0.62f), new(0.06f, 0.5f));
        mesh.UsePaint(PropColors.Rubber).AddLathe(new(0, 0.28f, 0), Vector3.UnitY, 8, new Ring(0, 0.34f), new(0.12f, 0.24f));
        return mesh.ToMesh();
    });

    [Resource("PROPS/Mine")]
    internal static Node Build()
    {
        var blinkAnimator = new Animator { { "", new(1.2f, Blink, Loops: true) } };
        var lampLight = CreateLampLight();
        var warningSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Mine"), Reach = 120 };
        return new("Mine", layer: Layers.GetNumber("Ignore Raycast"))
        {
            // This volume is high enough to detect vehicles that fly over the mine.
            new Collider { Shape = ColliderShape.Box(3 * Radius, 6, 3 * Radius), Centre = 3 * Vector3.UnitY, IsVolume = true },
            warningSpeaker,
            new MineController
            {
                Animations = [blinkAnimator],
                WarningSound = warningSpeaker,
                ExplosionHeight = 0.6f,
                ExplosionTemplate =
                    new(static () => HitTemplates.AddExplosion(Explosions.Create(2.6f), seconds: 2.8f, power: 150000)),
            },
            BuildBody(),
            new Node("Lamp", position: new(0, 0.5f, 0)) { blinkAnimator, new Node("Light", isOn: false) { lampLight } },
        };
    }

    /// <summary>Builds the part that shells hit. Wheels roll over it.</summary>
    private static Node BuildBody() => new("Body", tag: "Mine")
    {
        new Collider
        {
            Shape = ColliderShape.Box(1.8f * Radius, 0.5f, 1.8f * Radius),
            Centre = new(0, 0.2f, 0),
            IsVolume = true,
        },
        new Model { Mesh = _mesh.Value, Materials = { new Material(MaterialKind.Solid, Color.White) } },
    };

    private static void Blink(Node lamp, float progress) => lamp.Child(0).IsOn = progress < 0.6f;

    private static Emitter CreateLampLight()
    {
        Color color = 0xFFC040;
        return new()
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.5f,
            StartSize = 0.8f,
            StartColor = color.Fade(0.7f), EndColor = color.Fade(0),
        };
    }
}
