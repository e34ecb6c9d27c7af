using System.IO;

namespace Fenwaith.Engine;

/// <summary>A sound as samples from -1 to 1, generated or recorded.</summary>
/// <param name="channels">1, or 2 with samples for left and right in turn.</param>
public sealed class Sound(string name, int rate, float[] samples, int channels = 1)
{
    private Stream? _encodedFile;

    /// <summary>Makes a sound from an Ogg Vorbis file. It is decoded when it's first played; until then only its length is known.</summary>
    public static Sound FromOggFile(string name, Stream file)
    {
        var facts = OggInfo.Read(file);
        return new(name, facts.Rate, [], facts.Channels) { _encodedFile = file, Seconds = (float)facts.Frames / facts.Rate };
    }

    public string Name { get; } = name;
    public float Seconds { get; private init; } = (float)samples.Length / channels / rate;
    internal int Rate { get; } = rate;
    internal int Channels { get; } = channels;

    /// <summary>Empty until a recording is decoded.</summary>
    internal float[] Samples { get; set; } = samples;

    /// <summary>Returns the undecoded file the first time, and null from then on.</summary>
    internal Stream? TakeEncodedFile()
    {
        var file = _encodedFile;
        _encodedFile = null;
        return file;
    }
}
