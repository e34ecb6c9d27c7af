using System.Buffers.Binary;
using System.IO;

namespace Fenwaith.Engine;

/// <summary>What an Ogg Vorbis file tells about itself without being unpacked.</summary>
/// <param name="Frames">Samples of each channel.</param>
internal readonly record struct OggFacts(int Channels, int Rate, long Frames)
{
    private const int ChannelsAt = 11, RateAt = 12, FramesAt = 6; // from the beginning of the header and of the last page

    public static OggFacts Read(ReadOnlySpan<byte> file)
    {
        var (header, lastPage) = (file.IndexOf("\u0001vorbis"u8), file.LastIndexOf("OggS"u8));
        if (header < 0 || lastPage < header) throw new InvalidDataException("This is no whole Ogg Vorbis file.");
        return new(file[header + ChannelsAt], BinaryPrimitives.ReadInt32LittleEndian(file[(header + RateAt)..]),
            BinaryPrimitives.ReadInt64LittleEndian(file[(lastPage + FramesAt)..]));
    }
}
