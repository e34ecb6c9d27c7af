using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// Character widths and kerning of a TrueType font. They are read from the font file, so that text can be laid out without a window.
/// </summary>
internal sealed class FontFace
{
    private readonly Dictionary<string, int> _tableOffsets = [];
    private readonly Dictionary<int, int> _glyphIndices = [];
    private readonly List<int> _kerningTables = [];
    private readonly Dictionary<(char, char), float> _kerning = [];
    private readonly int _unitsPerEm, _widthCount;

    public FontFace(byte[] file)
    {
        File = file;
        for (var i = 0; i < ReadUInt16(4); i++) _tableOffsets[Encoding.ASCII.GetString(file, 12 + i * 16, 4)] = ReadInt32(12 + i * 16 + 8);
        _unitsPerEm = ReadUInt16(_tableOffsets["head"] + 18);
        _widthCount = ReadUInt16(_tableOffsets["hhea"] + 34);
        LineHeight = (float)(ReadInt16(_tableOffsets["hhea"] + 4) - ReadInt16(_tableOffsets["hhea"] + 6)) / _unitsPerEm;
        ReadCharacters();
        if (_tableOffsets.TryGetValue("GPOS", out var positioningTable)) ReadKerningTables(positioningTable);
    }

    public byte[] File { get; }

    /// <summary>Height of a line at a font size of 1.</summary>
    public float LineHeight { get; }

    /// <summary>Width of a character at a font size of 1.</summary>
    public float GetAdvance(char character) =>
        (float)ReadUInt16(_tableOffsets["hmtx"] + Math.Min(GetGlyph(character), _widthCount - 1) * 4) / _unitsPerEm;

    /// <summary>Extra space between two characters at a font size of 1; negative if they are closer together.</summary>
    public float GetKerning(char left, char right)
    {
        if (!_kerning.TryGetValue((left, right), out var kerning))
            _kerning[(left, right)] = kerning = FindKerning(GetGlyph(left), GetGlyph(right));
        return kerning;
    }

    public bool HasCharacter(char character) => _glyphIndices.ContainsKey(character);

    private int GetGlyph(char character) => _glyphIndices.GetValueOrDefault(character);
    private int ReadUInt16(int offset) => BinaryPrimitives.ReadUInt16BigEndian(File.AsSpan(offset));
    private int ReadInt16(int offset) => BinaryPrimitives.ReadInt16BigEndian(File.AsSpan(offset));
    private int ReadInt32(int offset) => BinaryPrimitives.ReadInt32BigEndian(File.AsSpan(offset));

    private void ReadCharacters()
    {
        var characterMap = _tableOffsets["cmap"];
        for (var i = 0; i < ReadUInt16(characterMap + 2); i++)
        {
            var table = characterMap + ReadInt32(characterMap + 4 + i * 8 + 4);
            if (ReadUInt16(table) != 4) continue;
            var count = ReadUInt16(table + 6) / 2;
            for (var segment = 0; segment < count; segment++)
            {
                var (lastCharacter, firstCharacter) =
                    (ReadUInt16(table + 14 + segment * 2), ReadUInt16(table + 16 + count * 2 + segment * 2));
                var (glyphDelta, rangeTable) = (ReadUInt16(table + 16 + count * 4 + segment * 2), table + 16 + count * 6 + segment * 2);
                var rangeOffset = ReadUInt16(rangeTable);
                for (var character = firstCharacter; character <= lastCharacter && character < 0xFFFF; character++)
                {
                    var glyph = rangeOffset == 0 ? character : ReadUInt16(rangeTable + rangeOffset + (character - firstCharacter) * 2);
                    if (glyph != 0) _glyphIndices[character] = (glyph + glyphDelta) & 0xFFFF;
                }
            }
        }
    }

    // ---- kerning: the pair tables of the "kern" feature ----

    private void ReadKerningTables(int positioningTable)
    {
        var (features, lookups) =
            (positioningTable + ReadUInt16(positioningTable + 6), positioningTable + ReadUInt16(positioningTable + 8));
        var lookupIndices = new SortedSet<int>();
        for (var i = 0; i < ReadUInt16(features); i++)
        {
            var record = features + 2 + i * 6;
            if (Encoding.ASCII.GetString(File, record, 4) != "kern") continue;
            var feature = features + ReadUInt16(record + 4);
            for (var k = 0; k < ReadUInt16(feature + 2); k++) lookupIndices.Add(ReadUInt16(feature + 4 + k * 2));
        }
        foreach (var index in lookupIndices)
        {
            var lookup = lookups + ReadUInt16(lookups + 2 + index * 2);
            for (var k = 0; k < ReadUInt16(lookup + 4); k++)
            {
                var (table, lookupType) = (lookup + ReadUInt16(lookup + 6 + k * 2), ReadUInt16(lookup));
                // Type 9 is an extension table that points to the actual one.
                if (lookupType == 9) (lookupType, table) = (ReadUInt16(table + 2), table + ReadInt32(table + 4));
                if (lookupType == 2) _kerningTables.Add(table);
            }
        }
    }

    private float FindKerning(int leftGlyph, int rightGlyph)
    {
        foreach (var table in _kerningTables)
        {
            var coverageIndex = FindCoverageIndex(table + ReadUInt16(table + 2), leftGlyph);
            var (leftFormat, rightFormat) = (ReadUInt16(table + 4), ReadUInt16(table + 6));
            if (coverageIndex < 0 || (leftFormat & 4) == 0) continue;
            var (recordSize, advanceOffset) =
                (GetRecordSize(leftFormat) + GetRecordSize(rightFormat), ((leftFormat & 1) + (leftFormat >> 1 & 1)) * 2);
            if (ReadUInt16(table) == 1)
            {
                var pairSet = table + ReadUInt16(table + 10 + coverageIndex * 2);
                for (var (i, pairRecord) = (0, pairSet + 2); i < ReadUInt16(pairSet); i++, pairRecord += 2 + recordSize)
                    if (ReadUInt16(pairRecord) == rightGlyph) return (float)ReadInt16(pairRecord + 2 + advanceOffset) / _unitsPerEm;
                continue;
            }
            var (leftClass, rightClass) =
                (FindGlyphClass(table + ReadUInt16(table + 8), leftGlyph), FindGlyphClass(table + ReadUInt16(table + 10), rightGlyph));
            return (float)ReadInt16(table + 16 + (leftClass * ReadUInt16(table + 14) + rightClass) * recordSize + advanceOffset)
                / _unitsPerEm;
        }
        return 0;
    }

    private static int GetRecordSize(int format) => BitOperations.PopCount((uint)format) * 2;

    private int FindCoverageIndex(int table, int glyph)
    {
        var isGlyphList = ReadUInt16(table) == 1;
        for (var i = 0; i < ReadUInt16(table + 2); i++)
        {
            if (isGlyphList && ReadUInt16(table + 4 + i * 2) == glyph) return i;
            if (isGlyphList) continue;
            var range = table + 4 + i * 6;
            if (glyph >= ReadUInt16(range) && glyph <= ReadUInt16(range + 2)) return ReadUInt16(range + 4) + glyph - ReadUInt16(range);
        }
        return -1;
    }

    private int FindGlyphClass(int table, int glyph)
    {
        if (ReadUInt16(table) == 1)
        {
            var index = glyph - ReadUInt16(table + 2);
            return index >= 0 && index < ReadUInt16(table + 4) ? ReadUInt16(table + 6 + index * 2) : 0;
        }
        for (var i = 0; i < ReadUInt16(table + 2); i++)
            if (glyph >= ReadUInt16(table + 4 + i * 6) && glyph <= ReadUInt16(table + 6 + i * 6)) return ReadUInt16(table + 8 + i * 6);
        return 0;
    }
}
