using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Mixes all sounds according to their distance and direction. The game updates the audible sounds once per frame. The sound device reads
/// samples on its own thread, where changes in volume and pitch are smoothed to avoid clicks.
/// </summary>
internal sealed class Mixer
{
    public const int SampleRate = 44100;
    private const int MaxVoices = 32;
    private const float MaxPitch = 16;

    /// <summary>Sounds below this volume aren't mixed.</summary>
    private const float InaudibleVolume = 0.002f;

    /// <summary>Time constant for smoothing changes in volume.</summary>
    private const float VolumeSmoothingSeconds = 0.012f;

    /// <summary>Time constant for smoothing changes in pitch.</summary>
    private const float PitchSmoothingSeconds = 0.08f;

    /// <summary>A sound counts as new up to this playback position, and is then played from its very beginning.</summary>
    private const float NewSoundSeconds = 0.1f;

    /// <summary>
    /// Volume of sounds with a position in the world. Leaves headroom for speech, interface sounds, and many sounds at once.
    /// </summary>
    private const float WorldVolume = 0.5f;

    /// <summary>A sound that should be audible in this frame.</summary>
    private readonly record struct PlayRequest(Voice Voice, float Left, float Right, double PlaybackRate, bool Loops);

    /// <summary>A sound that is being mixed.</summary>
    private sealed class ActiveSound
    {
        public Voice? Voice;
        public float[] Samples = [];
        public int Channels;
        public double Position, PlaybackRate, TargetRate;
        public float LeftVolume, RightVolume, TargetLeftVolume, TargetRightVolume;
        public int SeekCount;
        public bool Loops, HasEnded;
    }

    private static readonly Comparison<PlayRequest> _loudestFirst = static (a, b) => (b.Left + b.Right).CompareTo(a.Left + a.Right);

    private readonly Lock _lock = new();
    private readonly List<PlayRequest> _requests = [];
    // Twice the number of audible sounds, because sounds that are fading out still need to be mixed.
    private readonly ActiveSound[] _activeSounds = [.. Enumerable.Range(0, MaxVoices * 2).Select(static _ => new ActiveSound())];
    private float _limiterGain = 1;

    /// <summary>Sets which sounds are audible from now on.</summary>
    public void Update(List<Speaker> speakers)
    {
        var listener = Scenes.MainCamera?.Node;
        _requests.Clear();
        foreach (var speaker in speakers)
        {
            if (speaker.IsMuted) continue;
            var (left, right) = GetVolume(speaker, listener);
            if (speaker.MainVoice is { } mainVoice) Add(mainVoice, speaker, left, right, speaker.Loops);
            foreach (var voice in speaker.ExtraVoices) Add(voice, speaker, left, right, loops: false);
        }
        if (_requests.Count > MaxVoices)
        {
            _requests.Sort(_loudestFirst);
            _requests.RemoveRange(MaxVoices, _requests.Count - MaxVoices);
        }
        lock (_lock) ApplyRequests();
    }

    private void Add(Voice voice, Speaker speaker, float left, float right, bool loops)
    {
        (left, right) = (left * voice.Volume, right * voice.Volume);
        // Skip invalid values, because a single NaN would silence the mix permanently.
        if (!(left + right >= InaudibleVolume) || !float.IsFinite(left + right + speaker.Pitch) || voice.Sound.Samples.Length < 2) return;
        var pitch = Math.Clamp(speaker.Pitch * voice.Pitch, 0, MaxPitch);
        _requests.Add(new(voice, left, right, (double)pitch * voice.Sound.SampleRate / SampleRate, loops));
    }

    /// <summary>Returns the volumes of the left and right channel. They decrease with distance, down to 0 at the speaker's reach.</summary>
    private static (float Left, float Right) GetVolume(Speaker speaker, Node? listener)
    {
        var volume = speaker.Volume * Sounds.GetDuckedVolume(speaker) * Speaker.MasterVolume;
        if (speaker.Reach <= 0 || listener == null) return (volume, volume);
        var localPosition = listener.ToLocal(speaker.Node.Position);
        var distance = localPosition.Length();
        if (distance >= speaker.Reach) return (0, 0);
        var closeness = 1 - distance / speaker.Reach;
        volume *= WorldVolume * closeness * closeness / (1 + 3 * distance / speaker.Reach);
        var pan = localPosition.X / MathF.Max(distance, 1) * 0.7f;
        return (volume * MathF.Sqrt(1 - pan), volume * MathF.Sqrt(1 + pan));
    }

    /// <summary>Starts requested sounds and updates those that are already playing. All others fade out.</summary>
    private void ApplyRequests()
    {
        foreach (var activeSound in _activeSounds) (activeSound.TargetLeftVolume, activeSound.TargetRightVolume) = (0, 0);
        foreach (ref readonly var request in CollectionsMarshal.AsSpan(_requests))
        {
            var activeSound = Find(request.Voice) ?? Find(voice: null);
            if (activeSound == null) break;
            if (activeSound.Voice != request.Voice) Begin(activeSound, request);
            else if (activeSound.SeekCount != request.Voice.SeekCount) Seek(activeSound, request.Voice);
            (activeSound.TargetLeftVolume, activeSound.TargetRightVolume, activeSound.TargetRate, activeSound.Loops) =
                (request.Left, request.Right, request.PlaybackRate, request.Loops);
        }
        foreach (var activeSound in _activeSounds)
            if (activeSound.HasEnded && activeSound.TargetLeftVolume + activeSound.TargetRightVolume == 0) activeSound.Voice = null;
    }

    private static void Begin(ActiveSound activeSound, in PlayRequest request)
    {
        (activeSound.Voice, activeSound.Samples, activeSound.LeftVolume, activeSound.RightVolume) =
            (request.Voice, request.Voice.Sound.Samples, 0, 0);
        (activeSound.Channels, activeSound.PlaybackRate) = (request.Voice.Sound.Channels, request.PlaybackRate);
        Seek(activeSound, request.Voice);
        if (request.Loops || request.Voice.SeekCount > 0 || request.Voice.PositionSeconds > NewSoundSeconds) return;
        // Start a new sound at its very beginning and at full volume. Otherwise, the attack of a shot would be lost, which is very short.
        (activeSound.Position, activeSound.LeftVolume, activeSound.RightVolume) = (0, request.Left, request.Right);
    }

    private static void Seek(ActiveSound activeSound, Voice voice) =>
        (activeSound.Position, activeSound.SeekCount, activeSound.HasEnded) =
            (voice.PositionSeconds * voice.Sound.SampleRate, voice.SeekCount, false);

    private ActiveSound? Find(Voice? voice)
    {
        foreach (var activeSound in _activeSounds)
            if (activeSound.Voice == voice) return activeSound;
        return null;
    }

    /// <summary>
    /// Fills a stereo buffer with alternating left and right samples. Peaks are limited to 0.8, because the actual signal can rise higher
    /// between two samples.
    /// </summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (_lock)
            foreach (var activeSound in _activeSounds)
                if (activeSound.Voice != null && !activeSound.HasEnded) Mix(activeSound, output);
        LimitVolume(output);
    }

    private static void Mix(ActiveSound activeSound, Span<float> output)
    {
        const float volumeStep = 1 / (VolumeSmoothingSeconds * SampleRate), pitchStep = 1 / (PitchSmoothingSeconds * SampleRate);
        var (samples, channels) = (activeSound.Samples, activeSound.Channels);
        var lastIndex = samples.Length / channels - 1;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (activeSound.Position >= lastIndex)
            {
                activeSound.HasEnded = !activeSound.Loops;
                if (activeSound.HasEnded) break;
                activeSound.Position %= lastIndex;
            }
            activeSound.LeftVolume += (activeSound.TargetLeftVolume - activeSound.LeftVolume) * volumeStep;
            activeSound.RightVolume += (activeSound.TargetRightVolume - activeSound.RightVolume) * volumeStep;
            var index = (int)activeSound.Position;
            var fraction = (float)(activeSound.Position - index);
            var (left, right) = (index * channels, index * channels + channels - 1); // both are the same if the sound is mono
            output[i] += (samples[left] + (samples[left + channels] - samples[left]) * fraction) * activeSound.LeftVolume;
            output[i + 1] += (samples[right] + (samples[right + channels] - samples[right]) * fraction) * activeSound.RightVolume;
            activeSound.Position += activeSound.PlaybackRate;
            // The pitch changes gradually, like that of a real engine.
            activeSound.PlaybackRate += (activeSound.TargetRate - activeSound.PlaybackRate) * pitchStep;
        }
        var isSilent = activeSound.HasEnded || activeSound.LeftVolume + activeSound.RightVolume < InaudibleVolume;
        if (isSilent && activeSound.TargetLeftVolume + activeSound.TargetRightVolume == 0) activeSound.Voice = null;
    }

    /// <summary>A limiter: briefly lowers the volume of the whole mix when it gets too loud, instead of clipping it.</summary>
    private void LimitVolume(Span<float> output)
    {
        const float maxPeak = 0.8f, recoveryRate = 1 / (0.3f * SampleRate);
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = MathF.Max(MathF.Abs(output[i]), MathF.Abs(output[i + 1]));
            _limiterGain = MathF.Min(_limiterGain + (1 - _limiterGain) * recoveryRate, peak > maxPeak ? maxPeak / peak : 1);
            output[i] *= _limiterGain;
            output[i + 1] *= _limiterGain;
        }
    }
}
