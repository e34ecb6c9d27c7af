using System.Buffers.Binary;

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
    internal float[] Samples { get; set; } = samples; // empty until the platform has decoded a recording

    /// <summary>Returns the file that still has to be decoded on the first call, and null after that.</summary>
    internal Stream? TakeEncodedFile()
    {
        var file = _encodedFile;
        _encodedFile = null;
        return file;
    }
}

/// <summary>Format and length of an Ogg Vorbis file, read from its first and last bytes.</summary>
/// <param name="Frames">Number of samples per channel.</param>
internal readonly record struct OggInfo(int Channels, int Rate, long Frames)
{
    // Offsets in the header, in bytes.
    private const int ChannelsOffset = 11, RateOffset = 12;

    // Offset of the number of samples in the last page, in bytes.
    private const int FramesOffset = 6;

    private const int HeaderBytes = 58, MaxPageBytes = 65307;

    public static OggInfo Read(Stream file)
    {
        var firstBytes = ReadPart(file, start: 0, HeaderBytes);
        var lastBytes = ReadPart(file, start: Math.Max(0, file.Length - MaxPageBytes), MaxPageBytes);
        var (headerIndex, pageIndex) = (firstBytes.IndexOf("\u0001vorbis"u8), lastBytes.LastIndexOf("OggS"u8));
        if (headerIndex < 0 || pageIndex < 0) throw new InvalidDataException("This isn't a complete Ogg Vorbis file.");
        var channels = firstBytes[headerIndex + ChannelsOffset];
        var rate = BinaryPrimitives.ReadInt32LittleEndian(firstBytes[(headerIndex + RateOffset)..]);
        var frames = BinaryPrimitives.ReadInt64LittleEndian(lastBytes[(pageIndex + FramesOffset)..]);
        return new(channels, rate, frames);
    }

    private static ReadOnlySpan<byte> ReadPart(Stream file, long start, int maxBytes)
    {
        var bytes = new byte[Math.Min(maxBytes, file.Length - start)];
        file.Position = start;
        file.ReadExactly(bytes);
        return bytes;
    }
}
