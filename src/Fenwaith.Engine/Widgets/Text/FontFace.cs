using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>The letter widths and kerning of a TrueType font, read from its file, so that no window is needed.</summary>
internal sealed class FontFace
{
    private readonly Dictionary<int, int> _glyphIndices = [];
    private readonly Dictionary<(char, char), float> _kerning = [];
    private readonly FontTable _widths;
    private readonly FontKerning? _kerningTables;
    private readonly int _unitsPerEm, _widthCount;

    public FontFace(byte[] file)
    {
        File = file;
        // Offsets of the fields that are needed, in bytes from the start of their table.
        const int unitsPerEm = 18, ascender = 4, descender = 6, widthCount = 34;
        var tables = FindTables(new(file, Start: 0));
        var head = tables["head"];
        var horizontalHeader = tables["hhea"];
        _unitsPerEm = head.ReadUInt16(unitsPerEm);
        _widthCount = horizontalHeader.ReadUInt16(widthCount);
        _widths = tables["hmtx"]; // horizontal metrics
        LineHeight = (float)(horizontalHeader.ReadInt16(ascender) - horizontalHeader.ReadInt16(descender)) / _unitsPerEm;
        ReadCharacters(tables["cmap"]);
        if (tables.TryGetValue("GPOS", out var positioning)) _kerningTables = new(positioning);
    }

    public byte[] File { get; }

    /// <summary>Height of a line at a font size of 1.</summary>
    public float LineHeight { get; }

    /// <summary>Width of a character at a font size of 1.</summary>
    public float GetAdvance(char character)
    {
        const int recordSize = 4;
        var index = Math.Min(GetGlyph(character), _widthCount - 1); // all later glyphs have the same width as the last one in the list
        return (float)_widths.ReadUInt16(index * recordSize) / _unitsPerEm;
    }

    /// <summary>Extra space between two characters at a font size of 1; negative if they are closer together.</summary>
    public float GetKerning(char left, char right)
    {
        if (_kerningTables == null) return 0;
        if (!_kerning.TryGetValue((left, right), out var kerning))
            _kerning[(left, right)] = kerning = (float)_kerningTables.Find(GetGlyph(left), GetGlyph(right)) / _unitsPerEm;
        return kerning;
    }

    public bool HasCharacter(char character) => _glyphIndices.ContainsKey(character);

    private int GetGlyph(char character) => _glyphIndices.GetValueOrDefault(character);

    private static Dictionary<string, FontTable> FindTables(FontTable file)
    {
        const int tableCount = 4, firstRecord = 12, recordSize = 16, tableOffset = 8; // offsets in bytes, as in all methods below
        var tables = new Dictionary<string, FontTable>();
        for (var i = 0; i < file.ReadUInt16(tableCount); i++)
        {
            var record = firstRecord + i * recordSize;
            tables[file.ReadTag(record)] = file.FollowFar(record + tableOffset);
        }
        return tables;
    }

    /// <summary>Reads which glyph belongs to each character, from the tables with format 4 (characters with 16 bits).</summary>
    private void ReadCharacters(FontTable characterMap)
    {
        const int tableCount = 2, firstRecord = 4, recordSize = 8, tableOffset = 4;
        const int segmentFormat = 4;
        for (var i = 0; i < characterMap.ReadUInt16(tableCount); i++)
        {
            var table = characterMap.FollowFar(firstRecord + i * recordSize + tableOffset);
            if (table.Format == segmentFormat) ReadSegments(table);
        }
    }

    /// <summary>Reads segments of successive characters. Their fields are stored in four parallel lists.</summary>
    private void ReadSegments(FontTable table)
    {
        const int listSizeOffset = 6, firstList = 14;
        var listSize = table.ReadUInt16(listSizeOffset);
        var lastCharacters = table.Skip(firstList);
        var firstCharacters = lastCharacters.Skip(listSize + 2); // there is an unused field in between
        var glyphDeltas = firstCharacters.Skip(listSize);
        var glyphLists = glyphDeltas.Skip(listSize);
        for (var segment = 0; segment < listSize; segment += 2)
        {
            var (firstCharacter, lastCharacter) = (firstCharacters.ReadUInt16(segment), lastCharacters.ReadUInt16(segment));
            var (glyphDelta, hasGlyphList) = (glyphDeltas.ReadUInt16(segment), glyphLists.ReadUInt16(segment) != 0);
            // The pointer to a glyph list counts from its own position.
            var glyphList = glyphLists.Skip(segment).Follow(0);
            for (var character = firstCharacter; character <= lastCharacter && character < 0xFFFF; character++)
            {
                var glyph = hasGlyphList ? glyphList.ReadUInt16((character - firstCharacter) * 2) : character;
                if (glyph != 0) _glyphIndices[character] = (glyph + glyphDelta) & 0xFFFF;
            }
        }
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

    /// <summary>Reads a name of four letters.</summary>
    public string ReadTag(int offset) => Encoding.ASCII.GetString(File, Start + offset, 4);

    /// <summary>Returns the table to which a 16-bit field points. It contains the distance from this table.</summary>
    public FontTable Follow(int offset) => Skip(ReadUInt16(offset));

    /// <summary>Returns the table to which a 32-bit field points.</summary>
    public FontTable FollowFar(int offset) => Skip(ReadInt32(offset));

    /// <summary>Returns the part of the table after some bytes.</summary>
    public FontTable Skip(int byteCount) => this with { Start = Start + byteCount };
}
