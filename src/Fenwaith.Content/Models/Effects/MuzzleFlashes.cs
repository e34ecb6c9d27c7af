using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>The light and dust at the muzzles of weapons. An effect plays once when its node is switched on.</summary>
public static class MuzzleFlashes
{
    /// <summary>Creates the flash of a cannon, which is switched off until the cannon fires.</summary>
    internal static Node CreateForCannon(CannonKind kind, float size)
    {
        var flash = kind == CannonKind.Laser ? CreateLaser(size) : Create(size);
        flash.IsOn = false;
        return flash;
    }

    public static Node Create(float size) => new("MuzzleFlash")
    {
        new Emitter { Shape = ParticleShape.Star, BurstCount = 1, Lifetime = 0.12f, StartSize = size, Variation = 0.1f },
        new Emitter
        {
            Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 0.14f,
            StartSize = size * 1.9f,
            StartColor = GetWarmLight(0.45f), EndColor = GetWarmLight(opacity: 0),
        },
        CreateDust(count: 3, size * 0.7f, speed: 2.2f * size, spread: 40, lifetime: 0.7f, opacity: 0.3f),
    };

    public static Node CreateLaser(float size) => new("LaserFlash")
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
}
