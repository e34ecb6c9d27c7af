using System.Buffers.Binary;

/// <summary>The game's icon, which on Windows is also embedded in the executable.</summary>
internal static class GameIcon
{
    /// <summary>The icon in several sizes as PNG files, smallest first.</summary>
    public static IReadOnlyList<byte[]> Images { get; } = ReadImages();

    private static byte[][] ReadImages()
    {
        using var file = typeof(GameIcon).Assembly.GetManifestResourceStream("icon")!;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        var images = new byte[BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(4))][];
        for (var i = 0; i < images.Length; i++)
        {
            var entry = bytes.AsSpan(6 + i * 16, 16);
            var imageSize = BinaryPrimitives.ReadInt32LittleEndian(entry[8..]);
            var imageStart = BinaryPrimitives.ReadInt32LittleEndian(entry[12..]);
            images[i] = bytes[imageStart..(imageStart + imageSize)];
        }
        return images;
    }
}
