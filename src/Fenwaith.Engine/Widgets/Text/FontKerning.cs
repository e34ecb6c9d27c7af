namespace Fenwaith.Engine;

/// <summary>The kerning of a font, from its "GPOS" table (see the OpenType format). All offsets are in bytes.</summary>
/// <remarks>
/// The table contains lookups for several purposes. Those for kerning consist of pair tables, and each of these covers some left glyphs. It
/// either lists the right glyphs for each of them, or sorts all glyphs into classes.
/// </remarks>
internal sealed class FontKerning
{
    private const int PairLookup = 2, ExtensionLookup = 9;

    /// <summary>The flag of the only adjustment that matters here: how far the next letter moves.</summary>
    private const int AdvanceFlag = 4;

    private const int EarlierFlags = AdvanceFlag - 1; // the flags of all adjustments that are stored before that one
    private readonly List<FontTable> _pairTables = [];

    public FontKerning(FontTable positioning)
    {
        const int featureList = 6, lookupList = 8, firstLookup = 2;
        var lookups = positioning.Follow(lookupList);
        foreach (var index in FindKerningLookups(positioning.Follow(featureList)))
            AddPairTables(lookups.Follow(firstLookup + index * 2));
    }

    private static SortedSet<int> FindKerningLookups(FontTable features)
    {
        const int recordCount = 0, firstRecord = 2, recordSize = 6, featureOffset = 4;
        const int lookupCount = 2, firstLookup = 4;
        var lookups = new SortedSet<int>();
        for (var i = 0; i < features.ReadUInt16(recordCount); i++)
        {
            var record = firstRecord + i * recordSize;
            if (features.ReadTag(record) != "kern") continue;
            var feature = features.Follow(record + featureOffset);
            for (var k = 0; k < feature.ReadUInt16(lookupCount); k++) lookups.Add(feature.ReadUInt16(firstLookup + k * 2));
        }
        return lookups;
    }

    private void AddPairTables(FontTable lookup)
    {
        const int lookupType = 0, tableCount = 4, firstTable = 6;
        const int extendedType = 2, extendedTable = 4;
        for (var i = 0; i < lookup.ReadUInt16(tableCount); i++)
        {
            var type = lookup.ReadUInt16(lookupType);
            var table = lookup.Follow(firstTable + i * 2);
            if (type == ExtensionLookup) (type, table) = (table.ReadUInt16(extendedType), table.FollowFar(extendedTable));
            if (type == PairLookup) _pairTables.Add(table);
        }
    }

    /// <summary>Returns the extra space between two glyphs in font units; negative if they are closer together.</summary>
    public int GetKerning(int leftGlyph, int rightGlyph)
    {
        const int coverage = 2, leftValueFormat = 4, rightValueFormat = 6, firstPairSet = 10;
        const int pairSetFormat = 1;
        foreach (var table in _pairTables)
        {
            var leftIndex = FindCoverageIndex(table.Follow(coverage), leftGlyph);
            var (leftFormat, rightFormat) = (table.ReadUInt16(leftValueFormat), table.ReadUInt16(rightValueFormat));
            if (leftIndex < 0 || (leftFormat & AdvanceFlag) == 0) continue;
            var valueSize = GetValueSize(leftFormat) + GetValueSize(rightFormat);
            var advanceOffset = GetValueSize(leftFormat & EarlierFlags);
            // Classes have a value for any right glyph, so there is nothing left to search after them.
            if (table.Format != pairSetFormat) return FindByClass(table, leftGlyph, rightGlyph, valueSize, advanceOffset);
            var pairSet = table.Follow(firstPairSet + leftIndex * 2);
            if (FindInPairSet(pairSet, rightGlyph, valueSize, advanceOffset) is { } kerning) return kerning;
        }
        return 0;
    }

    /// <summary>Returns the size of the values that a format describes: two bytes for each flag.</summary>
    private static int GetValueSize(int format) => BitOperations.PopCount((uint)format) * 2;

    private static int? FindInPairSet(FontTable pairSet, int rightGlyph, int valueSize, int advanceOffset)
    {
        const int pairCount = 0, firstPair = 2;
        const int secondGlyph = 0, values = 2;
        for (var i = 0; i < pairSet.ReadUInt16(pairCount); i++)
        {
            var pair = pairSet.Skip(firstPair + i * (values + valueSize));
            if (pair.ReadUInt16(secondGlyph) == rightGlyph) return pair.ReadInt16(values + advanceOffset);
        }
        return null;
    }

    /// <summary>Reads a matrix in which glyphs of a similar shape share a row or column.</summary>
    private static int FindByClass(FontTable table, int leftGlyph, int rightGlyph, int valueSize, int advanceOffset)
    {
        const int leftClasses = 8, rightClasses = 10, rightClassCount = 14, matrix = 16;
        var row = FindGlyphClass(table.Follow(leftClasses), leftGlyph);
        var column = FindGlyphClass(table.Follow(rightClasses), rightGlyph);
        return table.ReadInt16(matrix + (row * table.ReadUInt16(rightClassCount) + column) * valueSize + advanceOffset);
    }

    /// <summary>Returns a glyph's position among those that a table covers, or -1. They are stored one by one or as ranges.</summary>
    private static int FindCoverageIndex(FontTable table, int glyph)
    {
        const int listFormat = 1, count = 2, firstGlyph = 4;
        if (table.Format != listFormat)
        {
            var range = FindRange(table, glyph);
            return range == null ? -1 : range.Value.Value + glyph - range.Value.FirstGlyph;
        }
        for (var i = 0; i < table.ReadUInt16(count); i++)
            if (table.ReadUInt16(firstGlyph + i * 2) == glyph) return i;
        return -1;
    }

    private static int FindGlyphClass(FontTable table, int glyph)
    {
        const int listFormat = 1, firstGlyph = 2, count = 4, firstClass = 6;
        if (table.Format != listFormat) return FindRange(table, glyph)?.Value ?? 0;
        var index = glyph - table.ReadUInt16(firstGlyph);
        return index >= 0 && index < table.ReadUInt16(count) ? table.ReadUInt16(firstClass + index * 2) : 0;
    }

    private static (int FirstGlyph, int Value)? FindRange(FontTable table, int glyph)
    {
        const int count = 2, firstRange = 4, rangeSize = 6;
        const int firstGlyph = 0, lastGlyph = 2, value = 4;
        for (var i = 0; i < table.ReadUInt16(count); i++)
        {
            var range = table.Skip(firstRange + i * rangeSize);
            if (glyph >= range.ReadUInt16(firstGlyph) && glyph <= range.ReadUInt16(lastGlyph))
                return (range.ReadUInt16(firstGlyph), range.ReadUInt16(value));
        }
        return null;
    }
}
