using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>The effects of burning vehicles and of wrecks.</summary>
public static class FireEffects
{
    private static readonly Color _flameColor = 0xFFB23E, _emberColor = 0xE0561E, _paleSootColor = 0x5A5452;

    /// <summary>The smoke of a wreck, which drifts with the wind, above a small fire. It loops.</summary>
    public static Node CreateWreckSmoke(float size) => CreateUpwardEffect("WreckSmoke",
        new Emitter
        {
            Shape = ParticleShape.Smoke, EmissionRate = 3.4f, Loops = true, Lifetime = 3.6f,
            StartSpeed = 2.7f * size, SpreadAngle = 3, WindVelocity = new(2.6f, 0, 0.5f),
            StartSize = size, SizeCurve = BillowSize, Variation = 0.06f,
            StartColor = 0x3B3538, EndColor = 0x8E8480,
        },
        new Emitter
        {
            Shape = ParticleShape.Fire, EmissionRate = 9, Loops = true, Lifetime = 0.55f,
            StartSpeed = 1.6f * size, SpreadAngle = 25,
            StartRadius = 0.35f * size, StartSize = 0.34f * size, SizeCurve = BurstSize,
            StartColor = _flameColor, EndColor = _emberColor,
        },
        new Emitter
        {
            Shape = ParticleShape.Glow, EmissionRate = 6, Loops = true, Lifetime = 0.5f,
            StartSize = 1.8f * size,
            StartColor = GetWarmLight(0.14f), EndColor = GetWarmLight(0.05f),
        });

    /// <summary>Flames that move along with a burning vehicle, and soft smoke that stays behind. They loop.</summary>
    public static Node CreateFire(float size) => CreateUpwardEffect("Burning",
        new Emitter
        {
            Shape = ParticleShape.Fire, EmissionRate = 13, Loops = true, MovesWithNode = true, Lifetime = 0.55f,
            StartSpeed = 2.2f * size, SpreadAngle = 20,
            StartRadius = 0.6f * size, StartSize = 0.42f * size, SizeCurve = BurstSize,
            StartColor = _flameColor, EndColor = _emberColor,
        },
        new Emitter
        {
            Shape = ParticleShape.Dust, EmissionRate = 9, Loops = true, Lifetime = 1.1f,
            StartSpeed = 2.2f * size, SpreadAngle = 12, WindVelocity = new(2.6f, 0, 0.3f),
            StartRadius = 0.4f * size, StartSize = 0.5f * size, SizeCurve = GrowingSize,
            StartColor = SootColor.Fade(0.34f), EndColor = _paleSootColor.Fade(0),
        },
        new Emitter
        {
            Shape = ParticleShape.Glow, EmissionRate = 6, Loops = true, MovesWithNode = true, Lifetime = 0.5f,
            StartSize = 2 * size,
            StartColor = GetWarmLight(0.2f), EndColor = GetWarmLight(0.08f),
        });

    /// <summary>The foam that puts out a fire. It plays once.</summary>
    public static Node CreateExtinguisherFoam(float size) => CreateUpwardEffect("PuttingOut",
        new Emitter
        {
            Shape = ParticleShape.Smoke, EmissionRate = 34, BurstCount = 16, Duration = 0.7f, MovesWithNode = true, Lifetime = 0.7f,
            StartSpeed = 3.2f * size, SpreadAngle = 80, Gravity = 4,
            StartRadius = 1.1f * size, StartSize = 0.24f * size, SizeCurve = BurstSize, Variation = 0.4f,
            StartColor = 0xF4FAFF, EndColor = 0xD5E2EA,
        },
        new Emitter
        {
            Shape = ParticleShape.Dust, EmissionRate = 14, Duration = 0.8f, Lifetime = 1.1f,
            StartSpeed = 3 * size, SpreadAngle = 35, Drag = 2,
            StartSize = 0.7f * size, SizeCurve = GrowingSize,
            StartColor = Color.White.Fade(0.45f), EndColor = Color.White.Fade(0),
        });
}
