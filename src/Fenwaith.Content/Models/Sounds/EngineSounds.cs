namespace Fenwaith.Content;

/// <summary>
/// Loops for engines and running gear, whose pitch the game changes with the speed. Beats and steady tones have to fit into a loop a whole
/// number of times; otherwise, there would be an audible jump when it repeats.
/// </summary>
public static class EngineSounds
{
    [Resource("SOUNDS/EngineTracked")]
    internal static Sound CreateTrackedEngine() => CreateMotor(firingFrequency: 41, roughness: 0.5f, seed: 21)
        // the sound of track links on the road wheels
        .AddNoise(static _ => 500, static _ => 2600, static time => 0.22f * GetBeatVolume(time, 11))
        .ToLoop("engine, tracks", peak: 0.6f);

    [Resource("SOUNDS/EngineWheeled")]
    internal static Sound CreateWheeledEngine() => CreateMotor(firingFrequency: 62, roughness: 0.25f, seed: 22)
        .AddNoise(static _ => 80, static _ => 500, static _ => 0.3f)
        .ToLoop("engine, wheels", peak: 0.55f);

    [Resource("SOUNDS/EngineRobot")]
    internal static Sound CreateRobotEngine() => new SoundBuilder(1.75f, 23)
        .AddTone(static time => 110 + 8 * MathF.Sin(time * 19), static _ => 0.16f, waveform: 0.3f)
        .AddTone(static time => 331 + 20 * MathF.Sin(time * 13), static _ => 0.06f)
        .AddNoise(static _ => 110, static _ => 700, static time => 0.5f + 0.3f * GetBeatVolume(time, 6))
        .AddNoise(static _ => 900, static _ => 2600, static _ => 0.15f)
        .ToLoop("engine, robot", peak: 0.6f);

    [Resource("SOUNDS/EngineRiding")]
    internal static Sound CreateRidingRobotEngine() => new SoundBuilder(1.75f, 25)
        .AddTone(static time => 196 + 12 * MathF.Sin(time * 11), static _ => 0.09f, waveform: 0.25f)
        .AddTone(static time => 588 + 36 * MathF.Sin(time * 11), static _ => 0.03f)
        .AddNoise(static _ => 90, static _ => 620, static time => 0.5f + 0.2f * GetBeatVolume(time, 14))
        // sounds like tyres on a road and a whining electric motor
        .ToLoop("engine, riding robot", peak: 0.7f);

    [Resource("SOUNDS/EngineRolling")]
    internal static Sound CreateRollingRobotEngine() => new SoundBuilder(1.75f, 26)
        .AddTone(static time => 82 + 5 * MathF.Sin(time * 9), static _ => 0.14f, waveform: 0.4f)
        .AddTone(static time => 247 + 15 * MathF.Sin(time * 9), static _ => 0.05f, waveform: 0.2f)
        .AddNoise(static _ => 120, static _ => 900, static time => 0.6f + 0.7f * GetBeatVolume(time, 12))
        .Distort(1.5f)
        .ToLoop("engine, rolling robot", peak: 0.7f); // the beat imitates the ribs of the robot's tread

    /// <summary>A robot's heavy foot on the ground, and the joints above it.</summary>
    [Resource("SOUNDS/Step")]
    internal static Sound CreateFootstep() => new SoundBuilder(0.5f, 27)
        .AddTone(static time => 58 + 90 * MathF.Exp(-time * 34), static time => 0.9f * MathF.Exp(-time / 0.06f))
        .AddNoise(static _ => 180, static time => 500 + 2400 * MathF.Exp(-time * 30),
            static time => 0.9f * MathF.Exp(-time / 0.05f))
        .AddRing(0.12f, 0.12f, 410, 655, 1130)
        .ToSound("step", peak: 0.6f);

    [Resource("SOUNDS/EngineRotor")]
    internal static Sound CreateRotorEngine() => new SoundBuilder(1.75f, 24)
        .AddNoise(static _ => 90, static time => 420 + 900 * GetBeatVolume(time, 18),
            static time => 0.35f + 0.65f * GetBeatVolume(time, 18))
        .AddTone(static _ => 152, static _ => 0.22f, waveform: 0.4f)
        .AddTone(static _ => 456, static _ => 0.08f)
        .Distort(1.5f)
        .ToLoop("engine, rotors", peak: 0.6f);

    private static SoundBuilder CreateMotor(float firingFrequency, float roughness, int seed) => new SoundBuilder(2.25f, seed)
        .AddTone(time => firingFrequency + 0.7f * MathF.Sin(time * 17), static _ => 0.35f, waveform: 0.7f)
        .AddTone(time => firingFrequency / 2, static _ => 0.2f, waveform: 0.2f)
        // for small loudspeakers, which can't play the lower tones
        .AddTone(time => firingFrequency * 3 + 2 * MathF.Sin(time * 17), static _ => 0.2f, waveform: 0.3f)
        .AddNoise(static _ => 110, static _ => 520, time => roughness * 4 * (0.3f + 0.7f * GetBeatVolume(time, firingFrequency / 2)))
        .Distort(1.3f);

    /// <summary>Returns a pulse from 0 to 1 that repeats at the given rate.</summary>
    private static float GetBeatVolume(float time, float frequency)
    {
        var wave = 0.5f + 0.5f * MathF.Cos(time * frequency * MathF.Tau);
        return wave * wave;
    }
}
