namespace Fenwaith.Engine;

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
