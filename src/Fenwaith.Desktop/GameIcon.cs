using System.Buffers.Binary;

/// <summary>The game's icon, which on Windows is also embedded in the executable.</summary>
internal static class GameIcon
{
    // An .ico file begins with a header, whose last field is the number of images. An entry for each image follows, with its size and its
    // position in the file.
    private const int HeaderBytes = 6, CountOffset = 4;
    private const int EntryBytes = 16, ImageSizeOffset = 8, ImageStartOffset = 12;

    /// <summary>The icon in several sizes as PNG files, smallest first. The last one has 256 x 256 pixels.</summary>
    public static IReadOnlyList<byte[]> Images { get; } = ReadImages();

    private static byte[][] ReadImages()
    {
        using var stream = typeof(GameIcon).Assembly.GetManifestResourceStream("icon")!;
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        var images = new byte[BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(CountOffset))][];
        for (var i = 0; i < images.Length; i++)
        {
            var entry = file.AsSpan(HeaderBytes + i * EntryBytes, EntryBytes);
            var imageSize = BinaryPrimitives.ReadInt32LittleEndian(entry[ImageSizeOffset..]);
            var imageStart = BinaryPrimitives.ReadInt32LittleEndian(entry[ImageStartOffset..]);
            images[i] = file.AsSpan(imageStart, imageSize).ToArray();
        }
        return images;
    }
}
