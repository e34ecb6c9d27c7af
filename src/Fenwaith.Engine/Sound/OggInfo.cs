using System.Buffers.Binary;
using System.IO;

namespace Fenwaith.Engine;

/// <summary>Format and length of an Ogg Vorbis file, read from its first and last bytes.</summary>
/// <param name="Frames">Number of samples per channel.</param>
internal readonly record struct OggInfo(int Channels, int Rate, long Frames)
{
    // Offsets in the header, in bytes.
    private const int ChannelsAt = 11, RateAt = 12;

    // Offset of the number of samples in the last page, in bytes.
    private const int FramesAt = 6;

    private const int HeaderBytes = 58, LongestPage = 65307;

    public static OggInfo Read(Stream file)
    {
        var first = ReadPart(file, from: 0, HeaderBytes);
        var last = ReadPart(file, from: Math.Max(0, file.Length - LongestPage), LongestPage);
        var (header, page) = (first.IndexOf("\u0001vorbis"u8), last.LastIndexOf("OggS"u8));
        if (header < 0 || page < 0) throw new InvalidDataException("This isn't a complete Ogg Vorbis file.");
        return new(
            first[header + ChannelsAt], BinaryPrimitives.ReadInt32LittleEndian(first[(header + RateAt)..]),
            BinaryPrimitives.ReadInt64LittleEndian(last[(page + FramesAt)..]));
    }

    private static ReadOnlySpan<byte> ReadPart(Stream file, long from, int atMost)
    {
        var part = new byte[Math.Min(atMost, file.Length - from)];
        file.Position = from;
        file.ReadExactly(part);
        return part;
    }
}
