namespace Fenwaith.Content;

/// <summary>Fireworks behind an item that the player has just bought. They end after a few seconds.</summary>
internal static class Fireworks
{
    private const float SparkLifetime = 1.9f;

    // Position, size, delay and colour of each burst.
    private static readonly (Vector3 Position, float Size, float Delay, Color Color)[] _bursts =
    [
        (new(-6.4f, 4.4f,  9), 1.1f, 0.2f, 0xFFB938),
        (new( 7,    4.8f, 10), 1.2f, 0.7f, 0xFF7E6B),
        (new(-11,   3.6f, 13), 1,    1.1f, 0x80A2FF),
        (new(11.8f, 3.4f, 12), 1,    1.5f, 0x5FD9A4),
        (new( 0,    6.2f, 12), 1.3f, 2,    0xFFE08A),
        (new(-8.4f, 5.2f, 12), 1.1f, 2.6f, 0xFF7E6B),
        (new( 9,    5.4f, 11), 1.1f, 3,    0x80A2FF),
        (new(-3,    5,    10), 1.2f, 3.6f, 0xFFB938),
    ];

    public static Node Build()
    {
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/fireworks"), AutoPlay = true };
        var node = new Node("Fireworks", isOn: false) { speaker };
        foreach (var (position, size, delay, color) in _bursts)
            node.Add(new Node("Burst", position: position, rotation: new(-90, 0, 0))
            {
                BuildSparks(size, delay, color),
                BuildGlow(size, delay, color),
            });
        return node;
    }

    private static Emitter BuildSparks(float size, float delay, Color color) => new()
    {
        Shape = ParticleShape.Spark, BurstCount = 90, Delay = delay, Lifetime = SparkLifetime,
        StartSpeed = 7 * size, SpreadAngle = 180, Drag = 0.85f, Gravity = 1.6f,
        StartSize = 0.06f, TrailSeconds = 0.4f, Variation = 0.25f,
        StartColor = color.Mix(Color.White, 0.5f), EndColor = color,
    };

    private static Emitter BuildGlow(float size, float delay, Color color) => new()
    {
        Shape = ParticleShape.Glow, BurstCount = 1, Delay = delay, Lifetime = 1.2f,
        StartSize = 4 * size,
        StartColor = color.Fade(0.6f), EndColor = color.Fade(0),
    };
}
