namespace Fenwaith.Engine;

/// <summary>A generated or recorded sound, with samples from -1 to 1.</summary>
/// <param name="channels">1 for mono, or 2 for alternating left and right samples.</param>
public sealed class Sound(string name, int rate, float[] samples, int channels = 1)
{
    private Stream? _encodedFile;

    /// <summary>Creates a sound from an Ogg Vorbis file, which is decoded when the sound is first played.</summary>
    public static Sound FromOggFile(string name, Stream file)
    {
        var info = OggInfo.Read(file);
        return new(name, info.Rate, [], info.Channels) { _encodedFile = file, Seconds = (float)info.Frames / info.Rate };
    }

    public string Name { get; } = name;
    public float Seconds { get; private init; } = (float)samples.Length / channels / rate;
    internal int SampleRate { get; } = rate;
    internal int Channels { get; } = channels;

    /// <summary>The samples, which are empty until a recording has been decoded.</summary>
    internal float[] Samples { get; set; } = samples;

    /// <summary>Returns the file that still has to be decoded on the first call, and null after that.</summary>
    internal Stream? TakeEncodedFile()
    {
        var file = _encodedFile;
        _encodedFile = null;
        return file;
    }
}
