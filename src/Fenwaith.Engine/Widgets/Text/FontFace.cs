namespace Fenwaith.Engine;

/// <summary>
/// Character widths and kerning of a TrueType font. They are read from the font file, so that text can be laid out without a window.
/// </summary>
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
        var tables = FindTables(new(file, Start: 0));
        var (head, horizontalHeader) = (tables["head"], tables["hhea"]);
        _unitsPerEm = head.ReadUInt16(18);
        _widthCount = horizontalHeader.ReadUInt16(34);
        _widths = tables["hmtx"];
        var (ascender, descender) = (horizontalHeader.ReadInt16(4), horizontalHeader.ReadInt16(6));
        LineHeight = (float)(ascender - descender) / _unitsPerEm;
        ReadCharacters(tables["cmap"]);
        if (tables.TryGetValue("GPOS", out var positioning)) _kerningTables = new(positioning);
    }

    public byte[] File { get; }

    /// <summary>Height of a line at a font size of 1.</summary>
    public float LineHeight { get; }

    /// <summary>Width of a character at a font size of 1.</summary>
    public float GetAdvance(char character) =>
        (float)_widths.ReadUInt16(Math.Min(GetGlyph(character), _widthCount - 1) * 4) / _unitsPerEm;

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
        const int headerSize = 12, recordSize = 16;
        var tables = new Dictionary<string, FontTable>();
        for (var i = 0; i < file.ReadUInt16(4); i++)
        {
            var record = headerSize + i * recordSize;
            tables[file.ReadTag(record)] = file.FollowFar(record + 8);
        }
        return tables;
    }

    /// <summary>Reads which glyph belongs to each character, from the tables with format 4 (characters with 16 bits).</summary>
    private void ReadCharacters(FontTable characterMap)
    {
        for (var i = 0; i < characterMap.ReadUInt16(2); i++)
        {
            var table = characterMap.FollowFar(4 + i * 8 + 4);
            if (table.ReadUInt16(0) == 4) ReadSegments(table);
        }
    }

    /// <summary>Reads segments of successive characters. Their fields are stored in four parallel lists.</summary>
    private void ReadSegments(FontTable table)
    {
        var segmentCount = table.ReadUInt16(6) / 2;
        var listSize = segmentCount * 2;
        var lastCharacters = table.Skip(14);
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
