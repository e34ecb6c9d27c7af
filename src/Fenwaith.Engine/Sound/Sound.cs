using System.IO;

namespace Fenwaith.Engine;

/// <summary>Samples from -1 to 1, made in code or read from a recording.</summary>
/// <param name="channels">1, or 2 with the samples for left and right in turn.</param>
public sealed class Sound(string name, int rate, float[] samples, int channels = 1)
{
    private Stream? _packed;

    /// <summary>A recording in Ogg Vorbis. Whoever plays it reads and unpacks the file; until then only its length is known.</summary>
    public static Sound Recorded(string name, Stream file)
    {
        var facts = OggFacts.Read(file);
        return new(name, facts.Rate, [], facts.Channels) { _packed = file, Seconds = (float)facts.Frames / facts.Rate };
    }

    public string Name { get; } = name;
    public float Seconds { get; private init; } = (float)samples.Length / channels / rate;
    internal int Rate { get; } = rate;
    internal int Channels { get; } = channels;

    /// <summary>None while a recording is still packed.</summary>
    internal float[] Samples { get; set; } = samples;

    /// <summary>Gives the file away to the one who unpacks it.</summary>
    internal Stream? TakePacked()
    {
        var file = _packed;
        _packed = null;
        return file;
    }
}
