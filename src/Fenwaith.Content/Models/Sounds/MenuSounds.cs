using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Sounds outside of the fighting: money, refusals, upgrades, celebrations, and the ambience of the hangar.</summary>
internal static class MenuSounds
{
    /// <summary>A cash register: its drawer springs open, and coins ring.</summary>
    [Resource("Audio/DynaUI/cash_reg")]
    internal static Sound CreateCashRegister() => new SoundBuilder(seconds: 0.9f, seed: 41)
        .AddNoise(minFrequency: 900, maxFrequency: 5200, Knocks((0, 0.03f, 0.7f), (0.09f, 0.02f, 0.4f)))
        .AddTone(frequency: 2093, Knock(start: 0.12f, seconds: 0.16f, volume: 0.35f))
        .AddTone(frequency: 2637, Knock(start: 0.2f, seconds: 0.2f, volume: 0.3f))
        .AddRing(seconds: 0.16f, volume: 0.35f, 3136, 4186)
        .ToSound("cash", peak: 0.5f);

    /// <summary>Quick ticks, soft enough to be repeated many times.</summary>
    [Resource("SOUNDS/Counting")]
    internal static Sound CreateCountingTicks() => new SoundBuilder(seconds: 0.6f, seed: 45)
        .AddTone(frequency: 1320, static time => 0.4f * GetRepeatedKnockVolume(time, frequency: 10))
        .ToSound("counting", peak: 0.2f);

    /// <summary>Two dull knocks, the second one lower.</summary>
    [Resource("Audio/DynaUI/negative")]
    internal static Sound CreateRefusal() => new SoundBuilder(seconds: 0.35f, seed: 42)
        .AddTone(static time => time < 0.13f ? 233 : 185,
            static time => 0.6f * (GetKnockVolume(time, start: 0, seconds: 0.08f) + GetKnockVolume(time, start: 0.13f, seconds: 0.1f)),
            waveform: 0.3f)
        .ToSound("refusal", peak: 0.35f);

    /// <summary>A ratchet that ends in a bright chord.</summary>
    [Resource("Audio/DynaUI/upgrade")]
    internal static Sound CreateUpgradeSound() => new SoundBuilder(seconds: 1.2f, seed: 43)
        .AddNoise(minFrequency: 700, maxFrequency: 4200,
            static time => time < 0.32f ? 0.5f * GetRepeatedKnockVolume(time, frequency: 16) : 0)
        .AddTone(C5, Knock(start: 0.34f, seconds: 0.3f, volume: 0.3f))
        .AddTone(E5, Knock(start: 0.38f, seconds: 0.32f, volume: 0.3f))
        .AddTone(G5, Knock(start: 0.42f, seconds: 0.36f, volume: 0.35f))
        .ToSound("upgrade", peak: 0.45f);

    /// <summary>The sound of fireworks: five bursts, each followed by crackling.</summary>
    [Resource("Audio/DynaUI/fireworks")]
    internal static Sound CreateFireworks() => new SoundBuilder(seconds: 5, seed: 44)
        .AddTone(GetBurstFrequency, static time => 0.6f * GetBurstVolume(time, seconds: 0.14f))
        .AddNoise(minFrequency: 300, maxFrequency: 6500, static time => 0.5f * GetBurstVolume(time, seconds: 0.35f))
        .AddEcho(seconds: 0.21f, volume: 0.25f)
        .ToSound("fireworks", peak: 0.4f);

    /// <summary>Three rising notes, and applause.</summary>
    [Resource("Audio/CTF/FlagCapturedFanfareApplausemix")]
    internal static Sound CreateApplause() => new SoundBuilder(seconds: 4, seed: 46)
        .AddTone(C5, Knock(start: 0, seconds: 0.2f, volume: 0.4f), waveform: 0.2f)
        .AddTone(E5, Knock(start: 0.16f, seconds: 0.2f, volume: 0.4f), waveform: 0.2f)
        .AddTone(G5, Knock(start: 0.32f, seconds: 0.6f, volume: 0.5f), waveform: 0.2f)
        .AddNoise(minFrequency: 800, maxFrequency: 3600, // three people who clap at different speeds
            static time => GetClapVolume(time, 11) + GetClapVolume(time, 13.7f) + GetClapVolume(time, 17.3f))
        .AddEcho(seconds: 0.07f, volume: 0.3f)
        .ToSound("applause", peak: 0.25f);

    /// <summary>The ambience of a large hall: moving air, humming lamps, and occasional work far away.</summary>
    [Resource("SOUNDS/Hangar")]
    internal static Sound CreateHangarAmbience() => new SoundBuilder(seconds: 16.5f, seed: 47)
        .AddRing(seconds: 0.9f, volume: 0.16f, 311, 498, 733)
        .AddEcho(seconds: 2.6f, volume: 0.45f).AddEcho(seconds: 0.19f, volume: 0.4f)
        // the air swells every 8 s, so exactly twice in the loop of 16 s
        .AddNoise(minFrequency: 50, maxFrequency: 330, static time => 0.5f + 0.14f * MathF.Sin(time * MathF.Tau / 8))
        .AddTone(frequency: 100, Steady(0.035f))
        .AddTone(frequency: 150, Steady(0.02f))
        .ToLoop("hangar, without music", overlapSeconds: 0.5f, peak: 0.16f);

    /// <summary>Returns the volume of somebody who claps, from soon after the start to the end of the applause.</summary>
    /// <param name="frequency">Claps per second.</param>
    private static float GetClapVolume(float time, float frequency)
    {
        const float start = 0.4f, end = 4;
        if (time < start) return 0;
        var swell = 0.35f * MathF.Min(time - start, 0.5f) * MathF.Min(end - time, 1.5f);
        return swell * GetRepeatedKnockVolume(time, frequency);
    }

    private static float GetRepeatedKnockVolume(float time, float frequency)
    {
        const float fadeFraction = 0.12f; // of the time between two knocks
        return GetKnockVolume(time * frequency % 1, start: 0, fadeFraction);
    }

    /// <summary>The pitch of the fireworks falls again and again, about as often as there are bursts.</summary>
    private static float GetBurstFrequency(float time)
    {
        const float fallSeconds = 0.9f;
        var secondsInFall = time % fallSeconds;
        return 60 + 50 * MathF.Exp(-secondsInFall * 9);
    }

    /// <summary>Returns the volume of the five bursts of a firework.</summary>
    /// <param name="seconds">How long each burst fades out.</param>
    private static float GetBurstVolume(float time, float seconds) =>
        GetKnockVolume(time, start: 0.2f, seconds)
        + GetKnockVolume(time, start: 1.1f, seconds)
        + GetKnockVolume(time, start: 2, seconds)
        + 0.8f * GetKnockVolume(time, start: 3, seconds)
        + 0.7f * GetKnockVolume(time, start: 3.6f, seconds);
}
