using static Fenwaith.Content.EffectParts;

namespace Fenwaith.Content;

/// <summary>Effects of vehicles that drive, fly or arrive. They play once, except where it says that they loop.</summary>
public static class VehicleEffects
{
    private static readonly Color _exhaustColor = 0x8A8580;
    private static readonly Color _arrivalSparkColor = 0x9FE8FF, _arrivalGlowColor = 0x6FC4FF, _fadingArrivalColor = 0x4F8AFF;
    private static readonly Color _jetColor = 0x7FCFFF, _fadingJetColor = 0x5FA8FF;

    public static Emitter CreateStepDust(float size) =>
        CreateDust(count: 3, 0.4f * size, speed: 2 * size, spread: 80, lifetime: 0.7f, opacity: 0.3f);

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

    /// <summary>Dark smoke from the engine of a damaged vehicle. It loops.</summary>
    public static Emitter CreateEngineSmoke() => CreateTrail(SootColor, hasDustColor: false);

    private static Emitter CreateTrail(Color color, bool hasDustColor) => new()
    {
        Shape = ParticleShape.Dust, HasDustColor = hasDustColor, EmissionRate = 7, Loops = true, Lifetime = 0.95f,
        StartSpeed = 2, SpreadAngle = 25, Drag = 1,
        StartSize = 0.75f, SizeCurve = GrowingSize,
        StartColor = color.Fade(0.34f), EndColor = color.Fade(0),
    };
}
