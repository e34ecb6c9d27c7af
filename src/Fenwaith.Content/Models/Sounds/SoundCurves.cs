namespace Fenwaith.Content;

/// <summary>
/// Curves for the frequencies (in hertz) and volumes of sounds: functions of the time in seconds. For example,
/// <c>FallTo(value: 50, startOffset: 70, rate: 30)</c> is a pitch that quickly falls from 120 to 50 Hz.
/// </summary>
internal static class SoundCurves
{
    // Frequencies of musical notes.
    public const float C5 = 523, E5 = 659, G5 = 784;

    public static Func<float, float> Steady(float value) => _ => value;

    /// <summary>Starts above a value and falls to it, quickly at first.</summary>
    /// <param name="startOffset">How far above the value it starts.</param>
    /// <param name="rate">How fast it falls: with 10, about a third of the offset is left after 0.1 s.</param>
    public static Func<float, float> FallTo(float value, float startOffset, float rate) =>
        time => value + startOffset * MathF.Exp(-time * rate);

    /// <summary>Changes evenly from the start, and then stays the same.</summary>
    /// <param name="rate">Changes per second: with 8, the change takes an eighth of a second.</param>
    public static Func<float, float> ChangeBy(float start, float change, float rate) => time => start + change * MathF.Min(time * rate, 1);

    /// <summary>Changes evenly for as long as the sound lasts.</summary>
    /// <param name="change">Change per second.</param>
    public static Func<float, float> Glide(float start, float change) => time => start + change * time;

    /// <summary>Changes quickly at first, and then more and more slowly.</summary>
    /// <param name="change">Change during the first second.</param>
    public static Func<float, float> SlowingGlide(float start, float change) => time => start + change * MathF.Sqrt(time);

    /// <summary>Rises and falls around a value.</summary>
    /// <param name="rate">Radians per second.</param>
    public static Func<float, float> Waver(float value, float range, float rate) => time => value + range * MathF.Sin(time * rate);

    /// <summary>A volume that is highest at the start.</summary>
    /// <param name="seconds">Time after which about a third of the volume is left.</param>
    public static Func<float, float> FadeOut(float seconds, float volume) => time => volume * MathF.Exp(-time / seconds);

    /// <summary>A volume that swells quickly and then fades out. Higher values make either happen faster.</summary>
    public static Func<float, float> Surge(float rise, float fade) => time => MathF.Min(time * rise, 1) * MathF.Exp(-time * fade);

    /// <summary>Silence, and then a sudden start that fades out like <see cref="FadeOut"/>.</summary>
    public static Func<float, float> Knock(float start, float seconds, float volume) =>
        time => volume * GetKnockVolume(time, start, seconds);

    public static Func<float, float> Knocks(params (float Start, float Seconds, float Volume)[] knocks) => time =>
    {
        var volume = 0f;
        foreach (var knock in knocks) volume += knock.Volume * GetKnockVolume(time, knock.Start, knock.Seconds);
        return volume;
    };

    /// <summary>A volume that rises from 0, and falls back to 0 at the end.</summary>
    public static Func<float, float> Swell(float seconds, float volume) => time => volume * GetSwellVolume(time, seconds);

    public static float GetKnockVolume(float time, float start, float seconds) =>
        time < start ? 0 : MathF.Exp(-(time - start) / seconds);

    public static float GetSwellVolume(float time, float seconds) =>
        time < 0 || time > seconds ? 0 : MathF.Sin(time / seconds * MathF.PI);
}
