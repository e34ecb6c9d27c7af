using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>
/// Particle effects. Fire and smoke are solid, lumpy balls that grow, change colour and shrink; light and dust are soft spots on top. An
/// effect plays once when its node is switched on, unless its comment says that it loops. Particles fly along the node's up axis, so that
/// an effect can be put on any surface.
/// </summary>
public static class Effects
{
    /// <summary>
    /// A muzzle flash: a spiked star, a warm glow, and a little dust that stays. Unlike other effects, it points forwards.
    /// </summary>
    public static Node CreateMuzzleFlash(float size) => new("MuzzleFlash")
    {
        new Emitter { Shape = ParticleShape.Star, BurstCount = 1, Lifetime = 0.12f, StartSize = size, Variation = 0.1f },
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.14f,
            StartSize = size * 1.9f,
            StartColor = GetWarmLight(0.45f), EndColor = GetWarmLight(0),
        },
        CreateDust(3, size * 0.7f, 2.2f * size, spread: 40, lifetime: 0.7f, opacity: 0.3f),
    };

    /// <summary>The muzzle flash of a laser: white, with rays and without smoke.</summary>
    public static Node CreateLaserFlash(float size) => new("LaserFlash")
    {
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 2, Lifetime = 0.1f,
            StartSize = size * 0.6f, Variation = 0,
            StartColor = Color.White, EndColor = Color.White.Fade(0.3f),
        },
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.16f,
            StartSize = size * 1.8f,
            StartColor = Color.White.Fade(0.35f), EndColor = Color.White.Fade(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 7, Lifetime = 0.12f,
            StartSpeed = 16 * size, SpreadAngle = 80,
            StartSize = 0.045f * size,
            StartColor = Color.White, EndColor = Color.White.Fade(0),
        },
    };

    /// <summary>A hit on metal: a small star, sparks and a little smoke.</summary>
    public static Node CreateMetalHit(float size) => CreateUpwardEffect("Hit",
        CreateFlash(size * 0.8f),
        CreateGlare(size * 1.8f, 0.2f, 0.5f),
        CreateSparks(10, 1.4f * size, 13 * size, lifetime: 0.3f),
        new Emitter
        {
            Shape = ParticleShape.Dust, BurstCount = 2, Lifetime = 0.8f,
            StartSpeed = size, SpreadAngle = 50,
            StartSize = size * 0.6f, SizeCurve = GrowingSize,
            StartColor = MetalSmokeColor.Fade(0.3f), EndColor = MetalSmokeColor.Fade(0),
        });

    /// <summary>A hit on rock or walls: chips that fly far, and a cloud of dust that is visible across the map.</summary>
    public static Node CreateStoneHit(float size) => CreateUpwardEffect("StoneHit",
        CreateFlash(size * 0.8f),
        CreateGlare(size * 1.8f, 0.2f, 0.5f),
        CreateSparks(8, 1.4f * size, 15 * size, lifetime: 0.35f),
        CreateClods(9, 0.2f * size, 8 * size, spread: 60, brightness: 0.85f),
        CreateDust(10, 0.85f * size, 5 * size, spread: 50, lifetime: 1.5f, opacity: 0.75f));

    /// <summary>A hit on earth: flying clods, and dust.</summary>
    public static Node CreateGroundHit(float size) => CreateUpwardEffect("GroundHit",
        CreateClods(5, 0.22f * size, 7 * size, spread: 45, brightness: 0.85f),
        CreateDust(7, 0.7f * size, 4.5f * size, spread: 38, lifetime: 1.3f, opacity: 0.7f));

    /// <summary>A hit on water: white spikes that shoot up, and a ring of spray.</summary>
    public static Node CreateWaterHit(float size) => CreateUpwardEffect("WaterHit",
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 16, Lifetime = 0.7f,
            StartSpeed = 11 * size, SpreadAngle = 24, Gravity = 18,
            StartSize = 0.09f * size,
            StartColor = Color.White.Fade(0.9f), EndColor = Color.White.Fade(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Dust, BurstCount = 6, Lifetime = 0.9f,
            StartSpeed = 3 * size, SpreadAngle = 60, Drag = 2,
            StartSize = 0.6f * size, SizeCurve = GrowingSize,
            StartColor = Color.White.Fade(0.5f), EndColor = Color.White.Fade(0),
        });

    /// <summary>A hit on lava: burning drops that fly up and fall back, and a puff of smoke.</summary>
    public static Node CreateLavaHit(float size) => CreateUpwardEffect("LavaHit",
        new Emitter
        {
            Shape = ParticleShape.Fire, BurstCount = 12, Lifetime = 0.9f,
            StartSpeed = 7.5f * size, SpreadAngle = 34, Gravity = 15,
            StartRadius = 0.4f * size, StartSize = 0.24f * size, SizeCurve = BurstSize, Variation = 0.5f,
            StartColor = 0xFFD05A, EndColor = 0xC8401A,
        },
        CreateSparks(10, 1.6f * size, 10 * size, lifetime: 0.6f),
        CreateGlare(size * 2.2f, 0.5f, 0.5f),
        new Emitter
        {
            Shape = ParticleShape.Dust, BurstCount = 4, Lifetime = 1.2f,
            StartSpeed = 2.5f * size, SpreadAngle = 40, Drag = 2,
            StartSize = 0.6f * size, SizeCurve = GrowingSize,
            StartColor = SootColor.Fade(0.4f), EndColor = SootColor.Fade(0),
        });

    /// <summary>A ricochet: one long spark that flies off.</summary>
    public static Node CreateRicochet(float size) => CreateUpwardEffect("Ricochet",
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 1, Lifetime = 0.35f,
            StartSpeed = 60 * size, SpreadAngle = 50,
            StartSize = 0.05f * size,
            StartColor = 0xFFE0A0, EndColor = GetWarmLight(0),
        },
        CreateSparks(4, size, 14 * size, lifetime: 0.25f));

    /// <summary>
    /// An explosion: a flash with long rays, from which orange balls of fire burst. Around them are dark smoke, flying metal plates, and
    /// dust along the ground.
    /// </summary>
    public static Node CreateExplosion(float size) => CreateUpwardEffect("Explosion",
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 2, Lifetime = 0.16f,
            StartSize = 1.15f * size,
            StartColor = ((Color)0xFFF4D0).Fade(0.9f), EndColor = GetWarmLight(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 16, Lifetime = 0.22f,
            StartSpeed = 26 * size, SpreadAngle = 88, Drag = 5,
            StartRadius = 0.5f * size, StartSize = 0.06f * size,
            StartColor = 0xFFE9A8, EndColor = GetWarmLight(0),
        },
        CreateFireballs(ParticleShape.Fire, 6, size, distance: 0.2f, radius: 0.46f, lifetime: 0.6f, 0xFFF0BE, 0xFFC04A),
        CreateFireballs(ParticleShape.Fire, 10, size, distance: 0.62f, radius: 0.36f, lifetime: 0.85f, 0xFFBE45, 0xE0662C),
        CreateFireballs(ParticleShape.Fire, 9, size, distance: 0.92f, radius: 0.28f, lifetime: 0.95f, 0xFF7E32, 0x8E3F2A),
        CreateFireballs(ParticleShape.Smoke, 10, size, distance: 1.1f, radius: 0.26f, lifetime: 1.1f, 0x9A8076, 0x5A4E4C, delay: 0.2f),
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 14, Lifetime = 0.4f,
            StartSpeed = 12 * size, SpreadAngle = 85, Drag = 2,
            StartSize = 0.022f * size,
            StartColor = ((Color)0xFFC060).Fade(0.9f), EndColor = GetWarmLight(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Plate, BurstCount = 10, Lifetime = 1.3f,
            StartSpeed = 5.5f * size, SpreadAngle = 70, Gravity = 12,
            StartSize = 0.12f * size,
            StartColor = 0x3A3B40, EndColor = 0x3A3B40,
        },
        CreateDust(8, 0.6f * size, 4 * size, spread: 95, lifetime: 1.2f, opacity: 0.5f),
        CreateGlare(2.4f * size, 0.7f, 0.75f),
        new Light { Color = 0xFF8A3A, Reach = size * 2.6f, FadeSeconds = 0.6f });

    /// <summary>The effect of a breaking prop: dust, and splinters in the colours of the prop.</summary>
    public static Node CreateSplinters(float size, params ReadOnlySpan<Color> colors)
    {
        var splinters = CreateUpwardEffect("Splinters", CreateDust(6, 0.7f * size, 3 * size, spread: 70, lifetime: 1.1f, opacity: 0.5f));
        foreach (var color in colors)
            splinters.Child(0).Add(new Emitter
            {
                Shape = ParticleShape.Plate, BurstCount = 7, Lifetime = 1.1f,
                StartSpeed = 6 * size, SpreadAngle = 65, Gravity = 14,
                StartSize = 0.17f * size, Variation = 0.5f,
                StartColor = color, EndColor = color,
            });
        return splinters;
    }

    private static Emitter CreateFireballs(
        ParticleShape shape, int count, float size, float distance, float radius, float lifetime,
        Color startColor, Color endColor, float delay = 0) => new()
        {
            Shape = shape, Delay = delay, BurstCount = count, Lifetime = lifetime,
            StartSpeed = distance * size * 10, SpreadAngle = 85, Drag = 10,
            StartRadius = 0.15f * size, StartSize = radius * size, SizeCurve = BurstSize, Variation = 0.22f,
            StartColor = startColor, EndColor = endColor,
        };
}
