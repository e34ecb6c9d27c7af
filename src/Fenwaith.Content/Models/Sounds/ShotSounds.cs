using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Sounds of shots, reloading and rockets. Weapons that fire quickly sound shorter and softer.</summary>
internal static class ShotSounds
{
    // Lowest tiers of the cannons that have a medium and a large sound.
    private const int MinMediumTier = 4, MinLargeTier = 7;

    public static string GetShotPath(CannonKind kind, int tier) => "SOUNDS/" + kind switch
    {
        CannonKind.Rotary => "ShotRotary",
        CannonKind.Laser => tier < MinLargeTier ? "Laser" : "LaserLarge",
        _ => tier switch { < MinMediumTier => "ShotSmall", < MinLargeTier => "ShotMedium", _ => "ShotLarge" },
    };

    public static Speaker CreateSpeaker(string path, float pitchVariation) =>
        new() { Sound = Library.Find<Sound>(path), Reach = 300, Volume = 0.6f, PitchVariation = pitchVariation };

    [Resource("SOUNDS/ShotSmall")]
    internal static Sound CreateSmallShot() =>
        CreateShot(seconds: 0.7f, bodyFrequency: 150, crackSeconds: 0.035f, tailSeconds: 0.16f, seed: 1)
        .ToSound("shot, small", peak: 0.6f);

    [Resource("SOUNDS/ShotMedium")]
    internal static Sound CreateMediumShot() =>
        CreateShot(seconds: 1.3f, bodyFrequency: 95, crackSeconds: 0.05f, tailSeconds: 0.32f, seed: 2)
        .ToSound("shot, medium", peak: 0.66f);

    [Resource("SOUNDS/ShotLarge")]
    internal static Sound CreateLargeShot() =>
        CreateShot(seconds: 2.2f, bodyFrequency: 58, crackSeconds: 0.07f, tailSeconds: 0.6f, seed: 3)
        .ToSound("shot, large", peak: 0.72f);

    /// <summary>A shot of three parts: a sharp crack, a low body whose pitch falls, and a tail that rolls away.</summary>
    private static SoundBuilder CreateShot(float seconds, float bodyFrequency, float crackSeconds, float tailSeconds, int seed) =>
        new SoundBuilder(seconds, seed)
        .AddNoise(Steady(900), ChangeBy(start: 9000, change: -6000, rate: 8), FadeOut(crackSeconds, volume: 0.9f))
        .AddTone(time => bodyFrequency * (0.45f + MathF.Exp(-time * 18)), FadeOut(tailSeconds * 0.45f, volume: 1.1f))
        .Distort(2.2f)
        // the only part of the sound that small loudspeakers can play
        .AddNoise(Steady(160), FallTo(value: 500, startOffset: 2200, rate: 5), FadeOut(tailSeconds * 0.7f, volume: 2.2f))
        .Distort(1.2f + tailSeconds)
        .AddEcho(seconds: 0.11f, volume: 0.22f).AddEcho(seconds: 0.27f, volume: 0.16f);

    /// <summary>A dry knock, so short that there are gaps even between five shots per second.</summary>
    [Resource("SOUNDS/ShotRotary")]
    internal static Sound CreateRotaryShot() => new SoundBuilder(seconds: 0.32f, seed: 22)
        .AddNoise(Steady(700), ChangeBy(start: 5200, change: -3000, rate: 20), FadeOut(seconds: 0.012f, volume: 0.8f))
        .AddTone(FallTo(value: 96, startOffset: 130, rate: 45), FadeOut(seconds: 0.04f, volume: 1))
        .Distort(1.6f)
        .AddNoise(minFrequency: 180, maxFrequency: 1300, FadeOut(seconds: 0.05f, volume: 1.1f))
        .AddEcho(seconds: 0.08f, volume: 0.18f)
        .ToSound("shot, rotary", peak: 0.9f);

    [Resource("SOUNDS/Laser")]
    internal static Sound CreateLaserShot() => new SoundBuilder(seconds: 0.5f, seed: 4)
        .AddTone(FallTo(value: 230, startOffset: 900, rate: 18), FadeOut(seconds: 0.09f, volume: 0.6f), waveform: 0.15f)
        .AddTone(FallTo(value: 115, startOffset: 420, rate: 13), FadeOut(seconds: 0.14f, volume: 0.6f))
        .AddNoise(minFrequency: 1800, maxFrequency: 6500, FadeOut(seconds: 0.025f, volume: 0.3f))
        .AddEcho(seconds: 0.09f, volume: 0.22f)
        .ToSound("laser", peak: 0.7f);

    [Resource("SOUNDS/LaserLarge")]
    internal static Sound CreateLargeLaserShot() => new SoundBuilder(seconds: 1, seed: 23)
        .AddTone(FallTo(value: 150, startOffset: 620, rate: 13), FadeOut(seconds: 0.15f, volume: 0.55f), waveform: 0.2f)
        .AddTone(FallTo(value: 62, startOffset: 240, rate: 10), FadeOut(seconds: 0.26f, volume: 0.8f))
        .Distort(1.3f)
        .AddNoise(minFrequency: 1200, maxFrequency: 5200, FadeOut(seconds: 0.04f, volume: 0.35f))
        .AddEcho(seconds: 0.12f, volume: 0.24f).AddEcho(seconds: 0.29f, volume: 0.14f)
        .ToSound("laser, large", peak: 0.75f);

    [Resource("SOUNDS/Reload")]
    internal static Sound CreateReloadSound() => new SoundBuilder(seconds: 0.55f, seed: 5)
        .AddNoise(minFrequency: 700, maxFrequency: 3800, Knocks((0.02f, 0.012f, 0.5f), (0.3f, 0.02f, 0.7f)))
        .AddTone(frequency: 180, Knock(start: 0.3f, seconds: 0.05f, volume: 0.6f))
        .AddTone(frequency: 620, Knock(start: 0.02f, seconds: 0.05f, volume: 0.15f))
        .ToSound("reload", peak: 0.6f);

    /// <summary>The hangar finds the same sound by another path.</summary>
    [Resource("Audio/Guns/GunLoaded_short")]
    internal static Sound CreateGunLoadedSound() => CreateReloadSound();

    [Resource("SOUNDS/RocketStart")]
    internal static Sound CreateRocketStart() => new SoundBuilder(seconds: 1.4f, seed: 6)
        .AddNoise(Steady(180), FallTo(value: 1200, startOffset: 5200, rate: 3), Surge(rise: 14, fade: 2.6f))
        .AddTone(FallTo(value: 70, startOffset: 50, rate: 9), FadeOut(seconds: 0.25f, volume: 0.6f))
        .Distort(1.4f)
        .ToSound("rocket, start", peak: 0.7f);
}
