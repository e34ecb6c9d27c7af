namespace Fenwaith.Engine;

/// <summary>A sound that should be audible in this frame.</summary>
/// <param name="PlaybackRate">Samples of the sound for each sample of the mix.</param>
internal readonly record struct PlayRequest(Voice Voice, float Left, float Right, double PlaybackRate, bool Loops);

/// <summary>A sound that is being mixed. Changes in its volume and pitch are smoothed to avoid clicks.</summary>
internal sealed class ActiveSound
{
    /// <summary>Sounds below this volume aren't mixed.</summary>
    public const float InaudibleVolume = 0.002f;

    /// <summary>Time constant for smoothing changes in volume.</summary>
    private const float VolumeSmoothingSeconds = 0.012f;

    /// <summary>Time constant for smoothing changes in pitch.</summary>
    private const float PitchSmoothingSeconds = 0.08f;

    /// <summary>A sound counts as new up to this playback position, and is then played from its very beginning.</summary>
    private const float NewSoundSeconds = 0.1f;

    private float[] _samples = [];
    private int _channels, _seekCount;
    private double _position, _playbackRate, _targetRate;
    private float _leftVolume, _rightVolume, _targetLeftVolume, _targetRightVolume;
    private bool _loops, _hasEnded;

    /// <summary>The voice that is heard, or null if this object is free for another one.</summary>
    public Voice? Voice { get; private set; }

    private bool IsFadingOut => _targetLeftVolume + _targetRightVolume == 0;

    /// <summary>Lets the sound fade out, unless <see cref="Play"/> is called for it before the next samples are mixed.</summary>
    public void FadeOut() => (_targetLeftVolume, _targetRightVolume) = (0, 0);

    /// <summary>Starts the requested sound, or updates it if it's already playing.</summary>
    public void Play(in PlayRequest request)
    {
        if (Voice != request.Voice) Begin(request);
        else if (_seekCount != request.Voice.SeekCount) Seek(request.Voice);
        (_targetLeftVolume, _targetRightVolume) = (request.Left, request.Right);
        (_targetRate, _loops) = (request.PlaybackRate, request.Loops);
    }

    private void Begin(in PlayRequest request)
    {
        Voice = request.Voice;
        (_samples, _channels) = (request.Voice.Sound.Samples, request.Voice.Sound.Channels);
        (_leftVolume, _rightVolume, _playbackRate) = (0, 0, request.PlaybackRate);
        Seek(request.Voice);
        if (request.Loops || request.Voice.SeekCount > 0 || request.Voice.PositionSeconds > NewSoundSeconds) return;
        // Start a new sound at its very beginning and at full volume. Otherwise, the attack of a shot would be lost, which is very short.
        (_position, _leftVolume, _rightVolume) = (0, request.Left, request.Right);
    }

    private void Seek(Voice voice) =>
        (_position, _seekCount, _hasEnded) = (voice.PositionSeconds * voice.Sound.SampleRate, voice.SeekCount, false);

    /// <summary>Frees the object if its sound has ended and is no longer requested.</summary>
    public void FreeIfEnded()
    {
        if (_hasEnded && IsFadingOut) Voice = null;
    }

    /// <summary>Adds the sound to a stereo buffer.</summary>
    public void Mix(Span<float> output)
    {
        if (Voice == null || _hasEnded) return;
        const float volumeStep = 1 / (VolumeSmoothingSeconds * Mixer.SampleRate);
        const float pitchStep = 1 / (PitchSmoothingSeconds * Mixer.SampleRate);
        var (samples, channels) = (_samples, _channels);
        var lastIndex = samples.Length / channels - 1;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (_position >= lastIndex)
            {
                _hasEnded = !_loops;
                if (_hasEnded) break;
                _position %= lastIndex;
            }
            _leftVolume += (_targetLeftVolume - _leftVolume) * volumeStep;
            _rightVolume += (_targetRightVolume - _rightVolume) * volumeStep;
            var index = (int)_position;
            var fraction = (float)(_position - index);
            var (left, right) = (index * channels, index * channels + channels - 1); // both are the same if the sound is mono
            output[i] += (samples[left] + (samples[left + channels] - samples[left]) * fraction) * _leftVolume;
            output[i + 1] += (samples[right] + (samples[right + channels] - samples[right]) * fraction) * _rightVolume;
            _position += _playbackRate;
            // The pitch changes gradually, like that of a real engine.
            _playbackRate += (_targetRate - _playbackRate) * pitchStep;
        }
        var isSilent = _hasEnded || _leftVolume + _rightVolume < InaudibleVolume;
        if (isSilent && IsFadingOut) Voice = null;
    }
}
