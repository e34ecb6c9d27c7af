using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Sounds that tell the player something: clicks, warnings, and the results of shots.</summary>
internal static class SignalSounds
{
    [Resource("SOUNDS/Locking")]
    internal static Sound CreateLocking() => CreateBeep(seconds: 0.07f, frequency: 980).ToSound("locking", peak: 0.12f);

    [Resource("SOUNDS/Locked")]
    internal static Sound CreateLocked() => CreateBeep(seconds: 0.32f, frequency: 1310).ToSound("locked", peak: 0.2f);

    private static SoundBuilder CreateBeep(float seconds, float frequency) => new SoundBuilder(seconds, seed: 20)
        .AddTone(frequency, time => 0.5f * MathF.Min(GetSwellVolume(time, seconds) * 3, 1), waveform: 0.08f);

    /// <summary>The warning of a mine: six beeps in a second, each higher than the last.</summary>
    [Resource("SOUNDS/Mine")]
    internal static Sound CreateMineWarning() => new SoundBuilder(seconds: 1, seed: 21)
        .AddTone(static time => 900 + 90 * MathF.Floor(time * 6),
            static time => 0.5f * GetSwellVolume(time * 6 % 1, seconds: 0.6f), waveform: 0.15f)
        .ToSound("mine", peak: 0.6f);

    [Resource("SOUNDS/Click")]
    internal static Sound CreateClickSound() => new SoundBuilder(seconds: 0.07f, seed: 16)
        .AddTone(frequency: 1150, FadeOut(seconds: 0.01f, volume: 0.7f))
        .AddTone(frequency: 420, FadeOut(seconds: 0.016f, volume: 0.5f))
        .ToSound("click", peak: 0.4f);

    // Feedback for the player's own shots, equally loud at any distance: a dry knock for hits, a dull one for ricochets, and a heavy one
    // with a bright end for kills.
    [Resource("SOUNDS/HitMark")]
    internal static Sound CreateHitSignal() => new SoundBuilder(seconds: 0.12f, seed: 22)
        .AddTone(Glide(start: 1500, change: -2600), FadeOut(seconds: 0.018f, volume: 0.7f))
        .AddTone(frequency: 240, FadeOut(seconds: 0.022f, volume: 0.6f))
        .ToSound("own hit", peak: 0.45f);

    [Resource("SOUNDS/GlanceMark")]
    internal static Sound CreateRicochetSignal() => new SoundBuilder(seconds: 0.12f, seed: 23)
        .AddTone(frequency: 420, FadeOut(seconds: 0.02f, volume: 0.6f))
        .ToSound("own shot glanced off", peak: 0.25f);

    [Resource("SOUNDS/KillMark")]
    internal static Sound CreateKillSignal() => new SoundBuilder(seconds: 0.7f, seed: 24)
        .AddTone(FallTo(value: 70, startOffset: 120, rate: 22), FadeOut(seconds: 0.1f, volume: 1))
        .AddRing(seconds: 0.35f, volume: 0.3f, 587, 880, 1175)
        .AddNoise(minFrequency: 700, maxFrequency: 4500, FadeOut(seconds: 0.03f, volume: 0.7f))
        .ToSound("own kill", peak: 0.7f);

    /// <summary>A blow to the player's own hull, audible over their engine and gun.</summary>
    [Resource("SOUNDS/StruckMark")]
    internal static Sound CreateOwnHitSignal() => new SoundBuilder(seconds: 0.35f, seed: 26)
        .AddTone(FallTo(value: 75, startOffset: 110, rate: 40), FadeOut(seconds: 0.07f, volume: 0.9f))
        .AddRing(seconds: 0.16f, volume: 0.28f, 330, 512, 870)
        .AddNoise(minFrequency: 700, maxFrequency: 3800, FadeOut(seconds: 0.04f, volume: 1.4f))
        .ToSound("own hull struck", peak: 0.55f);
}
