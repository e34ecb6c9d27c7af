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

    /// <summary>
    /// Volume of sounds with a position in the world. Leaves headroom for speech, interface sounds, and many sounds at once.
    /// </summary>
    private const float WorldVolume = 0.5f;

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
        if (!(left + right >= ActiveSound.InaudibleVolume) || !float.IsFinite(left + right + speaker.Pitch)) return;
        if (voice.Sound.Samples.Length < 2) return;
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
        foreach (var activeSound in _activeSounds) activeSound.FadeOut();
        foreach (ref readonly var request in CollectionsMarshal.AsSpan(_requests))
        {
            var activeSound = Find(request.Voice) ?? Find(voice: null);
            if (activeSound == null) break;
            activeSound.Play(request);
        }
        foreach (var activeSound in _activeSounds) activeSound.FreeIfEnded();
    }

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
            foreach (var activeSound in _activeSounds) activeSound.Mix(output);
        LimitVolume(output);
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
