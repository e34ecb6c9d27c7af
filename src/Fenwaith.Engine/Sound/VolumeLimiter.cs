namespace Fenwaith.Engine;

/// <summary>Briefly lowers the volume of a stereo signal when it gets too loud, instead of clipping it.</summary>
internal sealed class VolumeLimiter
{
    /// <summary>Maximum level of the output. The signal can rise higher between two samples.</summary>
    private const float MaxPeak = 0.8f;
    private const float RecoverySeconds = 0.3f; // time constant for the volume to recover after the signal was too loud

    private float _gain = 1; // the factor by which the volume is currently lowered

    /// <param name="samples">Samples of the left and the right channel in turn.</param>
    public void Apply(Span<float> samples)
    {
        const float recoveryRate = 1 / (RecoverySeconds * Mixer.SampleRate);
        for (var i = 0; i < samples.Length; i += 2)
        {
            var peak = MathF.Max(MathF.Abs(samples[i]), MathF.Abs(samples[i + 1]));
            var recoveredGain = _gain + (1 - _gain) * recoveryRate;
            _gain = MathF.Min(recoveredGain, peak > MaxPeak ? MaxPeak / peak : 1);
            samples[i] *= _gain;
            samples[i + 1] *= _gain;
        }
    }
}
