using System.Buffers.Binary;

/// <summary>The game's icon, which on Windows is also embedded in the executable.</summary>
internal static class GameIcon
{
    /// <summary>The icon in several sizes as PNG files, smallest first.</summary>
    public static IReadOnlyList<byte[]> Pictures { get; } = Read();

    private static byte[][] Read()
    {
        using var file = typeof(GameIcon).Assembly.GetManifestResourceStream("icon")!;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        var pictures = new byte[BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(4))][];
        for (var i = 0; i < pictures.Length; i++)
        {
            var entry = bytes.AsSpan(6 + i * 16, 16);
            var size = BinaryPrimitives.ReadInt32LittleEndian(entry[8..]);
            var start = BinaryPrimitives.ReadInt32LittleEndian(entry[12..]);
            pictures[i] = bytes[start..(start + size)];
        }
        return pictures;
    }
}
