using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Mixes all sounds according to their distance and direction. The game updates the audible sounds once per frame. The sound device reads
/// samples on its own thread, where changes in volume and pitch are smoothed to avoid clicks.
/// </summary>
internal sealed class Mixer
{
    public const int Rate = 44100;
    private const int MaxVoices = 32;
    private const float MaxPitch = 16;

    /// <summary>Sounds below this volume aren't mixed.</summary>
    private const float InaudibleVolume = 0.002f;

    /// <summary>Time constant for smoothing changes in volume.</summary>
    private const float SmoothSeconds = 0.012f;

    /// <summary>Time constant for smoothing changes in pitch.</summary>
    private const float GlideSeconds = 0.08f;

    /// <summary>Up to this position, a sound counts as new and is played from its very beginning.</summary>
    private const float JustBegunSeconds = 0.1f;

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
        public float Left, Right, TargetLeft, TargetRight;
        public int SeekCount;
        public bool Loops, IsOver;
    }

    private static readonly Comparison<PlayRequest> _loudestFirst = static (a, b) => (b.Left + b.Right).CompareTo(a.Left + a.Right);

    private readonly Lock _lock = new();
    private readonly List<PlayRequest> _requests = [];
    // Twice as many as can be audible, to leave room for sounds that fade out.
    private readonly ActiveSound[] _playing = [.. Enumerable.Range(0, MaxVoices * 2).Select(static _ => new ActiveSound())];
    private float _limiterGain = 1;

    /// <summary>Sets which sounds are audible from now on.</summary>
    public void Update(List<Speaker> speakers)
    {
        var ear = Scenes.MainCamera?.Node;
        _requests.Clear();
        foreach (var speaker in speakers)
        {
            if (speaker.IsMuted) continue;
            var (left, right) = FindVolume(speaker, ear);
            if (speaker.Main is { } main) Add(main, speaker, left, right, speaker.Loops);
            foreach (var voice in speaker.Extra) Add(voice, speaker, left, right, loops: false);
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
        _requests.Add(new(voice, left, right, (double)pitch * voice.Sound.Rate / Rate, loops));
    }

    /// <summary>Returns the volumes of the left and right channel. They decrease with distance, down to 0 at the speaker's reach.</summary>
    private static (float Left, float Right) FindVolume(Speaker speaker, Node? ear)
    {
        var volume = speaker.Volume * Sounds.DuckedVolume(speaker) * Speaker.MasterVolume;
        if (speaker.Reach <= 0 || ear == null) return (volume, volume);
        var way = ear.ToLocal(speaker.Node.Position);
        var distance = way.Length();
        if (distance >= speaker.Reach) return (0, 0);
        var near = 1 - distance / speaker.Reach;
        volume *= WorldVolume * near * near / (1 + 3 * distance / speaker.Reach);
        var side = way.X / MathF.Max(distance, 1) * 0.7f;
        return (volume * MathF.Sqrt(1 - side), volume * MathF.Sqrt(1 + side));
    }

    /// <summary>Starts requested sounds and updates those that are already playing. All others fade out.</summary>
    private void ApplyRequests()
    {
        foreach (var playing in _playing) (playing.TargetLeft, playing.TargetRight) = (0, 0);
        foreach (ref readonly var wish in CollectionsMarshal.AsSpan(_requests))
        {
            var place = Find(wish.Voice) ?? Find(voice: null);
            if (place == null) break;
            if (place.Voice != wish.Voice) Begin(place, wish);
            else if (place.SeekCount != wish.Voice.SeekCount) Seek(place, wish.Voice);
            (place.TargetLeft, place.TargetRight, place.TargetRate, place.Loops) =
                (wish.Left, wish.Right, wish.PlaybackRate, wish.Loops);
        }
        foreach (var playing in _playing)
            if (playing.IsOver && playing.TargetLeft + playing.TargetRight == 0) playing.Voice = null;
    }

    private static void Begin(ActiveSound place, in PlayRequest wish)
    {
        (place.Voice, place.Samples, place.Left, place.Right) = (wish.Voice, wish.Voice.Sound.Samples, 0, 0);
        (place.Channels, place.PlaybackRate) = (wish.Voice.Sound.Channels, wish.PlaybackRate);
        Seek(place, wish.Voice);
        if (wish.Loops || wish.Voice.SeekCount > 0 || wish.Voice.PositionSeconds > JustBegunSeconds) return;
        // The attack of a shot lasts only a hundredth of a second. So a new sound starts at its very beginning and at full volume.
        (place.Position, place.Left, place.Right) = (0, wish.Left, wish.Right);
    }

    private static void Seek(ActiveSound place, Voice voice) =>
        (place.Position, place.SeekCount, place.IsOver) =
            (voice.PositionSeconds * voice.Sound.Rate, voice.SeekCount, false);

    private ActiveSound? Find(Voice? voice)
    {
        foreach (var playing in _playing)
            if (playing.Voice == voice) return playing;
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
            foreach (var playing in _playing)
                if (playing.Voice != null && !playing.IsOver) Mix(playing, output);
        Limit(output);
    }

    private static void Mix(ActiveSound playing, Span<float> output)
    {
        const float follow = 1 / (SmoothSeconds * Rate), glide = 1 / (GlideSeconds * Rate);
        var (samples, channels) = (playing.Samples, playing.Channels);
        var last = samples.Length / channels - 1;
        for (var i = 0; i < output.Length; i += 2)
        {
            if (playing.Position >= last)
            {
                playing.IsOver = !playing.Loops;
                if (playing.IsOver) break;
                playing.Position %= last;
            }
            playing.Left += (playing.TargetLeft - playing.Left) * follow;
            playing.Right += (playing.TargetRight - playing.Right) * follow;
            var whole = (int)playing.Position;
            var part = (float)(playing.Position - whole);
            var (left, right) = (whole * channels, whole * channels + channels - 1); // the same index if the sound is mono
            output[i] += (samples[left] + (samples[left + channels] - samples[left]) * part) * playing.Left;
            output[i + 1] += (samples[right] + (samples[right + channels] - samples[right]) * part) * playing.Right;
            playing.Position += playing.PlaybackRate;
            // The pitch changes gradually, like that of a real engine.
            playing.PlaybackRate += (playing.TargetRate - playing.PlaybackRate) * glide;
        }
        var isSilent = playing.IsOver || playing.Left + playing.Right < InaudibleVolume;
        if (isSilent && playing.TargetLeft + playing.TargetRight == 0) playing.Voice = null;
    }

    /// <summary>A limiter: briefly lowers the volume of the whole mix when it gets too loud, instead of clipping it.</summary>
    private void Limit(Span<float> output)
    {
        const float loudest = 0.8f, recovery = 1 / (0.3f * Rate);
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = MathF.Max(MathF.Abs(output[i]), MathF.Abs(output[i + 1]));
            _limiterGain = MathF.Min(_limiterGain + (1 - _limiterGain) * recovery, peak > loudest ? loudest / peak : 1);
            output[i] *= _limiterGain;
            output[i + 1] *= _limiterGain;
        }
    }
}
