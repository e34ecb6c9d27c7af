using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>The letter widths and kerning of a TrueType font, read from its file, so that no window is needed.</summary>
internal sealed class FontFace
{
    private readonly FontCharacters _characters;
    private readonly FontKerning? _kerningTables;
    private readonly int _unitsPerEm;

    /// <summary>The widths of the first glyphs. All later ones are as wide as the last one in the list.</summary>
    private readonly FontTable _widths;
    private readonly int _widthCount;

    /// <summary>The kerning of all pairs that have been needed so far, because searching the tables is slow.</summary>
    private readonly Dictionary<(char, char), float> _knownKerning = [];

    public FontFace(byte[] file)
    {
        File = file;
        // Offsets of the fields that are needed, in bytes from the start of their table.
        const int unitsPerEmOffset = 18, ascenderOffset = 4, descenderOffset = 6, widthCountOffset = 34;
        var tables = FindTables(new(file, Start: 0));
        var head = tables["head"];
        var horizontalHeader = tables["hhea"];
        _unitsPerEm = head.ReadUInt16(unitsPerEmOffset);
        _widthCount = horizontalHeader.ReadUInt16(widthCountOffset);
        _widths = tables["hmtx"]; // horizontal metrics
        var (ascender, descender) = (horizontalHeader.ReadInt16(ascenderOffset), horizontalHeader.ReadInt16(descenderOffset));
        LineHeight = (float)(ascender - descender) / _unitsPerEm;
        _characters = new(tables["cmap"]);
        if (tables.TryGetValue("GPOS", out var positioning)) _kerningTables = new(positioning);
    }

    public byte[] File { get; }
    public float LineHeight { get; } // height of a line at a font size of 1

    /// <summary>Width of a character at a font size of 1.</summary>
    public float GetAdvance(char character)
    {
        const int recordSize = 4;
        var index = Math.Min(_characters.GetGlyph(character), _widthCount - 1);
        return (float)_widths.ReadUInt16(index * recordSize) / _unitsPerEm;
    }

    /// <summary>Extra space between two characters at a font size of 1; negative if they are closer together.</summary>
    public float GetKerning(char left, char right)
    {
        if (_kerningTables == null) return 0;
        if (_knownKerning.TryGetValue((left, right), out var knownKerning)) return knownKerning;
        var kerningInUnits = _kerningTables.GetKerning(_characters.GetGlyph(left), _characters.GetGlyph(right));
        return _knownKerning[(left, right)] = (float)kerningInUnits / _unitsPerEm;
    }

    public bool HasCharacter(char character) => _characters.Contains(character);

    private static Dictionary<string, FontTable> FindTables(FontTable file)
    {
        const int tableCountOffset = 4, firstRecordOffset = 12, recordSize = 16, tableOffset = 8; // offsets in bytes
        var tables = new Dictionary<string, FontTable>();
        for (var i = 0; i < file.ReadUInt16(tableCountOffset); i++)
        {
            var record = firstRecordOffset + i * recordSize;
            tables[file.ReadTag(record)] = file.FollowFar(record + tableOffset);
        }
        return tables;
    }
}

/// <summary>A table in a TrueType font. Its fields are read by their offset in bytes, and numbers are big-endian.</summary>
internal readonly record struct FontTable(byte[] File, int Start)
{
    public int ReadUInt16(int offset) => BinaryPrimitives.ReadUInt16BigEndian(File.AsSpan(Start + offset));
    public int ReadInt16(int offset) => BinaryPrimitives.ReadInt16BigEndian(File.AsSpan(Start + offset));
    public int ReadInt32(int offset) => BinaryPrimitives.ReadInt32BigEndian(File.AsSpan(Start + offset));

    /// <summary>The first field of many tables: which of several formats they have.</summary>
    public int Format => ReadUInt16(0);

    public string ReadTag(int offset) => Encoding.ASCII.GetString(File, Start + offset, 4);

    /// <summary>Returns the table to which a 16-bit field points. It contains the distance from this table.</summary>
    public FontTable Follow(int offset) => Skip(ReadUInt16(offset));

    /// <summary>Returns the table to which a 32-bit field points.</summary>
    public FontTable FollowFar(int offset) => Skip(ReadInt32(offset));
    public FontTable Skip(int byteCount) => this with { Start = Start + byteCount };
}

/// <summary>Tells which glyph of a TrueType font belongs to each character.</summary>
internal sealed class FontCharacters
{
    private readonly Dictionary<int, int> _glyphIndices = [];

    /// <param name="characterMap">The font's "cmap" table. Only its tables for characters with 16 bits are read.</param>
    public FontCharacters(FontTable characterMap)
    {
        const int tableCountOffset = 2, firstRecordOffset = 4, recordSize = 8, tableOffset = 4; // offsets in bytes
        const int segmentFormat = 4;
        for (var i = 0; i < characterMap.ReadUInt16(tableCountOffset); i++)
        {
            var table = characterMap.FollowFar(firstRecordOffset + i * recordSize + tableOffset);
            if (table.Format == segmentFormat) ReadSegments(table);
        }
    }

    public bool Contains(char character) => _glyphIndices.ContainsKey(character);
    public int GetGlyph(char character) => _glyphIndices.GetValueOrDefault(character);

    /// <summary>Reads segments of successive characters. Their fields are stored in four parallel lists.</summary>
    private void ReadSegments(FontTable table)
    {
        const int listSizeOffset = 6, firstListOffset = 14;
        var listSize = table.ReadUInt16(listSizeOffset);
        var lastCharacters = table.Skip(firstListOffset);
        var firstCharacters = lastCharacters.Skip(listSize + 2); // there is an unused field in between
        var glyphDeltas = firstCharacters.Skip(listSize);
        var glyphLists = glyphDeltas.Skip(listSize);
        for (var segment = 0; segment < listSize; segment += 2)
        {
            var firstCharacter = firstCharacters.ReadUInt16(segment);
            var lastCharacter = lastCharacters.ReadUInt16(segment);
            var glyphDelta = glyphDeltas.ReadUInt16(segment);
            var hasGlyphList = glyphLists.ReadUInt16(segment) != 0;
            var glyphList = glyphLists.Skip(segment).Follow(0); // the pointer to a glyph list counts from its own position
            for (var character = firstCharacter; character <= lastCharacter && character < 0xFFFF; character++)
            {
                var glyph = hasGlyphList ? glyphList.ReadUInt16((character - firstCharacter) * 2) : character;
                if (glyph != 0) _glyphIndices[character] = (glyph + glyphDelta) & 0xFFFF;
            }
        }
    }
}
