/*
 * Reads each weight's font file from an assembly embedded as a resource and keeps the parsed face.
 * Prepare is optional: GetFace starts a load itself or waits for the one under way. If a load
 * throws, its Lazy keeps the exception and GetFace throws it again.
 */
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Fenwaith.Engine;

/// <summary>
/// Values must run from 0 without gaps, as they index the faces; names are part of the file names.
/// </summary>
public enum FontWeight { Medium, SemiBold, Bold }

/// <summary>The game's font, Inter, in three weights. The font files are embedded in the program.</summary>
internal static class Fonts
{
    private static readonly Lazy<FontFace>[] _faces =
        [.. Enum.GetValues<FontWeight>().Select(static weight => new Lazy<FontFace>(() => Load(weight)))];

    /// <summary>Loads the fonts on background threads while the window opens.</summary>
    public static void Prepare()
    {
        foreach (var face in _faces) Task.Run(() => face.Value);
    }

    public static FontFace GetFace(FontWeight weight) => _faces[(int)weight].Value;

    private static FontFace Load(FontWeight weight)
    {
        using var package = new PEReader(typeof(Fonts).Assembly.GetManifestResourceStream("fonts")!);
        var metadata = package.GetMetadataReader();
        var resource = metadata.ManifestResources
            .Select(metadata.GetManifestResource)
            .First(resource => metadata.GetString(resource.Name) == "!AvaloniaResources");
        var section = package.GetSectionData(package.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
        var reader = section.GetReader((int)resource.Offset, section.Length - (int)resource.Offset);
        // The resource begins with its length, which the inner call reads first.
        var bytes = reader.ReadBytes(reader.ReadInt32());
        using var index = new BinaryReader(new MemoryStream(bytes));
        var indexSize = index.ReadInt32();
        index.ReadInt32(); // skip the version number
        for (var remaining = index.ReadInt32(); remaining > 0; remaining--)
        {
            var path = index.ReadString();
            var (offset, size) = (index.ReadInt32(), index.ReadInt32());
            // Offsets count from the end of the index, which follows its own four-byte size: if
            // that is 100, offset 20 means byte 124.
            if (path.EndsWith($"Inter-{weight}.ttf", StringComparison.Ordinal))
                return new FontFace(bytes.AsSpan(4 + indexSize + offset, size).ToArray());
        }
        throw new InvalidOperationException($"The font package contains no Inter-{weight}.ttf.");
    }
}
