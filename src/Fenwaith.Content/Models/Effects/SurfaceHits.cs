using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>The effects of shells on different surfaces, each played once. Particles fly away from the surface.</summary>
public static class SurfaceHits
{
    /// <summary>A hit on metal: a small star, sparks and a little smoke.</summary>
    public static Node CreateMetalHit(float size) => CreateUpwardEffect("Hit",
        CreateFlash(size * 0.8f),
        CreateGlare(size * 1.8f, lifetime: 0.2f, opacity: 0.5f),
        CreateSparks(count: 10, 1.4f * size, speed: 13 * size, lifetime: 0.3f),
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
        CreateGlare(size * 1.8f, lifetime: 0.2f, opacity: 0.5f),
        CreateSparks(count: 8, 1.4f * size, speed: 15 * size, lifetime: 0.35f),
        CreateClods(count: 9, 0.2f * size, speed: 8 * size, spread: 60, brightness: 0.85f),
        CreateDust(count: 10, 0.85f * size, speed: 5 * size, spread: 50, lifetime: 1.5f, opacity: 0.75f));

    /// <summary>A hit on earth: flying clods, and dust.</summary>
    public static Node CreateGroundHit(float size) => CreateUpwardEffect("GroundHit",
        CreateClods(count: 5, 0.22f * size, speed: 7 * size, spread: 45, brightness: 0.85f),
        CreateDust(count: 7, 0.7f * size, speed: 4.5f * size, spread: 38, lifetime: 1.3f, opacity: 0.7f));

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
        CreateSparks(count: 10, 1.6f * size, speed: 10 * size, lifetime: 0.6f),
        CreateGlare(size * 2.2f, lifetime: 0.5f, opacity: 0.5f),
        new Emitter
        {
            Shape = ParticleShape.Dust, BurstCount = 4, Lifetime = 1.2f,
            StartSpeed = 2.5f * size, SpreadAngle = 40, Drag = 2,
            StartSize = 0.6f * size, SizeCurve = GrowingSize,
            StartColor = SootColor.Fade(0.4f), EndColor = SootColor.Fade(0),
        });

    /// <summary>A ricochet: one long spark that flies off, and a few small ones.</summary>
    public static Node CreateRicochet(float size) => CreateUpwardEffect("Ricochet",
        new Emitter
        {
            Shape = ParticleShape.Spark, BurstCount = 1, Lifetime = 0.35f,
            StartSpeed = 60 * size, SpreadAngle = 50,
            StartSize = 0.05f * size,
            StartColor = 0xFFE0A0, EndColor = GetWarmLight(opacity: 0),
        },
        CreateSparks(count: 4, size, speed: 14 * size, lifetime: 0.25f));
}
