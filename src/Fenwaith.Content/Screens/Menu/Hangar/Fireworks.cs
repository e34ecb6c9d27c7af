namespace Fenwaith.Content;

/// <summary>Fireworks behind an item that the player has just bought. They end after a few seconds.</summary>
internal static class Fireworks
{
    private const float SparkLifetime = 1.9f;

    // Position, size, delay and colour of each burst.
    private static readonly (Vector3 At, float Size, float After, Color Color)[] _bursts =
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
        var crackle = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/fireworks"), AutoPlay = true };
        var all = new Node("Fireworks", on: false) { crackle };
        foreach (var (at, size, after, color) in _bursts)
            all.Add(new Node("Burst", at: at, turn: new(-90, 0, 0))
            {
                Sparks(size, after, color),
                Glow(size, after, color),
            });
        return all;
    }

    private static Emitter Sparks(float size, float after, Color color) => new()
    {
        Shape = ParticleForm.Spark, Burst = 90, Delay = after, Lifetime = SparkLifetime,
        StartSpeed = 7 * size, Spread = 180, Drag = 0.85f, Gravity = 1.6f,
        StartSize = 0.06f, Trail = 0.4f, Variation = 0.25f,
        StartColor = color.Mix(Color.White, 0.5f), EndColor = color,
    };

    private static Emitter Glow(float size, float after, Color color) => new()
    {
        Shape = ParticleForm.Glow, Burst = 1, Delay = after, Lifetime = 1.2f,
        StartSize = 4 * size,
        StartColor = color.Fade(0.6f), EndColor = color.Fade(0),
    };
}
