using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Mixes all that sounds by distance and side. The game says each frame what is to be heard and where it stands; the device's own thread
/// follows, with soft changes, so that nothing clicks.
/// </summary>
internal sealed unsafe class Mixer : IDisposable
{
    private const int Rate = 44100, MostVoices = 32;
    private const float SmoothSeconds = 0.012f, MostDrift = 0.12f;

    /// <summary>What the game wants: one entry for each voice in its frame.</summary>
    private struct Wish
    {
        public Voice Voice;
        public Sound Sound;
        public double Second;
        public float Left, Right, Pitch;
        public bool Loops;
    }

    /// <summary>What is being played.</summary>
    private sealed class Playing
    {
        public Voice? Voice;
        public float[] Samples = [];
        public double Place, Step;
        public float Left, Right, WantedLeft, WantedRight;
        public bool Loops;
    }

    private static readonly Comparison<Wish> _loudestFirst = static (a, b) => (b.Left + b.Right).CompareTo(a.Left + a.Right);
    private static Mixer? _active; // the device calls a plain function

    private readonly AudioStream _stream;
    private readonly Lock _lock = new();
    private readonly List<Wish> _wishes = [];
    private readonly Playing[] _playing = [.. Enumerable.Range(0, MostVoices * 2).Select(static _ => new Playing())];
    private float _level = 1;

    private Mixer()
    {
        _active = this;
        Raylib.SetAudioStreamBufferSizeDefault(1024);
        _stream = Raylib.LoadAudioStream(Rate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>None, with one line in the log, where there is no sound device.</summary>
    public static Mixer? Open()
    {
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady()) return new Mixer();
        Log.Warn("There is no sound device, so the game is silent. Connect one and start the game again to hear it.");
        return null;
    }

    public void Follow(List<Speaker> speakers)
    {
        var ear = Scenes.MainCamera?.Node;
        lock (_lock)
        {
            _wishes.Clear();
            foreach (var speaker in speakers)
            {
                if (speaker.IsMuted) continue;
                var (left, right) = Hear(speaker, ear);
                if (left + right < 0.002f) continue;
                if (speaker.Main is { } main) Add(main, speaker, left, right, speaker.Loops);
                foreach (var voice in speaker.Extra) Add(voice, speaker, left, right, loops: false);
            }
            if (_wishes.Count > MostVoices)
            {
                _wishes.Sort(_loudestFirst);
                _wishes.RemoveRange(MostVoices, _wishes.Count - MostVoices);
            }
            Match();
        }
    }

    private void Add(Voice voice, Speaker speaker, float left, float right, bool loops) =>
        _wishes.Add(new() { Voice = voice, Sound = voice.Sound, Second = voice.Second, Left = left * voice.Volume, Right = right * voice.Volume, Pitch = speaker.Pitch, Loops = loops });

    /// <summary>Strength on each side. It falls with the distance and is gone at the speaker's reach.</summary>
    private static (float Left, float Right) Hear(Speaker speaker, Node? ear)
    {
        var volume = speaker.Volume * Speaker.MasterVolume;
        if (speaker.Reach <= 0 || ear == null) return (volume, volume);
        var way = ear.ToLocal(speaker.Node.Position);
        var distance = way.Length();
        if (distance >= speaker.Reach) return (0, 0);
        var near = 1 - distance / speaker.Reach;
        volume *= near * near / (1 + 3 * distance / speaker.Reach);
        var side = distance < 1 ? way.X * 0.7f : way.X / distance * 0.7f;
        return (volume * MathF.Sqrt((1 - side) / 2) * 1.41f, volume * MathF.Sqrt((1 + side) / 2) * 1.41f);
    }

    /// <summary>Gives each wish its place among what plays; what nobody wants any more fades out.</summary>
    private void Match()
    {
        foreach (var playing in _playing) (playing.WantedLeft, playing.WantedRight) = (0, 0);
        foreach (ref var wish in CollectionsMarshal.AsSpan(_wishes))
        {
            var place = Find(wish.Voice) ?? Find(voice: null);
            if (place == null) return;
            if (place.Voice != wish.Voice)
            {
                (place.Voice, place.Samples, place.Left, place.Right) = (wish.Voice, wish.Sound.Samples, 0, 0);
                place.Place = wish.Second * wish.Sound.Rate;
            }
            else if (!wish.Loops && Math.Abs(place.Place / wish.Sound.Rate - wish.Second) > MostDrift) place.Place = wish.Second * wish.Sound.Rate;
            (place.WantedLeft, place.WantedRight, place.Loops) = (wish.Left, wish.Right, wish.Loops);
            place.Step = wish.Pitch * wish.Sound.Rate / Rate;
        }
    }

    private Playing? Find(Voice? voice)
    {
        foreach (var playing in _playing)
            if (playing.Voice == voice) return playing;
        return null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames) => _active?.Mix(new Span<float>(buffer, (int)frames * 2));

    private void Mix(Span<float> output)
    {
        output.Clear();
        lock (_lock)
            foreach (var playing in _playing)
                if (playing.Voice != null) Mix(playing, output);
        Limit(output);
    }

    private static void Mix(Playing playing, Span<float> output)
    {
        const float follow = 1 / (SmoothSeconds * Rate);
        var samples = playing.Samples;
        for (var i = 0; i < output.Length; i += 2)
        {
            playing.Left += (playing.WantedLeft - playing.Left) * follow;
            playing.Right += (playing.WantedRight - playing.Right) * follow;
            if (playing.Place >= samples.Length - 1)
            {
                if (!playing.Loops)
                {
                    playing.Voice = null;
                    return;
                }
                playing.Place -= samples.Length - 1;
            }
            var (whole, part) = ((int)playing.Place, (float)(playing.Place - (int)playing.Place));
            var sample = samples[whole] + (samples[whole + 1] - samples[whole]) * part;
            output[i] += sample * playing.Left;
            output[i + 1] += sample * playing.Right;
            playing.Place += playing.Step;
        }
        if (playing.WantedLeft + playing.WantedRight == 0 && playing.Left + playing.Right < 0.001f) playing.Voice = null;
    }

    /// <summary>Turns the whole mix down for a moment when it would grow too loud, instead of cutting its tops.</summary>
    private void Limit(Span<float> output)
    {
        const float loudest = 0.95f, recovery = 1 / (0.3f * Rate);
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = MathF.Max(MathF.Abs(output[i]), MathF.Abs(output[i + 1]));
            _level = MathF.Min(_level + (1 - _level) * recovery, peak > loudest ? loudest / peak : 1);
            output[i] *= _level;
            output[i + 1] *= _level;
        }
    }

    public void Dispose()
    {
        Raylib.StopAudioStream(_stream);
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
        _active = null;
    }
}
