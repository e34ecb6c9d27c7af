namespace Fenwaith.Content;

// Sounds of shots and of reloading. The faster a weapon fires, the shorter and softer it sounds, because it is heard all the time.
public static partial class BattleSounds
{
    /// <summary>Returns the path of a cannon's shot sound.</summary>
    public static string GetShotPath(CannonKind kind, int tier) => "SOUNDS/" + kind switch
    {
        CannonKind.Rotary => "ShotRotary",
        CannonKind.Laser => tier < 7 ? "Laser" : "LaserLarge",
        _ => tier switch { < 4 => "ShotSmall", < 7 => "ShotMedium", _ => "ShotLarge" },
    };

    [Resource("SOUNDS/ShotSmall")]
    internal static Sound ShotSmall() => Shot(0.7f, body: 150, crack: 0.035f, tail: 0.16f, seed: 1)
        .ToSound("shot, small", peak: 0.6f);

    [Resource("SOUNDS/ShotMedium")]
    internal static Sound ShotMedium() => Shot(1.3f, body: 95, crack: 0.05f, tail: 0.32f, seed: 2)
        .ToSound("shot, medium", peak: 0.66f);

    [Resource("SOUNDS/ShotLarge")]
    internal static Sound ShotLarge() => Shot(2.2f, body: 58, crack: 0.07f, tail: 0.6f, seed: 3)
        .ToSound("shot, large", peak: 0.72f);

    private static SoundBuilder Shot(float seconds, float body, float crack, float tail, int seed) =>
        new SoundBuilder(seconds, seed)
        .Hiss(static _ => 900, static time => 9000 - 6000 * MathF.Min(time * 8, 1), Fall(crack, 0.9f))
        .Tone(time => body * (0.45f + MathF.Exp(-time * 18)), Fall(tail * 0.45f, 1.1f))
        .Drive(2.2f)
        // small loudspeakers can play only this part
        .Hiss(static _ => 160, time => 500 + 2200 * MathF.Exp(-time * 5), Fall(tail * 0.7f, 2.2f))
        .Drive(1.2f + tail)
        .Echo(0.11f, 0.22f).Echo(0.27f, 0.16f);

    /// <summary>A dry knock, so short that there are gaps even between five shots per second.</summary>
    [Resource("SOUNDS/ShotRotary")]
    internal static Sound ShotRotary() => new SoundBuilder(0.32f, 22)
        .Hiss(static _ => 700, static time => 5200 - 3000 * MathF.Min(time * 20, 1), Fall(0.012f, 0.8f))
        .Tone(static time => 96 + 130 * MathF.Exp(-time * 45), Fall(0.04f, 1))
        .Drive(1.6f)
        .Hiss(static _ => 180, static _ => 1300, Fall(0.05f, 1.1f))
        .Echo(0.08f, 0.18f)
        .ToSound("shot, rotary", peak: 0.9f);

    [Resource("SOUNDS/Laser")]
    internal static Sound Laser() => new SoundBuilder(0.5f, 4)
        .Tone(static time => 230 + 900 * MathF.Exp(-time * 18), Fall(0.09f, 0.6f), shape: 0.15f)
        .Tone(static time => 115 + 420 * MathF.Exp(-time * 13), Fall(0.14f, 0.6f))
        .Hiss(static _ => 1800, static _ => 6500, Fall(0.025f, 0.3f))
        .Echo(0.09f, 0.22f)
        .ToSound("laser", peak: 0.7f);

    [Resource("SOUNDS/LaserLarge")]
    internal static Sound LaserLarge() => new SoundBuilder(1, 23)
        .Tone(static time => 150 + 620 * MathF.Exp(-time * 13), Fall(0.15f, 0.55f), shape: 0.2f)
        .Tone(static time => 62 + 240 * MathF.Exp(-time * 10), Fall(0.26f, 0.8f))
        .Drive(1.3f)
        .Hiss(static _ => 1200, static _ => 5200, Fall(0.04f, 0.35f))
        .Echo(0.12f, 0.24f).Echo(0.29f, 0.14f)
        .ToSound("laser, large", peak: 0.75f);

    [Resource("SOUNDS/Reload")]
    internal static Sound Reload() => new SoundBuilder(0.55f, 5)
        .Hiss(static _ => 700, static _ => 3800,
            static time => 0.5f * Click(time, 0.02f, 0.012f) + 0.7f * Click(time, 0.3f, 0.02f))
        .Tone(static _ => 180, static time => 0.6f * Click(time, 0.3f, 0.05f))
        .Tone(static _ => 620, static time => 0.15f * Click(time, 0.02f, 0.05f))
        .ToSound("reload", peak: 0.6f);

    [Resource("SOUNDS/RocketStart")]
    internal static Sound RocketStart() => new SoundBuilder(1.4f, 6)
        .Hiss(static _ => 180, static time => 1200 + 5200 * MathF.Exp(-time * 3),
            static time => MathF.Min(time * 14, 1) * MathF.Exp(-time * 2.6f))
        .Tone(static time => 70 + 50 * MathF.Exp(-time * 9), Fall(0.25f, 0.6f))
        .Drive(1.4f)
        .ToSound("rocket, start", peak: 0.7f);
}
