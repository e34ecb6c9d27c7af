using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>Explosions and breaking props. An effect plays once when its node is switched on.</summary>
public static class Explosions
{
    /// <summary>A flash with rays, from which balls of fire burst. Around them are smoke, metal plates and dust.</summary>
    public static Node Create(float size) => CreateUpwardEffect("Explosion",
        new Emitter // flash
        {
            Shape = ParticleShape.Glow, BurstCount = 2, Lifetime = 0.16f,
            StartSize = 1.15f * size,
            StartColor = ((Color)0xFFF4D0).Fade(0.9f), EndColor = GetWarmLight(opacity: 0),
        },
        new Emitter // rays
        {
            Shape = ParticleShape.Spark, BurstCount = 16, Lifetime = 0.22f,
            StartSpeed = 26 * size, SpreadAngle = 88, Drag = 5,
            StartRadius = 0.5f * size, StartSize = 0.06f * size,
            StartColor = 0xFFE9A8, EndColor = GetWarmLight(opacity: 0),
        },
        // fire, brightest in the middle, and then smoke
        CreateBalls(ParticleShape.Fire, count: 6, size, distance: 0.2f, radius: 0.46f, lifetime: 0.6f, 0xFFF0BE, 0xFFC04A),
        CreateBalls(ParticleShape.Fire, count: 10, size, distance: 0.62f, radius: 0.36f, lifetime: 0.85f, 0xFFBE45, 0xE0662C),
        CreateBalls(ParticleShape.Fire, count: 9, size, distance: 0.92f, radius: 0.28f, lifetime: 0.95f, 0xFF7E32, 0x8E3F2A),
        CreateBalls(ParticleShape.Smoke, count: 10, size, distance: 1.1f, radius: 0.26f, lifetime: 1.1f,
            0x9A8076, 0x5A4E4C, delay: 0.2f),
        new Emitter // sparks
        {
            Shape = ParticleShape.Spark, BurstCount = 14, Lifetime = 0.4f,
            StartSpeed = 12 * size, SpreadAngle = 85, Drag = 2,
            StartSize = 0.022f * size,
            StartColor = ((Color)0xFFC060).Fade(0.9f), EndColor = GetWarmLight(opacity: 0),
        },
        new Emitter // metal plates
        {
            Shape = ParticleShape.Plate, BurstCount = 10, Lifetime = 1.3f,
            StartSpeed = 5.5f * size, SpreadAngle = 70, Gravity = 12,
            StartSize = 0.12f * size,
            StartColor = 0x3A3B40, EndColor = 0x3A3B40,
        },
        CreateDust(count: 8, 0.6f * size, speed: 4 * size, spread: 95, lifetime: 1.2f, opacity: 0.5f),
        CreateGlare(2.4f * size, lifetime: 0.7f, opacity: 0.75f),
        new Light { Color = 0xFF8A3A, Reach = size * 2.6f, FadeSeconds = 0.6f });

    /// <summary>The pieces of a breaking prop or vehicle, in its colours, and dust.</summary>
    public static Node CreateSplinters(float size, params ReadOnlySpan<Color> colors)
    {
        List<Component> parts = [CreateDust(count: 6, 0.7f * size, speed: 3 * size, spread: 70, lifetime: 1.1f, opacity: 0.5f)];
        foreach (var color in colors)
            parts.Add(new Emitter
            {
                Shape = ParticleShape.Plate, BurstCount = 7, Lifetime = 1.1f,
                StartSpeed = 6 * size, SpreadAngle = 65, Gravity = 14,
                StartSize = 0.17f * size, Variation = 0.5f,
                StartColor = color, EndColor = color,
            });
        return CreateUpwardEffect("Splinters", [.. parts]);
    }

    /// <summary>Balls of fire or smoke that burst from the centre.</summary>
    /// <param name="distance">How far the balls fly, relative to the size.</param>
    /// <param name="radius">Radius of each ball, relative to the size.</param>
    private static Emitter CreateBalls(
        ParticleShape shape, int count, float size, float distance, float radius, float lifetime,
        Color startColor, Color endColor, float delay = 0)
    {
        const float drag = 10;
        return new()
        {
            Shape = shape, Delay = delay, BurstCount = count, Lifetime = lifetime,
            StartSpeed = distance * size * drag, SpreadAngle = 85, Drag = drag, // the drag stops the balls at the distance
            StartRadius = 0.15f * size, StartSize = radius * size, SizeCurve = BurstSize, Variation = 0.22f,
            StartColor = startColor, EndColor = endColor,
        };
    }
}
