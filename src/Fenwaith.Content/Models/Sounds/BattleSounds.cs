namespace Fenwaith.Content;

/// <summary>Sounds of weapons and hits. Each has a low body, a sharp crack, and a tail that suggests a wide landscape.</summary>
public static partial class BattleSounds
{
    [Resource("SOUNDS/RocketFlight")]
    internal static Sound CreateRocketFlight() => new SoundBuilder(1.6f, 7)
        .AddNoise(static _ => 260, static time => 1900 + 300 * MathF.Sin(time * 23), static _ => 0.6f)
        .AddTone(static time => 96 + 4 * MathF.Sin(time * 31), static _ => 0.12f, waveform: 0.5f)
        .ToLoop("rocket, flight", peak: 0.5f);

    [Resource("SOUNDS/HitMetal")]
    internal static Sound CreateMetalHit() => new SoundBuilder(0.7f, 8)
        .AddNoise(static _ => 500, static _ => 6500, FadeOut(0.03f, 0.8f))
        .AddRing(0.45f, 0.3f, 310, 587, 941, 1473)
        .AddTone(static _ => 88, FadeOut(0.07f, 0.9f))
        .ToSound("hit, metal");

    [Resource("SOUNDS/HitGround")]
    internal static Sound CreateGroundHit() => new SoundBuilder(0.8f, 9)
        .AddTone(static time => 52 + 60 * MathF.Exp(-time * 30), FadeOut(0.09f, 0.8f))
        .AddNoise(static _ => 160, static time => 700 + 1800 * MathF.Exp(-time * 12), FadeOut(0.16f, 1.8f))
        .ToSound("hit, ground", peak: 0.8f);

    [Resource("SOUNDS/HitStone")]
    internal static Sound CreateStoneHit() => new SoundBuilder(0.6f, 17)
        .AddNoise(static _ => 900, static time => 7000 - 5000 * MathF.Min(time * 6, 1), FadeOut(0.05f, 1))
        .AddRing(0.08f, 0.25f, 720, 1130)
        .AddTone(static _ => 120, FadeOut(0.04f, 0.6f))
        .AddNoise(static _ => 1500, static _ => 5000, static time => 0.25f * GetClickVolume(time, 0.12f, 0.09f))
        .ToSound("hit, stone", peak: 0.75f);

    /// <summary>Splintering wood: a crack, and pieces that fall.</summary>
    [Resource("SOUNDS/Break")]
    internal static Sound CreateBreakingWood() => new SoundBuilder(1, 18)
        .AddNoise(static _ => 400, static _ => 5200, GetSnapVolume)
        .AddRing(0.1f, 0.3f, 240, 430, 815)
        .AddTone(static _ => 95, FadeOut(0.05f, 0.6f))
        .ToSound("break", peak: 0.8f);

    private static float GetSnapVolume(float time) =>
        GetClickVolume(time, 0, 0.03f) + 0.7f * GetClickVolume(time, 0.06f, 0.03f)
        + 0.4f * GetClickVolume(time, 0.17f, 0.04f) + 0.25f * GetClickVolume(time, 0.34f, 0.06f);

    [Resource("SOUNDS/HitWater")]
    internal static Sound CreateWaterHit() => new SoundBuilder(1, 10)
        .AddNoise(static _ => 350, static time => 1500 + 4500 * MathF.Min(time * 6, 1),
            static time => MathF.Min(time * 30, 1) * MathF.Exp(-time * 6))
        .AddTone(static time => 140 + 380 * time, FadeOut(0.08f, 0.5f))
        .ToSound("hit, water", peak: 0.7f);

    [Resource("SOUNDS/Ricochet")]
    internal static Sound CreateRicochet() => new SoundBuilder(0.8f, 11)
        .AddTone(static time => 2400 - 1500 * MathF.Sqrt(time),
            static time => 0.4f * MathF.Exp(-time * 6) * (1 + 0.5f * MathF.Sin(time * 190)))
        .AddRing(0.2f, 0.3f, 1250, 2210)
        .AddNoise(static _ => 2000, static _ => 9000, FadeOut(0.02f, 0.6f))
        .ToSound("ricochet", peak: 0.7f);

    [Resource("SOUNDS/BlastNear")]
    internal static Sound CreateNearBlast() => CreateBlast(2.8f, brightness: 4200, seed: 12).ToSound("blast, near");

    [Resource("SOUNDS/BlastFar")]
    internal static Sound CreateFarBlast() => CreateBlast(3.4f, brightness: 600, seed: 13)
        .AddEcho(0.45f, 0.3f)
        .ToSound("blast, far", peak: 0.6f);

    private static SoundBuilder CreateBlast(float seconds, float brightness, int seed) => new SoundBuilder(seconds, seed)
        .AddTone(static time => 34 + 70 * MathF.Exp(-time * 14), FadeOut(0.36f, 0.9f))
        .AddNoise(static _ => 60, time => 260 + brightness * MathF.Exp(-time * 4.5f), FadeOut(0.6f, 2.6f))
        .Distort(1.8f)
        .AddNoise(static _ => 300, static _ => 2400, static time => 0.12f * MathF.Exp(-MathF.Abs(time - 0.7f) * 5))
        .AddEcho(0.19f, 0.2f);

    [Resource("SOUNDS/ShieldUp")]
    internal static Sound CreateShieldStart() => new SoundBuilder(0.9f, 14)
        .AddTone(static time => 190 + 420 * MathF.Sqrt(time), static time => 0.5f * GetSwellVolume(time, 0.9f))
        .AddTone(static time => 285 + 630 * MathF.Sqrt(time), static time => 0.3f * GetSwellVolume(time, 0.9f))
        .ToSound("shield", peak: 0.8f);

    /// <summary>A hit on a shield, like glass that hums instead of breaking.</summary>
    [Resource("SOUNDS/HitShield")]
    internal static Sound CreateShieldHit() => new SoundBuilder(0.7f, 19)
        .AddRing(0.5f, 0.4f, 660, 990, 1675)
        .AddTone(static time => 210 - 90 * time, FadeOut(0.12f, 0.6f), waveform: 0.2f)
        .AddNoise(static _ => 3000, static _ => 9000, FadeOut(0.025f, 0.5f))
        .ToSound("hit, shield", peak: 0.6f);

    /// <summary>The sound of a fire extinguisher: hissing foam, and embers that go out.</summary>
    [Resource("SOUNDS/PuttingOut")]
    internal static Sound CreateExtinguisherFoam() => new SoundBuilder(1.5f, 25)
        .AddNoise(static _ => 1400, static time => 7500 - 3800 * time,
            static time => MathF.Min(time * 25, 1) * MathF.Exp(-time * 2.2f))
        .AddNoise(static _ => 500, static _ => 2600,
            static time => 0.5f * (GetClickVolume(time, 0.35f, 0.05f) + GetClickVolume(time, 0.52f, 0.04f)
                + GetClickVolume(time, 0.8f, 0.05f)))
        .ToSound("fire put out", peak: 0.5f);

    [Resource("SOUNDS/Locking")]
    internal static Sound CreateLocking() => CreateBeep(0.07f, 980).ToSound("locking", peak: 0.12f);

    [Resource("SOUNDS/Locked")]
    internal static Sound CreateLocked() => CreateBeep(0.32f, 1310).ToSound("locked", peak: 0.2f);

    private static SoundBuilder CreateBeep(float seconds, float frequency) => new SoundBuilder(seconds, 20)
        .AddTone(_ => frequency, time => 0.5f * MathF.Min(GetSwellVolume(time, seconds) * 3, 1), waveform: 0.08f);

    /// <summary>The warning of a mine: six beeps in a second, each higher than the last.</summary>
    [Resource("SOUNDS/Mine")]
    internal static Sound CreateMineWarning() => new SoundBuilder(1, 21)
        .AddTone(static time => 900 + 90 * MathF.Floor(time * 6), static time => 0.5f * GetSwellVolume(time * 6 % 1, 0.6f), waveform: 0.15f)
        .ToSound("mine", peak: 0.6f);

    [Resource("Audio/Guns/GunLoaded_short")]
    internal static Sound CreateGunLoadedSound() => CreateReloadSound();

    [Resource(GameAudioManager.PlayAudioClipTemplatePath)]
    internal static Node CreateSoundNode() => new("PlayAudioClip", isOn: false) { new Speaker { Reach = 180 }, new PlayAudioClip() };

    /// <summary>Fluttering flames, and crackling sparks.</summary>
    [Resource("SOUNDS/Fire")]
    internal static Sound CreateFire() => new SoundBuilder(2.25f, 15)
        .AddNoise(static _ => 150, static time => 900 + 300 * MathF.Sin(time * 21),
            static time => 0.5f + 0.25f * MathF.Sin(time * 13 + 2 * MathF.Sin(time * 5)))
        .AddNoise(static _ => 1500, static _ => 6000,
            static time => 0.8f * MathF.Exp(-(time * 9 + 0.7f * MathF.Sin(time * 8)) % 1 * 14))
        .Distort(1.6f)
        .ToLoop("fire", peak: 0.5f);

    [Resource("SOUNDS/Click")]
    internal static Sound CreateClickSound() => new SoundBuilder(0.07f, 16)
        .AddTone(static _ => 1150, FadeOut(0.01f, 0.7f))
        .AddTone(static _ => 420, FadeOut(0.016f, 0.5f))
        .ToSound("click", peak: 0.4f);

    // Feedback for the player's own shots, equally loud at any distance: a dry knock for hits, a dull one for ricochets, and a heavy one
    // with a bright end for kills.
    [Resource("SOUNDS/HitMark")]
    internal static Sound CreateHitSignal() => new SoundBuilder(0.12f, 22)
        .AddTone(static time => 1500 - 2600 * time, FadeOut(0.018f, 0.7f))
        .AddTone(static _ => 240, FadeOut(0.022f, 0.6f))
        .ToSound("own hit", peak: 0.45f);

    [Resource("SOUNDS/GlanceMark")]
    internal static Sound CreateRicochetSignal() => new SoundBuilder(0.12f, 23)
        .AddTone(static _ => 420, FadeOut(0.02f, 0.6f))
        .ToSound("own shot glanced off", peak: 0.25f);

    [Resource("SOUNDS/KillMark")]
    internal static Sound CreateKillSignal() => new SoundBuilder(0.7f, 24)
        .AddTone(static time => 70 + 120 * MathF.Exp(-time * 22), FadeOut(0.1f, 1))
        .AddRing(0.35f, 0.3f, 587, 880, 1175)
        .AddNoise(static _ => 700, static _ => 4500, FadeOut(0.03f, 0.7f))
        .ToSound("own kill", peak: 0.7f);

    /// <summary>A blow to the player's own hull, audible over their engine and gun.</summary>
    [Resource("SOUNDS/StruckMark")]
    internal static Sound CreateOwnHitSignal() => new SoundBuilder(0.35f, 26)
        .AddTone(static time => 75 + 110 * MathF.Exp(-time * 40), FadeOut(0.07f, 0.9f))
        .AddRing(0.16f, 0.28f, 330, 512, 870)
        .AddNoise(static _ => 700, static _ => 3800, FadeOut(0.04f, 1.4f))
        .ToSound("own hull struck", peak: 0.55f);

    /// <summary>Returns a volume curve that starts at full strength and fades out.</summary>
    private static Func<float, float> FadeOut(float seconds, float volume) => time => volume * MathF.Exp(-time / seconds);

    private static float GetClickVolume(float time, float start, float seconds) => time < start ? 0 : MathF.Exp(-(time - start) / seconds);

    private static float GetSwellVolume(float time, float seconds) =>
        time < 0 || time > seconds ? 0 : MathF.Sin(time / seconds * MathF.PI);
}
