using static Fenwaith.Content.SoundCurves;

namespace Fenwaith.Content;

/// <summary>
/// Sounds of engines, and of a robot's steps. Engines are loops: the last 0.25 s of a sound are blended into its beginning, so a sound of
/// 1.75 s repeats every 1.5 s. A whole number of pulses has to fit into this time.
/// </summary>
public static class EngineSounds
{
    [Resource("SOUNDS/EngineTracked")]
    internal static Sound CreateTrackedEngine() => CreateMotor(firingFrequency: 41, roughness: 0.5f, seed: 21)
        // the sound of track links on the road wheels
        .AddNoise(minFrequency: 500, maxFrequency: 2600, Pulse(frequency: 11, range: 0.22f))
        .ToLoop("engine, tracks", peak: 0.6f);

    [Resource("SOUNDS/EngineWheeled")]
    internal static Sound CreateWheeledEngine() => CreateMotor(firingFrequency: 62, roughness: 0.25f, seed: 22)
        .AddNoise(minFrequency: 80, maxFrequency: 500, Steady(0.3f))
        .ToLoop("engine, wheels", peak: 0.55f);

    [Resource("SOUNDS/EngineRobot")]
    internal static Sound CreateRobotEngine() => new SoundBuilder(seconds: 1.75f, seed: 23)
        .AddTone(Waver(value: 110, range: 8, rate: 19), Steady(0.16f), waveform: 0.3f)
        .AddTone(Waver(value: 331, range: 20, rate: 13), Steady(0.06f))
        .AddNoise(minFrequency: 110, maxFrequency: 700, Pulse(frequency: 6, range: 0.3f, min: 0.5f))
        .AddNoise(minFrequency: 900, maxFrequency: 2600, Steady(0.15f))
        .ToLoop("engine, robot", peak: 0.6f);

    /// <summary>A whining electric motor, and tyres on a road.</summary>
    [Resource("SOUNDS/EngineRiding")]
    internal static Sound CreateRidingRobotEngine() => new SoundBuilder(seconds: 1.75f, seed: 25)
        .AddTone(Waver(value: 196, range: 12, rate: 11), Steady(0.09f), waveform: 0.25f)
        .AddTone(Waver(value: 588, range: 36, rate: 11), Steady(0.03f))
        .AddNoise(minFrequency: 90, maxFrequency: 620, Pulse(frequency: 14, range: 0.2f, min: 0.5f))
        .ToLoop("engine, riding robot", peak: 0.7f);

    /// <summary>A motor, and the beat of the ribs on the robot's ball.</summary>
    [Resource("SOUNDS/EngineRolling")]
    internal static Sound CreateRollingRobotEngine() => new SoundBuilder(seconds: 1.75f, seed: 26)
        .AddTone(Waver(value: 82, range: 5, rate: 9), Steady(0.14f), waveform: 0.4f)
        .AddTone(Waver(value: 247, range: 15, rate: 9), Steady(0.05f), waveform: 0.2f)
        .AddNoise(minFrequency: 120, maxFrequency: 900, Pulse(frequency: 12, range: 0.7f, min: 0.6f))
        .Distort(1.5f)
        .ToLoop("engine, rolling robot", peak: 0.7f);

    [Resource("SOUNDS/Step")]
    internal static Sound CreateFootstep() => new SoundBuilder(seconds: 0.5f, seed: 27)
        .AddTone(FallTo(value: 58, startOffset: 90, rate: 34), FadeOut(seconds: 0.06f, volume: 0.9f))
        .AddNoise(Steady(180), FallTo(value: 500, startOffset: 2400, rate: 30), FadeOut(seconds: 0.05f, volume: 0.9f))
        .AddRing(seconds: 0.12f, volume: 0.12f, 410, 655, 1130)
        .ToSound("step", peak: 0.6f);

    [Resource("SOUNDS/EngineRotor")]
    internal static Sound CreateRotorEngine() => new SoundBuilder(seconds: 1.75f, seed: 24)
        .AddNoise(Steady(90), Pulse(frequency: 18, range: 900, min: 420), Pulse(frequency: 18, range: 0.65f, min: 0.35f))
        .AddTone(frequency: 152, Steady(0.22f), waveform: 0.4f)
        .AddTone(frequency: 456, Steady(0.08f))
        .Distort(1.5f)
        .ToLoop("engine, rotors", peak: 0.6f);

    /// <summary>A combustion engine: a hum, and noise that pulses.</summary>
    /// <param name="firingFrequency">Ignitions per second.</param>
    /// <param name="roughness">Scales the volume of the noise.</param>
    private static SoundBuilder CreateMotor(float firingFrequency, float roughness, int seed) =>
        new SoundBuilder(seconds: 2.25f, seed)
        .AddTone(Waver(value: firingFrequency, range: 0.7f, rate: 17), Steady(0.35f), waveform: 0.7f)
        .AddTone(firingFrequency / 2, Steady(0.2f), waveform: 0.2f)
        // for small loudspeakers, which can't play the lower tones
        .AddTone(Waver(value: firingFrequency * 3, range: 2, rate: 17), Steady(0.2f), waveform: 0.3f)
        .AddNoise(minFrequency: 110, maxFrequency: 520, time => roughness * 4 * (0.3f + 0.7f * GetPulse(time, firingFrequency / 2)))
        .Distort(1.3f);

    /// <summary>A curve that rises and falls several times per second.</summary>
    private static Func<float, float> Pulse(float frequency, float range, float min = 0) =>
        time => min + range * GetPulse(time, frequency);

    private static float GetPulse(float time, float frequency)
    {
        var wave = 0.5f + 0.5f * MathF.Cos(time * frequency * MathF.Tau);
        return wave * wave;
    }
}
