using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Sounds of props on the maps: falling trees, stone, a bell, and teleport pads.</summary>
public static class MapSounds
{
    [Resource("SOUNDS/FallBig")]
    internal static Sound CreateLargeTreeFall() => CreateFallingTree("fall, big", size: 1.5f, peak: 0.7f);

    [Resource("SOUNDS/Fall")]
    internal static Sound CreateTreeFall() => CreateFallingTree("fall", size: 1, peak: 0.6f);

    [Resource("SOUNDS/FallSmall")]
    internal static Sound CreateSmallTreeFall() => CreateFallingTree("fall, small", size: 0.65f, peak: 0.5f);

    /// <summary>A thud, and noise whose pitch falls. Larger trees sound deeper and longer.</summary>
    private static Sound CreateFallingTree(string name, float size, float peak) =>
        new SoundBuilder(seconds: 1.1f * size, seed: 31)
        .AddTone(time => (48 + 50 * MathF.Exp(-time * 25 / size)) / size, FadeOut(seconds: 0.12f * size, volume: 0.9f))
        .AddNoise(_ => 200 / size, time => (900 + 2600 * MathF.Exp(-time * 5 / size)) / size,
            FadeOut(seconds: 0.22f * size, volume: 0.9f))
        .ToSound(name, peak);

    [Resource("SOUNDS/Rubble")]
    internal static Sound CreateRubble() => new SoundBuilder(seconds: 1.8f, seed: 32)
        .AddTone(FallTo(value: 40, startOffset: 45, rate: 18), FadeOut(seconds: 0.2f, volume: 1))
        .AddNoise(minFrequency: 120, maxFrequency: 1500, static time => MathF.Exp(-time * 3) * GetClatterVolume(time))
        .ToSound("rubble", peak: 0.75f);

    private static float GetClatterVolume(float time) => 0.6f + 0.6f * MathF.Abs(MathF.Sin(time * 17 + 4 * MathF.Sin(time * 5)));

    /// <summary>The stone blocks of a totem, which grind while they turn.</summary>
    [Resource("SOUNDS/Grind")]
    internal static Sound CreateGrinding() => new SoundBuilder(seconds: 8, seed: 33)
        .AddNoise(Steady(90), Waver(value: 500, range: 200, rate: 9),
            static time => 0.7f * GetStrokeVolume(time) * (0.7f + 0.3f * MathF.Sin(time * 41)))
        .AddTone(frequency: 46, static time => 0.3f * GetStrokeVolume(time))
        .ToSound("grind", peak: 0.5f);

    /// <summary>The stone moves in strokes of two seconds.</summary>
    private static float GetStrokeVolume(float time) => MathF.Abs(MathF.Sin(time * MathF.PI / 2));

    [Resource("Audio/Church/single_bell")]
    internal static Sound CreateBell() => new SoundBuilder(seconds: 5, seed: 34)
        .AddRing(seconds: 1.6f, volume: 0.5f, 220, 440, 528, 660, 880, 1108)
        .AddTone(frequency: 110, FadeOut(seconds: 1.9f, volume: 0.5f))
        .ToSound("bell", peak: 0.6f);

    [Resource("SOUNDS/Depart")]
    internal static Sound CreateTeleportDeparture() => new SoundBuilder(seconds: 0.9f, seed: 35)
        .AddTone(static time => 180 + 1500 * time * time,
            static time => 0.6f * MathF.Exp(-time * 2.4f) * MathF.Min(time * 20, 1))
        .AddNoise(Glide(start: 300, change: 2500), Glide(start: 1800, change: 6000),
            static time => 0.5f * MathF.Exp(-time * 3))
        .ToSound("depart", peak: 0.6f);

    [Resource("SOUNDS/Arrive")]
    internal static Sound CreateTeleportArrival() => new SoundBuilder(seconds: 1.1f, seed: 36)
        .AddTone(FallTo(value: 260, startOffset: 1300, rate: 7), static time => 0.5f * MathF.Exp(-time * 3))
        .AddRing(seconds: 0.5f, volume: 0.2f, 523, 784, 1046)
        .AddTone(frequency: 62, FadeOut(seconds: 0.15f, volume: 0.8f))
        .ToSound("arrive", peak: 0.6f);

    [Resource("SOUNDS/TeleportHum")]
    internal static Sound CreateTeleportHum()
    {
        const float loopSeconds = 1.75f, overlapSeconds = 0.25f; // the hum swells once or twice in each loop
        return new SoundBuilder(loopSeconds + overlapSeconds, seed: 37)
            .AddTone(frequency: 112, static time => 0.3f + 0.1f * MathF.Sin(time * MathF.Tau / loopSeconds))
            .AddTone(frequency: 168, static time => 0.2f + 0.1f * MathF.Sin(time * 2 * MathF.Tau / loopSeconds))
            .ToLoop("teleport, hum", overlapSeconds, peak: 0.35f);
    }
}
