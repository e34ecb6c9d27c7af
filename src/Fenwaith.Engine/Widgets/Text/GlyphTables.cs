namespace Fenwaith.Engine;

/// <summary>Looks up glyphs in the tables of an OpenType font that store them one by one or as ranges. All offsets are in bytes.</summary>
internal static class GlyphTables
{
    /// <summary>Returns a glyph's position among those that a table covers, or -1. They are stored one by one or as ranges.</summary>
    public static int FindCoverageIndex(FontTable table, int glyph)
    {
        const int listFormat = 1, countOffset = 2, firstGlyphOffset = 4;
        if (table.Format != listFormat)
        {
            if (FindRange(table, glyph) is not { } range) return -1;
            return range.Value + glyph - range.FirstGlyph;
        }
        for (var i = 0; i < table.ReadUInt16(countOffset); i++)
            if (table.ReadUInt16(firstGlyphOffset + i * 2) == glyph) return i;
        return -1;
    }

    /// <summary>Returns the class of a glyph: those of a similar shape have the same one.</summary>
    public static int FindGlyphClass(FontTable table, int glyph)
    {
        const int listFormat = 1, firstGlyphOffset = 2, countOffset = 4, firstClassOffset = 6;
        if (table.Format != listFormat) return FindRange(table, glyph)?.Value ?? 0;
        var index = glyph - table.ReadUInt16(firstGlyphOffset);
        return index >= 0 && index < table.ReadUInt16(countOffset) ? table.ReadUInt16(firstClassOffset + index * 2) : 0;
    }

    private static (int FirstGlyph, int Value)? FindRange(FontTable table, int glyph)
    {
        const int countOffset = 2, firstRangeOffset = 4, rangeSize = 6;
        const int firstGlyphOffset = 0, lastGlyphOffset = 2, valueOffset = 4;
        for (var i = 0; i < table.ReadUInt16(countOffset); i++)
        {
            var range = table.Skip(firstRangeOffset + i * rangeSize);
            if (glyph >= range.ReadUInt16(firstGlyphOffset) && glyph <= range.ReadUInt16(lastGlyphOffset))
                return (range.ReadUInt16(firstGlyphOffset), range.ReadUInt16(valueOffset));
        }
        return null;
    }
}
