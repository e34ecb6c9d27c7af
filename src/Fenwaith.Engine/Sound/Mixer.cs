using System.Runtime.InteropServices;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>
/// Mixes all sounds by distance and direction. The game says once per frame what can be heard. The sound device asks for samples on its own
/// thread, where all changes are smoothed, so that nothing clicks.
/// </summary>
internal sealed class Mixer
{
    public const int Rate = 44100;
    private const int MaxVoices = 32;
    private const float SmoothSeconds = 0.012f, GlideSeconds = 0.08f, JustBegunSeconds = 0.1f, MaxPitch = 16, InaudibleVolume = 0.002f;

    /// <summary>
    /// Volume of sounds that have a place in the world. It leaves room for speech, for interface sounds, and for many sounds at once.
    /// </summary>
    private const float WorldVolume = 0.5f;

    /// <summary>A sound that should be heard in this frame.</summary>
    private readonly record struct PlayRequest(Voice Voice, float Left, float Right, double Step, bool Loops);

    /// <summary>A sound that is being mixed.</summary>
    private sealed class ActiveSound
    {
        public Voice? Voice;
        public float[] Samples = [];
        public int Channels;
        public double Position, Step, TargetStep;
        public float Left, Right, TargetLeft, TargetRight;
        public int SeekCount;
        public bool Loops, IsOver;
    }

    private static readonly Comparison<PlayRequest> _loudestFirst = static (a, b) => (b.Left + b.Right).CompareTo(a.Left + a.Right);

    private readonly Lock _lock = new();
    private readonly List<PlayRequest> _requests = [];
    private readonly ActiveSound[] _playing = [.. Enumerable.Range(0, MaxVoices * 2).Select(static _ => new ActiveSound())]; // half for fading out
    private float _limiterGain = 1;

    /// <summary>Sets what is heard from now on.</summary>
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
        // A single NaN would silence the whole mix for good.
        if (!(left + right >= InaudibleVolume) || !float.IsFinite(left + right + speaker.Pitch) || voice.Sound.Samples.Length < 2) return;
        var pitch = Math.Clamp(speaker.Pitch * voice.Pitch, 0, MaxPitch);
        _requests.Add(new(voice, left, right, (double)pitch * voice.Sound.Rate / Rate, loops));
    }

    /// <summary>Volume on each side. It falls with the distance, and reaches 0 at the speaker's reach.</summary>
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

    /// <summary>Starts the sounds that should be heard and updates those that play. All others fade out.</summary>
    private void ApplyRequests()
    {
        foreach (var playing in _playing) (playing.TargetLeft, playing.TargetRight) = (0, 0);
        foreach (ref readonly var wish in CollectionsMarshal.AsSpan(_requests))
        {
            var place = Find(wish.Voice) ?? Find(voice: null);
            if (place == null) break;
            if (place.Voice != wish.Voice) Begin(place, wish);
            else if (place.SeekCount != wish.Voice.SeekCount) Seek(place, wish.Voice);
            (place.TargetLeft, place.TargetRight, place.TargetStep, place.Loops) = (wish.Left, wish.Right, wish.Step, wish.Loops);
        }
        foreach (var playing in _playing)
            if (playing.IsOver && playing.TargetLeft + playing.TargetRight == 0) playing.Voice = null;
    }

    private static void Begin(ActiveSound place, in PlayRequest wish)
    {
        (place.Voice, place.Samples, place.Left, place.Right) = (wish.Voice, wish.Voice.Sound.Samples, 0, 0);
        (place.Channels, place.Step) = (wish.Voice.Sound.Channels, wish.Step);
        Seek(place, wish.Voice);
        if (wish.Loops || wish.Voice.SeekCount > 0 || wish.Voice.PositionSeconds > JustBegunSeconds) return;
        // The first hundredth of a second makes a shot, so it's neither skipped because a frame has passed, nor faded in.
        (place.Position, place.Left, place.Right) = (0, wish.Left, wish.Right);
    }

    private static void Seek(ActiveSound place, Voice voice) =>
        (place.Position, place.SeekCount, place.IsOver) = (voice.PositionSeconds * voice.Sound.Rate, voice.SeekCount, false);

    private ActiveSound? Find(Voice? voice)
    {
        foreach (var playing in _playing)
            if (playing.Voice == voice) return playing;
        return null;
    }

    /// <summary>
    /// Fills a stereo buffer, left and right in turn. Samples stay below 0.8, since the real wave can rise higher between two of them.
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
            var (left, right) = (whole * channels, whole * channels + channels - 1); // the same sample in a mono sound
            output[i] += (samples[left] + (samples[left + channels] - samples[left]) * part) * playing.Left;
            output[i + 1] += (samples[right] + (samples[right + channels] - samples[right]) * part) * playing.Right;
            playing.Position += playing.Step;
            playing.Step += (playing.TargetStep - playing.Step) * glide; // an engine revs up, it doesn't leap
        }
        var isSilent = playing.IsOver || playing.Left + playing.Right < InaudibleVolume;
        if (isSilent && playing.TargetLeft + playing.TargetRight == 0) playing.Voice = null;
    }

    /// <summary>A limiter: turns the whole mix down for a moment when it gets too loud, instead of clipping it.</summary>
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
