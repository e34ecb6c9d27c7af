namespace Fenwaith.Content;

/// <summary>
/// Loops for engines and running gear, whose pitch the game changes with the speed. Beats and steady tones have to fit into a loop a whole
/// number of times; otherwise, there would be an audible jump when it repeats.
/// </summary>
public static class EngineSounds
{
    [Resource("SOUNDS/EngineTracked")]
    internal static Sound Tracked() => Motor(firing: 41, roughness: 0.5f, seed: 21)
        // the sound of track links on the road wheels
        .Hiss(static _ => 500, static _ => 2600, static time => 0.22f * Beat(time, 11))
        .ToLoop("engine, tracks", peak: 0.6f);

    [Resource("SOUNDS/EngineWheeled")]
    internal static Sound Wheeled() => Motor(firing: 62, roughness: 0.25f, seed: 22)
        .Hiss(static _ => 80, static _ => 500, static _ => 0.3f)
        .ToLoop("engine, wheels", peak: 0.55f);

    [Resource("SOUNDS/EngineRobot")]
    internal static Sound Robot() => new SoundBuilder(1.75f, 23)
        .Tone(static time => 110 + 8 * MathF.Sin(time * 19), static _ => 0.16f, shape: 0.3f)
        .Tone(static time => 331 + 20 * MathF.Sin(time * 13), static _ => 0.06f)
        .Hiss(static _ => 110, static _ => 700, static time => 0.5f + 0.3f * Beat(time, 6))
        .Hiss(static _ => 900, static _ => 2600, static _ => 0.15f)
        .ToLoop("engine, robot", peak: 0.6f);

    [Resource("SOUNDS/EngineRiding")]
    internal static Sound Riding() => new SoundBuilder(1.75f, 25)
        .Tone(static time => 196 + 12 * MathF.Sin(time * 11), static _ => 0.09f, shape: 0.25f)
        .Tone(static time => 588 + 36 * MathF.Sin(time * 11), static _ => 0.03f)
        .Hiss(static _ => 90, static _ => 620, static time => 0.5f + 0.2f * Beat(time, 14))
        .ToLoop("engine, riding robot", peak: 0.7f); // sounds like tyres below an electric whine

    [Resource("SOUNDS/EngineRolling")]
    internal static Sound Rolling() => new SoundBuilder(1.75f, 26)
        .Tone(static time => 82 + 5 * MathF.Sin(time * 9), static _ => 0.14f, shape: 0.4f)
        .Tone(static time => 247 + 15 * MathF.Sin(time * 9), static _ => 0.05f, shape: 0.2f)
        .Hiss(static _ => 120, static _ => 900, static time => 0.6f + 0.7f * Beat(time, 12))
        .Drive(1.5f)
        .ToLoop("engine, rolling robot", peak: 0.7f); // the beat comes from the ribs of the robot's tread

    /// <summary>A robot's heavy foot on the ground, and the joints above it.</summary>
    [Resource("SOUNDS/Step")]
    internal static Sound Step() => new SoundBuilder(0.5f, 27)
        .Tone(static time => 58 + 90 * MathF.Exp(-time * 34), static time => 0.9f * MathF.Exp(-time / 0.06f))
        .Hiss(static _ => 180, static time => 500 + 2400 * MathF.Exp(-time * 30),
            static time => 0.9f * MathF.Exp(-time / 0.05f))
        .Ring(0.12f, 0.12f, 410, 655, 1130)
        .ToSound("step", peak: 0.6f);

    [Resource("SOUNDS/EngineRotor")]
    internal static Sound Rotor() => new SoundBuilder(1.75f, 24)
        .Hiss(static _ => 90, static time => 420 + 900 * Beat(time, 18),
            static time => 0.35f + 0.65f * Beat(time, 18))
        .Tone(static _ => 152, static _ => 0.22f, shape: 0.4f)
        .Tone(static _ => 456, static _ => 0.08f)
        .Drive(1.5f)
        .ToLoop("engine, rotors", peak: 0.6f);

    private static SoundBuilder Motor(float firing, float roughness, int seed) => new SoundBuilder(2.25f, seed)
        .Tone(time => firing + 0.7f * MathF.Sin(time * 17), static _ => 0.35f, shape: 0.7f)
        .Tone(time => firing / 2, static _ => 0.2f, shape: 0.2f)
        // small loudspeakers can't play the lower tones
        .Tone(time => firing * 3 + 2 * MathF.Sin(time * 17), static _ => 0.2f, shape: 0.3f)
        .Hiss(static _ => 110, static _ => 520, time => roughness * 4 * (0.3f + 0.7f * Beat(time, firing / 2)))
        .Drive(1.3f);

    /// <summary>Returns a pulse from 0 to 1 that repeats at the given rate.</summary>
    private static float Beat(float time, float perSecond)
    {
        var wave = 0.5f + 0.5f * MathF.Cos(time * perSecond * MathF.Tau);
        return wave * wave;
    }
}
