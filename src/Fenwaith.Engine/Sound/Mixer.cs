using System.Threading;

namespace Fenwaith.Engine;

/// <summary>Mixes all sounds by distance and direction. The sound device reads the result on its own thread.</summary>
/// <remarks>A <see cref="Speaker"/> has voices; an <see cref="ActiveSound"/> mixes one of them.</remarks>
internal sealed class Mixer
{
    public const int SampleRate = 44100;
    private const int MaxVoices = 32;
    private const float MaxPitch = 16;

    /// <summary>Volume of sounds in the world. Leaves room for speech, and for many sounds at once.</summary>
    private const float WorldVolume = 0.5f;

    /// <summary>How much louder a sound from the side is in the nearer channel, from 0 to 1.</summary>
    private const float StereoWidth = 0.7f;

    private static readonly Comparison<PlayRequest> _loudestFirst =
        static (a, b) => (b.Left + b.Right).CompareTo(a.Left + a.Right);

    private readonly List<PlayRequest> _requests = [];

    /// <summary>Guards the active sounds, which the game's thread and the sound device's thread use.</summary>
    private readonly Lock _lock = new();

    // Twice the number of audible sounds, because sounds that are fading out still need to be mixed.
    private readonly ActiveSound[] _activeSounds =
        [.. Enumerable.Range(0, MaxVoices * 2).Select(static _ => new ActiveSound())];

    private readonly VolumeLimiter _limiter = new(); // only used by the sound device's thread

    /// <summary>Decides which sounds are heard now, and how loud they are. Called once per frame.</summary>
    public void Update(List<Speaker> speakers)
    {
        var listener = Scenes.MainCamera?.Node;
        _requests.Clear();
        foreach (var speaker in speakers)
        {
            if (speaker.IsMuted) continue;
            var (left, right) = GetVolume(speaker, listener);
            if (speaker.MainVoice is { } mainVoice) AddRequest(mainVoice, speaker, left, right, speaker.Loops);
            foreach (var voice in speaker.ExtraVoices) AddRequest(voice, speaker, left, right, loops: false);
        }
        if (_requests.Count > MaxVoices)
        {
            _requests.Sort(_loudestFirst);
            _requests.RemoveRange(MaxVoices, _requests.Count - MaxVoices);
        }
        lock (_lock) ApplyRequests();
    }

    private void AddRequest(Voice voice, Speaker speaker, float left, float right, bool loops)
    {
        left *= voice.Volume;
        right *= voice.Volume;
        var isValid = float.IsFinite(left + right + speaker.Pitch); // a single NaN would silence the mix permanently
        if (!isValid || left + right < ActiveSound.InaudibleVolume) return;
        if (voice.Sound.Samples.Length < 2) return; // not decoded yet
        var pitch = Math.Clamp(speaker.Pitch * voice.Pitch, 0, MaxPitch);
        var playbackRate = (double)pitch * voice.Sound.SampleRate / SampleRate;
        _requests.Add(new(voice, left, right, playbackRate, loops));
    }

    /// <summary>Returns the volumes of both channels, which decrease to 0 at the speaker's reach.</summary>
    private static (float Left, float Right) GetVolume(Speaker speaker, Node? listener)
    {
        var volume = speaker.Volume * Sounds.GetDuckedVolume(speaker) * Speaker.MasterVolume;
        if (speaker.Reach <= 0 || listener == null) return (volume, volume);
        var localPosition = listener.ToLocal(speaker.Node.Position);
        var distance = localPosition.Length();
        if (distance >= speaker.Reach) return (0, 0);

        const float falloff = 3; // how much faster the volume falls near the speaker than far away, as in reality
        var closeness = 1 - distance / speaker.Reach;
        volume *= WorldVolume * closeness * closeness / (1 + falloff * distance / speaker.Reach);
        // From -1 (left) to 1 (right). Within a metre, it approaches the middle.
        var pan = localPosition.X / MathF.Max(distance, 1) * StereoWidth;
        return (volume * MathF.Sqrt(1 - pan), volume * MathF.Sqrt(1 + pan));
    }

    /// <summary>Starts requested sounds and updates those that are already playing. All others fade out.</summary>
    private void ApplyRequests()
    {
        foreach (var activeSound in _activeSounds) activeSound.FadeOut(); // until it's requested again below
        foreach (ref readonly var request in CollectionsMarshal.AsSpan(_requests))
        {
            var activeSound = Find(request.Voice) ?? FindFree();
            if (activeSound == null) break;
            activeSound.Play(request);
        }
        foreach (var activeSound in _activeSounds) activeSound.FreeIfEnded();
    }

    private ActiveSound? FindFree() => Find(voice: null);

    private ActiveSound? Find(Voice? voice)
    {
        foreach (var activeSound in _activeSounds)
            if (activeSound.Voice == voice) return activeSound;
        return null;
    }

    /// <summary>Fills a buffer of the sound device, which calls this on its own thread.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (_lock)
            foreach (var activeSound in _activeSounds) activeSound.Mix(output);
        _limiter.Apply(output);
    }
}
