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
