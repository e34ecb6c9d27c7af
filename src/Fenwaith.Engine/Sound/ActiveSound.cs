namespace Fenwaith.Engine;

/// <summary>A sound that is being mixed. Changes in its volume and pitch are smoothed to avoid clicks.</summary>
/// <remarks>
/// In each frame, the mixer calls FadeOut, Play if the sound is still requested, and FreeIfEnded. In between, the sound
/// device calls Mix. A sound that has ended is kept for as long as it is requested, or it would start again.
/// </remarks>
internal sealed class ActiveSound
{
    public const float InaudibleVolume = 0.002f;

    private const float VolumeSmoothingSeconds = 0.012f; // time constant for smoothing changes in volume
    private const float PitchSmoothingSeconds = 0.08f; // time constant for smoothing changes in pitch

    /// <summary>Up to this playback position, a sound is new, and is played from its beginning.</summary>
    private const float NewSoundSeconds = 0.1f;

    private float[] _samples = [];
    private int _channels;

    /// <summary>The voice's <see cref="Voice.SeekCount"/> when its position was last taken over.</summary>
    private int _seekCount;

    private double _position; // playback position in samples per channel; the sound is interpolated between two of them

    // The current values, which gradually approach those that were last requested.
    private double _playbackRate, _targetRate;
    private float _leftVolume, _rightVolume, _targetLeftVolume, _targetRightVolume;
    private bool _loops, _hasEnded;

    public Voice? Voice { get; private set; } // the voice that is heard, or null if this object is free for another one

    private bool IsFadingOut => _targetLeftVolume + _targetRightVolume == 0;

    /// <summary>Lets the sound fade out, unless <see cref="Play"/> is called before the next mix.</summary>
    public void FadeOut() => (_targetLeftVolume, _targetRightVolume) = (0, 0);

    /// <summary>Starts a requested sound, or updates it if it is already playing.</summary>
    public void Play(in PlayRequest request)
    {
        if (Voice != request.Voice) Begin(request);
        else if (_seekCount != request.Voice.SeekCount) Seek(request.Voice);
        _targetLeftVolume = request.Left;
        _targetRightVolume = request.Right;
        _targetRate = request.PlaybackRate;
        _loops = request.Loops;
    }

    private void Begin(in PlayRequest request)
    {
        var voice = request.Voice;
        Voice = voice;
        _samples = voice.Sound.Samples;
        _channels = voice.Sound.Channels;
        _playbackRate = request.PlaybackRate;
        _leftVolume = _rightVolume = 0;
        Seek(voice);
        var isNewOneShot = !request.Loops && voice.SeekCount == 0 && voice.PositionSeconds <= NewSoundSeconds;
        if (!isNewOneShot) return;
        // Start at the very beginning and at full volume, or the short attack of a shot would be lost.
        _position = 0;
        _leftVolume = request.Left;
        _rightVolume = request.Right;
    }

    private void Seek(Voice voice)
    {
        _position = voice.PositionSeconds * voice.Sound.SampleRate;
        _seekCount = voice.SeekCount;
        _hasEnded = false;
    }

    /// <summary>Frees this object for another sound if its own has ended and is no longer requested.</summary>
    public void FreeIfEnded()
    {
        if (_hasEnded && IsFadingOut) Voice = null;
    }

    /// <summary>Adds the sound to the output, in which left and right samples alternate.</summary>
    public void Mix(Span<float> output)
    {
        if (Voice == null || _hasEnded) return;
        // The fraction of the remaining difference by which volume and pitch change with each sample.
        const float volumeSmoothing = 1 / (VolumeSmoothingSeconds * Mixer.SampleRate);
        const float pitchSmoothing = 1 / (PitchSmoothingSeconds * Mixer.SampleRate);
        var (samples, channels) = (_samples, _channels); // faster than reading the fields for each sample
        var lastFrame = samples.Length / channels - 1; // here, a frame is one sample for each channel
        for (var i = 0; i < output.Length; i += 2)
        {
            if (_position >= lastFrame)
            {
                _hasEnded = !_loops;
                if (_hasEnded) break;
                _position %= lastFrame;
            }

            _leftVolume += (_targetLeftVolume - _leftVolume) * volumeSmoothing;
            _rightVolume += (_targetRightVolume - _rightVolume) * volumeSmoothing;

            var frame = (int)_position;
            var fraction = (float)(_position - frame);
            var leftIndex = frame * channels;
            var rightIndex = leftIndex + channels - 1; // the same if the sound is mono
            output[i] += Interpolate(samples[leftIndex], samples[leftIndex + channels], fraction) * _leftVolume;
            output[i + 1] += Interpolate(samples[rightIndex], samples[rightIndex + channels], fraction) * _rightVolume;

            _position += _playbackRate;
            // The pitch changes gradually, like that of a real engine.
            _playbackRate += (_targetRate - _playbackRate) * pitchSmoothing;
        }
        var isSilent = _hasEnded || _leftVolume + _rightVolume < InaudibleVolume;
        if (isSilent && IsFadingOut) Voice = null;
    }

    private static float Interpolate(float sample, float nextSample, float fraction) =>
        sample + (nextSample - sample) * fraction;
}
