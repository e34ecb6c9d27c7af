namespace Fenwaith.Content;

/// <summary>Sounds of weapons and hits. Each has a low body, a sharp crack, and a tail that suggests a wide landscape.</summary>
public static partial class BattleSounds
{
    [Resource("SOUNDS/RocketFlight")]
    internal static Sound RocketFlight() => new SoundBuilder(1.6f, 7)
        .Hiss(static _ => 260, static time => 1900 + 300 * MathF.Sin(time * 23), static _ => 0.6f)
        .Tone(static time => 96 + 4 * MathF.Sin(time * 31), static _ => 0.12f, shape: 0.5f)
        .ToLoop("rocket, flight", peak: 0.5f);

    [Resource("SOUNDS/HitMetal")]
    internal static Sound HitMetal() => new SoundBuilder(0.7f, 8)
        .Hiss(static _ => 500, static _ => 6500, Fall(0.03f, 0.8f))
        .Ring(0.45f, 0.3f, 310, 587, 941, 1473)
        .Tone(static _ => 88, Fall(0.07f, 0.9f))
        .ToSound("hit, metal");

    [Resource("SOUNDS/HitGround")]
    internal static Sound HitGround() => new SoundBuilder(0.8f, 9)
        .Tone(static time => 52 + 60 * MathF.Exp(-time * 30), Fall(0.09f, 0.8f))
        .Hiss(static _ => 160, static time => 700 + 1800 * MathF.Exp(-time * 12), Fall(0.16f, 1.8f))
        .ToSound("hit, ground", peak: 0.8f);

    [Resource("SOUNDS/HitStone")]
    internal static Sound HitStone() => new SoundBuilder(0.6f, 17)
        .Hiss(static _ => 900, static time => 7000 - 5000 * MathF.Min(time * 6, 1), Fall(0.05f, 1))
        .Ring(0.08f, 0.25f, 720, 1130)
        .Tone(static _ => 120, Fall(0.04f, 0.6f))
        .Hiss(static _ => 1500, static _ => 5000, static time => 0.25f * Click(time, 0.12f, 0.09f))
        .ToSound("hit, stone", peak: 0.75f);

    /// <summary>Splintering wood: a crack, and pieces that fall.</summary>
    [Resource("SOUNDS/Break")]
    internal static Sound Break() => new SoundBuilder(1, 18)
        .Hiss(static _ => 400, static _ => 5200, Snaps)
        .Ring(0.1f, 0.3f, 240, 430, 815)
        .Tone(static _ => 95, Fall(0.05f, 0.6f))
        .ToSound("break", peak: 0.8f);

    private static float Snaps(float time) =>
        Click(time, 0, 0.03f) + 0.7f * Click(time, 0.06f, 0.03f) + 0.4f * Click(time, 0.17f, 0.04f) + 0.25f * Click(time, 0.34f, 0.06f);

    [Resource("SOUNDS/HitWater")]
    internal static Sound HitWater() => new SoundBuilder(1, 10)
        .Hiss(static _ => 350, static time => 1500 + 4500 * MathF.Min(time * 6, 1),
            static time => MathF.Min(time * 30, 1) * MathF.Exp(-time * 6))
        .Tone(static time => 140 + 380 * time, Fall(0.08f, 0.5f))
        .ToSound("hit, water", peak: 0.7f);

    [Resource("SOUNDS/Ricochet")]
    internal static Sound Ricochet() => new SoundBuilder(0.8f, 11)
        .Tone(static time => 2400 - 1500 * MathF.Sqrt(time),
            static time => 0.4f * MathF.Exp(-time * 6) * (1 + 0.5f * MathF.Sin(time * 190)))
        .Ring(0.2f, 0.3f, 1250, 2210)
        .Hiss(static _ => 2000, static _ => 9000, Fall(0.02f, 0.6f))
        .ToSound("ricochet", peak: 0.7f);

    [Resource("SOUNDS/BlastNear")]
    internal static Sound BlastNear() => Blast(2.8f, brightness: 4200, seed: 12).ToSound("blast, near");

    [Resource("SOUNDS/BlastFar")]
    internal static Sound BlastFar() => Blast(3.4f, brightness: 600, seed: 13)
        .Echo(0.45f, 0.3f)
        .ToSound("blast, far", peak: 0.6f);

    private static SoundBuilder Blast(float seconds, float brightness, int seed) => new SoundBuilder(seconds, seed)
        .Tone(static time => 34 + 70 * MathF.Exp(-time * 14), Fall(0.36f, 0.9f))
        .Hiss(static _ => 60, time => 260 + brightness * MathF.Exp(-time * 4.5f), Fall(0.6f, 2.6f))
        .Drive(1.8f)
        .Hiss(static _ => 300, static _ => 2400, static time => 0.12f * MathF.Exp(-MathF.Abs(time - 0.7f) * 5))
        .Echo(0.19f, 0.2f);

    [Resource("SOUNDS/ShieldUp")]
    internal static Sound ShieldUp() => new SoundBuilder(0.9f, 14)
        .Tone(static time => 190 + 420 * MathF.Sqrt(time), static time => 0.5f * Swell(time, 0.9f))
        .Tone(static time => 285 + 630 * MathF.Sqrt(time), static time => 0.3f * Swell(time, 0.9f))
        .ToSound("shield", peak: 0.8f);

    /// <summary>A hit on a shield, like glass that hums instead of breaking.</summary>
    [Resource("SOUNDS/HitShield")]
    internal static Sound HitShield() => new SoundBuilder(0.7f, 19)
        .Ring(0.5f, 0.4f, 660, 990, 1675)
        .Tone(static time => 210 - 90 * time, Fall(0.12f, 0.6f), shape: 0.2f)
        .Hiss(static _ => 3000, static _ => 9000, Fall(0.025f, 0.5f))
        .ToSound("hit, shield", peak: 0.6f);

    /// <summary>Foam under pressure, and embers that go out below it.</summary>
    [Resource("SOUNDS/PuttingOut")]
    internal static Sound ExtinguisherFoam() => new SoundBuilder(1.5f, 25)
        .Hiss(static _ => 1400, static time => 7500 - 3800 * time,
            static time => MathF.Min(time * 25, 1) * MathF.Exp(-time * 2.2f))
        .Hiss(static _ => 500, static _ => 2600,
            static time => 0.5f * (Click(time, 0.35f, 0.05f) + Click(time, 0.52f, 0.04f) + Click(time, 0.8f, 0.05f)))
        .ToSound("fire put out", peak: 0.5f);

    [Resource("SOUNDS/Locking")]
    internal static Sound Locking() => Beep(0.07f, 980).ToSound("locking", peak: 0.12f);

    [Resource("SOUNDS/Locked")]
    internal static Sound Locked() => Beep(0.32f, 1310).ToSound("locked", peak: 0.2f);

    private static SoundBuilder Beep(float seconds, float height) => new SoundBuilder(seconds, 20)
        .Tone(_ => height, time => 0.5f * MathF.Min(Swell(time, seconds) * 3, 1), shape: 0.08f);

    /// <summary>A warning to get away: six beeps in a second, each higher than the last.</summary>
    [Resource("SOUNDS/Mine")]
    internal static Sound Mine() => new SoundBuilder(1, 21)
        .Tone(static time => 900 + 90 * MathF.Floor(time * 6), static time => 0.5f * Swell(time * 6 % 1, 0.6f), shape: 0.15f)
        .ToSound("mine", peak: 0.6f);

    [Resource("Audio/Guns/GunLoaded_short")]
    internal static Sound GunLoaded() => Reload();

    [Resource(GameAudioManager.PlayAudioClipTemplatePath)]
    internal static Node Place() => new("PlayAudioClip", on: false) { new Speaker { Reach = 180 }, new PlayAudioClip() };

    /// <summary>Fluttering flames, and crackling sparks.</summary>
    [Resource("SOUNDS/Fire")]
    internal static Sound Fire() => new SoundBuilder(2.25f, 15)
        .Hiss(static _ => 150, static time => 900 + 300 * MathF.Sin(time * 21),
            static time => 0.5f + 0.25f * MathF.Sin(time * 13 + 2 * MathF.Sin(time * 5)))
        .Hiss(static _ => 1500, static _ => 6000,
            static time => 0.8f * MathF.Exp(-(time * 9 + 0.7f * MathF.Sin(time * 8)) % 1 * 14))
        .Drive(1.6f)
        .ToLoop("fire", peak: 0.5f);

    [Resource("SOUNDS/Click")]
    internal static Sound Click() => new SoundBuilder(0.07f, 16)
        .Tone(static _ => 1150, Fall(0.01f, 0.7f))
        .Tone(static _ => 420, Fall(0.016f, 0.5f))
        .ToSound("click", peak: 0.4f);

    // Feedback for the player's own shots, equally loud at any distance: a dry knock for hits, a dull one for ricochets, and a heavy one
    // with a bright end for kills.
    [Resource("SOUNDS/HitMark")]
    internal static Sound HitSignal() => new SoundBuilder(0.12f, 22)
        .Tone(static time => 1500 - 2600 * time, Fall(0.018f, 0.7f))
        .Tone(static _ => 240, Fall(0.022f, 0.6f))
        .ToSound("own hit", peak: 0.45f);

    [Resource("SOUNDS/GlanceMark")]
    internal static Sound GlancingHitSignal() => new SoundBuilder(0.12f, 23)
        .Tone(static _ => 420, Fall(0.02f, 0.6f))
        .ToSound("own shot glanced off", peak: 0.25f);

    [Resource("SOUNDS/KillMark")]
    internal static Sound KillSignal() => new SoundBuilder(0.7f, 24)
        .Tone(static time => 70 + 120 * MathF.Exp(-time * 22), Fall(0.1f, 1))
        .Ring(0.35f, 0.3f, 587, 880, 1175)
        .Hiss(static _ => 700, static _ => 4500, Fall(0.03f, 0.7f))
        .ToSound("own kill", peak: 0.7f);

    /// <summary>A blow to the player's own hull, audible over their engine and gun.</summary>
    [Resource("SOUNDS/StruckMark")]
    internal static Sound OwnHitSignal() => new SoundBuilder(0.35f, 26)
        .Tone(static time => 75 + 110 * MathF.Exp(-time * 40), Fall(0.07f, 0.9f))
        .Ring(0.16f, 0.28f, 330, 512, 870)
        .Hiss(static _ => 700, static _ => 3800, Fall(0.04f, 1.4f))
        .ToSound("own hull struck", peak: 0.55f);

    /// <summary>Returns a volume curve that starts at full strength and fades out.</summary>
    private static Func<float, float> Fall(float seconds, float strength) => time => strength * MathF.Exp(-time / seconds);

    private static float Click(float time, float at, float seconds) => time < at ? 0 : MathF.Exp(-(time - at) / seconds);

    private static float Swell(float time, float seconds) =>
        time < 0 || time > seconds ? 0 : MathF.Sin(time / seconds * MathF.PI);
}
