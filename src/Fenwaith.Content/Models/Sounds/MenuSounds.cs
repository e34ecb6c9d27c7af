namespace Fenwaith.Content;

/// <summary>Sounds of the menu: money, refusals, upgrades and celebrations.</summary>
internal static class MenuSounds
{
    /// <summary>A cash register: its drawer springs open, and coins ring.</summary>
    [Resource("Audio/DynaUI/cash_reg")]
    internal static Sound Cash() => new SoundBuilder(0.9f, 41)
        .Hiss(static _ => 900, static _ => 5200, static time => 0.7f * At(time, 0, 0.03f) + 0.4f * At(time, 0.09f, 0.02f))
        .Tone(static _ => 2093, static time => 0.35f * At(time, 0.12f, 0.16f))
        .Tone(static _ => 2637, static time => 0.3f * At(time, 0.2f, 0.2f))
        .Ring(0.16f, 0.35f, 3136, 4186)
        .ToSound("cash", peak: 0.5f);

    /// <summary>Quick ticks, soft enough to be repeated many times.</summary>
    [Resource("SOUNDS/Counting")]
    internal static Sound Counting() => new SoundBuilder(0.6f, 45)
        .Tone(static _ => 1320, static time => 0.4f * At(time * 10 % 1, 0, 0.12f))
        .ToSound("counting", peak: 0.2f);

    [Resource("Audio/DynaUI/negative")]
    internal static Sound Negative() => new SoundBuilder(0.35f, 42)
        .Tone(static time => time < 0.13f ? 233 : 185,
            static time => 0.6f * (At(time, 0, 0.08f) + At(time, 0.13f, 0.1f)), shape: 0.3f)
        .ToSound("refusal", peak: 0.35f);

    /// <summary>A ratchet that ends in a bright chord.</summary>
    [Resource("Audio/DynaUI/upgrade")]
    internal static Sound Upgrade() => new SoundBuilder(1.2f, 43)
        .Hiss(static _ => 700, static _ => 4200, static time => time < 0.32f ? 0.5f * At(time * 16 % 1, 0, 0.12f) : 0)
        .Tone(static _ => 523, static time => 0.3f * At(time, 0.34f, 0.3f))
        .Tone(static _ => 659, static time => 0.3f * At(time, 0.38f, 0.32f))
        .Tone(static _ => 784, static time => 0.35f * At(time, 0.42f, 0.36f))
        .ToSound("upgrade", peak: 0.45f);

    /// <summary>Five bursts one after another, each with its crackle.</summary>
    [Resource("Audio/DynaUI/fireworks")]
    internal static Sound Fireworks() => new SoundBuilder(5, 44)
        .Tone(static time => 60 + 50 * MathF.Exp(-time % 0.9f * 9), static time => 0.6f * Bursts(time, 0.14f))
        .Hiss(static _ => 300, static _ => 6500, static time => 0.5f * Bursts(time, 0.35f))
        .Echo(0.21f, 0.25f)
        .ToSound("fireworks", peak: 0.4f);

    /// <summary>Three rising notes, and applause.</summary>
    [Resource("Audio/CTF/FlagCapturedFanfareApplausemix")]
    internal static Sound Applause() => new SoundBuilder(4, 46)
        .Tone(static _ => 523, static time => 0.4f * At(time, 0, 0.2f), shape: 0.2f)
        .Tone(static _ => 659, static time => 0.4f * At(time, 0.16f, 0.2f), shape: 0.2f)
        .Tone(static _ => 784, static time => 0.5f * At(time, 0.32f, 0.6f), shape: 0.2f)
        .Hiss(static _ => 800, static _ => 3600,
            static time => Claps(time, 11) + Claps(time, 13.7f) + Claps(time, 17.3f))
        .Echo(0.07f, 0.3f)
        .ToSound("applause", peak: 0.25f);

    /// <summary>The ambience of a large hall: moving air, humming lamps, and occasional work far away.</summary>
    [Resource("SOUNDS/Hangar")]
    internal static Sound Hangar() => new SoundBuilder(16.5f, 47)
        .Ring(0.9f, 0.16f, 311, 498, 733)
        .Echo(2.6f, 0.45f).Echo(0.19f, 0.4f)
        .Hiss(static _ => 50, static _ => 330, static time => 0.5f + 0.14f * MathF.Sin(time * MathF.Tau / 8))
        .Tone(static _ => 100, static _ => 0.035f)
        .Tone(static _ => 150, static _ => 0.02f)
        .ToLoop("hangar, without music", overlapSeconds: 0.5f, peak: 0.16f);

    private static float Claps(float time, float perSecond)
    {
        if (time < 0.4f) return 0;
        return 0.35f * MathF.Min(time - 0.4f, 0.5f) * MathF.Min(4 - time, 1.5f) * At(time * perSecond % 1, 0, 0.12f);
    }

    private static float Bursts(float time, float seconds) =>
        At(time, 0.2f, seconds) + At(time, 1.1f, seconds) + At(time, 2, seconds)
        + 0.8f * At(time, 3, seconds) + 0.7f * At(time, 3.6f, seconds);

    private static float At(float time, float start, float seconds) =>
        time < start ? 0 : MathF.Exp(-(time - start) / seconds);
}
