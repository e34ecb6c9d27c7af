namespace Fenwaith.Content;

/// <summary>Short sounds that tell the player whether an event in the battle is good or bad for them.</summary>
internal static class Signals
{
    public const string Good = "SOUNDS/SignalGood", Bad = "SOUNDS/SignalBad", Neutral = "SOUNDS/SignalNote";

    [Resource(Good)] internal static Sound CreateGoodSignal() => CreateSignal(660, 990);
    [Resource(Bad)] internal static Sound CreateBadSignal() => CreateSignal(440, 330);
    [Resource(Neutral)] internal static Sound CreateNeutralSignal() => CreateSignal(740);

    private static Sound CreateSignal(params float[] frequencies)
    {
        const float noteSeconds = 0.13f, tailSeconds = 0.35f;
        var sound = new SoundBuilder(frequencies.Length * noteSeconds + tailSeconds, seed: 30);
        for (var i = 0; i < frequencies.Length; i++)
        {
            var (frequency, startTime) = (frequencies[i], i * noteSeconds);
            sound.AddTone(_ => frequency, time => GetVolume(time - startTime), waveform: 0.1f);
        }
        return sound.AddEcho(0.09f, 0.18f).ToSound("signal", peak: 0.3f);

        static float GetVolume(float time) => time < 0 ? 0 : 0.5f * MathF.Min(time * 120, 1) * MathF.Exp(-time * 7);
    }
}
