using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Sounds of hits, blasts, shields and fire. Most have a low body, a sharp crack, and a tail.</summary>
public static class BattleSounds
{
    [Resource("SOUNDS/RocketFlight")]
    internal static Sound CreateRocketFlight() => new SoundBuilder(seconds: 1.6f, seed: 7)
        .AddNoise(Steady(260), Waver(value: 1900, range: 300, rate: 23), Steady(0.6f))
        .AddTone(Waver(value: 96, range: 4, rate: 31), Steady(0.12f), waveform: 0.5f)
        .ToLoop("rocket, flight", peak: 0.5f);

    [Resource("SOUNDS/HitMetal")]
    internal static Sound CreateMetalHit() => new SoundBuilder(seconds: 0.7f, seed: 8)
        .AddNoise(minFrequency: 500, maxFrequency: 6500, FadeOut(seconds: 0.03f, volume: 0.8f))
        .AddRing(seconds: 0.45f, volume: 0.3f, 310, 587, 941, 1473)
        .AddTone(frequency: 88, FadeOut(seconds: 0.07f, volume: 0.9f))
        .ToSound("hit, metal");

    [Resource("SOUNDS/HitGround")]
    internal static Sound CreateGroundHit() => new SoundBuilder(seconds: 0.8f, seed: 9)
        .AddTone(FallTo(value: 52, startOffset: 60, rate: 30), FadeOut(seconds: 0.09f, volume: 0.8f))
        .AddNoise(Steady(160), FallTo(value: 700, startOffset: 1800, rate: 12), FadeOut(seconds: 0.16f, volume: 1.8f))
        .ToSound("hit, ground", peak: 0.8f);

    [Resource("SOUNDS/HitStone")]
    internal static Sound CreateStoneHit() => new SoundBuilder(seconds: 0.6f, seed: 17)
        .AddNoise(Steady(900), ChangeBy(start: 7000, change: -5000, rate: 6), FadeOut(seconds: 0.05f, volume: 1))
        .AddRing(seconds: 0.08f, volume: 0.25f, 720, 1130)
        .AddTone(frequency: 120, FadeOut(seconds: 0.04f, volume: 0.6f))
        .AddNoise(minFrequency: 1500, maxFrequency: 5000, Knock(start: 0.12f, seconds: 0.09f, volume: 0.25f))
        .ToSound("hit, stone", peak: 0.75f);

    [Resource("SOUNDS/Break")]
    internal static Sound CreateBreakingWood() => new SoundBuilder(seconds: 1, seed: 18)
        .AddNoise(minFrequency: 400, maxFrequency: 5200,
            Knocks((0, 0.03f, 1), (0.06f, 0.03f, 0.7f), (0.17f, 0.04f, 0.4f), (0.34f, 0.06f, 0.25f)))
        .AddRing(seconds: 0.1f, volume: 0.3f, 240, 430, 815)
        .AddTone(frequency: 95, FadeOut(seconds: 0.05f, volume: 0.6f))
        .ToSound("break", peak: 0.8f);

    [Resource("SOUNDS/HitWater")]
    internal static Sound CreateWaterHit() => new SoundBuilder(seconds: 1, seed: 10)
        .AddNoise(Steady(350), ChangeBy(start: 1500, change: 4500, rate: 6), Surge(rise: 30, fade: 6))
        .AddTone(Glide(start: 140, change: 380), FadeOut(seconds: 0.08f, volume: 0.5f))
        .ToSound("hit, water", peak: 0.7f);

    [Resource("SOUNDS/Ricochet")]
    internal static Sound CreateRicochet() => new SoundBuilder(seconds: 0.8f, seed: 11)
        .AddTone(SlowingGlide(start: 2400, change: -1500),
            static time => 0.4f * MathF.Exp(-time * 6) * (1 + 0.5f * MathF.Sin(time * 190)))
        .AddRing(seconds: 0.2f, volume: 0.3f, 1250, 2210)
        .AddNoise(minFrequency: 2000, maxFrequency: 9000, FadeOut(seconds: 0.02f, volume: 0.6f))
        .ToSound("ricochet", peak: 0.7f);

    [Resource("SOUNDS/BlastNear")]
    internal static Sound CreateNearBlast() => CreateBlast(seconds: 2.8f, brightness: 4200, seed: 12).ToSound("blast, near");

    [Resource("SOUNDS/BlastFar")]
    internal static Sound CreateFarBlast() => CreateBlast(seconds: 3.4f, brightness: 600, seed: 13)
        .AddEcho(seconds: 0.45f, volume: 0.3f)
        .ToSound("blast, far", peak: 0.6f);

    /// <summary>A blast: a deep thump, a roar, and after 0.7 s its reflection from far away.</summary>
    /// <param name="brightness">Highest frequency of the roar at the beginning.</param>
    private static SoundBuilder CreateBlast(float seconds, float brightness, int seed) => new SoundBuilder(seconds, seed)
        .AddTone(FallTo(value: 34, startOffset: 70, rate: 14), FadeOut(seconds: 0.36f, volume: 0.9f))
        .AddNoise(Steady(60), FallTo(value: 260, startOffset: brightness, rate: 4.5f), FadeOut(seconds: 0.6f, volume: 2.6f))
        .Distort(1.8f)
        .AddNoise(minFrequency: 300, maxFrequency: 2400, static time => 0.12f * MathF.Exp(-MathF.Abs(time - 0.7f) * 5))
        .AddEcho(seconds: 0.19f, volume: 0.2f);

    [Resource("SOUNDS/ShieldUp")]
    internal static Sound CreateShieldStart() => new SoundBuilder(seconds: 0.9f, seed: 14)
        .AddTone(SlowingGlide(start: 190, change: 420), Swell(seconds: 0.9f, volume: 0.5f))
        .AddTone(SlowingGlide(start: 285, change: 630), Swell(seconds: 0.9f, volume: 0.3f))
        .ToSound("shield", peak: 0.8f);

    [Resource("SOUNDS/HitShield")]
    internal static Sound CreateShieldHit() => new SoundBuilder(seconds: 0.7f, seed: 19)
        .AddRing(seconds: 0.5f, volume: 0.4f, 660, 990, 1675)
        .AddTone(Glide(start: 210, change: -90), FadeOut(seconds: 0.12f, volume: 0.6f), waveform: 0.2f)
        .AddNoise(minFrequency: 3000, maxFrequency: 9000, FadeOut(seconds: 0.025f, volume: 0.5f))
        .ToSound("hit, shield", peak: 0.6f);

    [Resource("SOUNDS/PuttingOut")]
    internal static Sound CreateExtinguisherFoam() => new SoundBuilder(seconds: 1.5f, seed: 25)
        .AddNoise(Steady(1400), Glide(start: 7500, change: -3800), Surge(rise: 25, fade: 2.2f))
        .AddNoise(minFrequency: 500, maxFrequency: 2600, Knocks((0.35f, 0.05f, 0.5f), (0.52f, 0.04f, 0.5f), (0.8f, 0.05f, 0.5f)))
        .ToSound("fire put out", peak: 0.5f);

    [Resource("SOUNDS/Fire")]
    internal static Sound CreateFire() => new SoundBuilder(seconds: 2.25f, seed: 15)
        .AddNoise(Steady(150), Waver(value: 900, range: 300, rate: 21), GetFlameVolume)
        .AddNoise(minFrequency: 1500, maxFrequency: 6000, GetCrackleVolume)
        .Distort(1.6f)
        .ToLoop("fire", peak: 0.5f);

    private static float GetFlameVolume(float time) => 0.5f + 0.25f * MathF.Sin(time * 13 + 2 * MathF.Sin(time * 5));

    /// <summary>Sparks crackle about nine times per second, at uneven intervals.</summary>
    private static float GetCrackleVolume(float time)
    {
        var sparkNumber = time * 9 + 0.7f * MathF.Sin(time * 8);
        var progress = sparkNumber % 1; // from one spark to the next
        return 0.8f * MathF.Exp(-progress * 14);
    }
}
