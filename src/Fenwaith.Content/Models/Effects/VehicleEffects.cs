using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>The dust, exhaust, smoke and fire of vehicles. They play once, except where it says that they loop.</summary>
public static class VehicleEffects
{
    private static readonly Color _flameColor = 0xFFB23E, _emberColor = 0xE0561E, _exhaustColor = 0x8A8580, _paleSootColor = 0x5A5452;
    private static readonly Color _arrivalSparkColor = 0x9FE8FF, _arrivalGlowColor = 0x6FC4FF, _fadingArrivalColor = 0x4F8AFF;
    private static readonly Color _jetColor = 0x7FCFFF, _fadingJetColor = 0x5FA8FF;

    public static Emitter CreateStepDust(float size) =>
        CreateDust(count: 3, 0.4f * size, speed: 2 * size, spread: 80, lifetime: 0.7f, opacity: 0.3f);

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

    /// <summary>A column of light, which shows where a vehicle appears after teleporting.</summary>
    public static Node CreateArrival() => new("Arrival")
    {
        new Node("Rising", rotation: new(-90, 0, 0)) // particles fly forwards, which is up here
        {
            new Emitter
            {
                Shape = ParticleShape.Spark, BurstCount = 40, Lifetime = 1.2f,
                StartSpeed = 7, SpreadAngle = 8,
                StartRadius = 2.5f, StartSize = 0.07f,
                StartColor = _arrivalSparkColor, EndColor = _fadingArrivalColor.Fade(0),
            },
            new Emitter
            {
                Shape = ParticleShape.Glow, BurstCount = 1, Lifetime = 1,
                StartSize = 4,
                StartColor = _arrivalGlowColor.Fade(0.7f), EndColor = _fadingArrivalColor.Fade(0),
            },
        },
        new Speaker { Sound = Library.Find<Sound>("SOUNDS/Arrive"), Reach = 140, Volume = 0.8f, AutoPlay = true },
    };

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

    /// <summary>The exhaust of a running engine. It is thin, because players have it in view all the time. It loops.</summary>
    public static Emitter CreateExhaust() => new()
    {
        Shape = ParticleShape.Dust, EmissionRate = 5, Loops = true, Lifetime = 0.6f,
        StartSpeed = 1.5f, SpreadAngle = 15, Drag = 1,
        StartSize = 0.22f, SizeCurve = GrowingSize,
        StartColor = _exhaustColor.Fade(0.16f), EndColor = _exhaustColor.Fade(0),
    };

    /// <summary>The glowing jet below a rotor. The faster it blows, the longer it is. It loops.</summary>
    public static Emitter CreateJet(float size) => new()
    {
        Shape = ParticleShape.Glow, EmissionRate = 26, Loops = true, MovesWithNode = true, Lifetime = 0.22f,
        StartSpeed = 1, SpreadAngle = 5,
        StartSize = 0.7f * size,
        StartColor = _jetColor.Fade(0.2f), EndColor = _fadingJetColor.Fade(0),
    };

    /// <summary>Dust that wheels and tracks throw backwards. It loops while its emitter is switched on.</summary>
    public static Emitter CreateDustTrail() => CreateTrail(Color.White, hasDustColor: true);

    public static Emitter CreateEngineSmoke() => CreateTrail(SootColor, hasDustColor: false);

    private static Emitter CreateTrail(Color color, bool hasDustColor) => new()
    {
        Shape = ParticleShape.Dust, HasDustColor = hasDustColor, EmissionRate = 7, Loops = true, Lifetime = 0.95f,
        StartSpeed = 2, SpreadAngle = 25, Drag = 1,
        StartSize = 0.75f, SizeCurve = GrowingSize,
        StartColor = color.Fade(0.34f), EndColor = color.Fade(0),
    };
}
