using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>Menu sounds: money, refusals, upgrades and celebrations.</summary>
internal static class MenuSounds
{
    /// <summary>A cash register: its drawer springs open, and coins ring.</summary>
    [Resource("Audio/DynaUI/cash_reg")]
    internal static Sound CreateCashRegister() => new SoundBuilder(0.9f, seed: 41)
        .AddNoise(Steady(900), Steady(5200), Knocks((0, 0.03f, 0.7f), (0.09f, 0.02f, 0.4f)))
        .AddTone(Steady(2093), Knock(0.12f, 0.16f, 0.35f))
        .AddTone(Steady(2637), Knock(0.2f, 0.2f, 0.3f))
        .AddRing(0.16f, 0.35f, 3136, 4186)
        .ToSound("cash", peak: 0.5f);

    /// <summary>Quick ticks, soft enough to be repeated many times.</summary>
    [Resource("SOUNDS/Counting")]
    internal static Sound CreateCountingTicks() => new SoundBuilder(0.6f, seed: 45)
        .AddTone(Steady(1320), static time => 0.4f * GetKnockVolume(time * 10 % 1, 0, 0.12f))
        .ToSound("counting", peak: 0.2f);

    [Resource("Audio/DynaUI/negative")]
    internal static Sound CreateRefusal() => new SoundBuilder(0.35f, seed: 42)
        .AddTone(static time => time < 0.13f ? 233 : 185,
            static time => 0.6f * (GetKnockVolume(time, 0, 0.08f) + GetKnockVolume(time, 0.13f, 0.1f)), waveform: 0.3f)
        .ToSound("refusal", peak: 0.35f);

    /// <summary>A ratchet that ends in a bright chord.</summary>
    [Resource("Audio/DynaUI/upgrade")]
    internal static Sound CreateUpgradeSound() => new SoundBuilder(1.2f, seed: 43)
        .AddNoise(Steady(700), Steady(4200), static time => time < 0.32f ? 0.5f * GetKnockVolume(time * 16 % 1, 0, 0.12f) : 0)
        .AddTone(Steady(C5), Knock(0.34f, 0.3f, 0.3f))
        .AddTone(Steady(E5), Knock(0.38f, 0.32f, 0.3f))
        .AddTone(Steady(G5), Knock(0.42f, 0.36f, 0.35f))
        .ToSound("upgrade", peak: 0.45f);

    /// <summary>The sound of fireworks: five bursts, each followed by crackling.</summary>
    [Resource("Audio/DynaUI/fireworks")]
    internal static Sound CreateFireworks() => new SoundBuilder(5, seed: 44)
        .AddTone(static time => 60 + 50 * MathF.Exp(-time % 0.9f * 9), static time => 0.6f * GetBurstVolume(time, 0.14f))
        .AddNoise(Steady(300), Steady(6500), static time => 0.5f * GetBurstVolume(time, 0.35f))
        .AddEcho(0.21f, 0.25f)
        .ToSound("fireworks", peak: 0.4f);

    /// <summary>Three rising notes, and applause.</summary>
    [Resource("Audio/CTF/FlagCapturedFanfareApplausemix")]
    internal static Sound CreateApplause() => new SoundBuilder(4, seed: 46)
        .AddTone(Steady(C5), Knock(0, 0.2f, 0.4f), waveform: 0.2f)
        .AddTone(Steady(E5), Knock(0.16f, 0.2f, 0.4f), waveform: 0.2f)
        .AddTone(Steady(G5), Knock(0.32f, 0.6f, 0.5f), waveform: 0.2f)
        .AddNoise(Steady(800), Steady(3600),
            static time => GetClapVolume(time, 11) + GetClapVolume(time, 13.7f) + GetClapVolume(time, 17.3f))
        .AddEcho(0.07f, 0.3f)
        .ToSound("applause", peak: 0.25f);

    /// <summary>The ambience of a large hall: moving air, humming lamps, and occasional work far away.</summary>
    [Resource("SOUNDS/Hangar")]
    internal static Sound CreateHangarAmbience() => new SoundBuilder(16.5f, seed: 47)
        .AddRing(0.9f, 0.16f, 311, 498, 733)
        .AddEcho(2.6f, 0.45f).AddEcho(0.19f, 0.4f)
        .AddNoise(Steady(50), Steady(330), static time => 0.5f + 0.14f * MathF.Sin(time * MathF.Tau / 8))
        .AddTone(Steady(100), Steady(0.035f))
        .AddTone(Steady(150), Steady(0.02f))
        .ToLoop("hangar, without music", overlapSeconds: 0.5f, peak: 0.16f);

    private static float GetClapVolume(float time, float frequency)
    {
        if (time < 0.4f) return 0;
        return 0.35f * MathF.Min(time - 0.4f, 0.5f) * MathF.Min(4 - time, 1.5f) * GetKnockVolume(time * frequency % 1, 0, 0.12f);
    }

    private static float GetBurstVolume(float time, float seconds) =>
        GetKnockVolume(time, 0.2f, seconds) + GetKnockVolume(time, 1.1f, seconds) + GetKnockVolume(time, 2, seconds)
        + 0.8f * GetKnockVolume(time, 3, seconds) + 0.7f * GetKnockVolume(time, 3.6f, seconds);
}
