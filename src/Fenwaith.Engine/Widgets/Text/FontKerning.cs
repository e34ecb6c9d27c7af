namespace Fenwaith.Engine;

/// <summary>The kerning of a font, from its "GPOS" table (see the OpenType format). All offsets are in bytes.</summary>
/// <remarks>
/// The table contains lookups for several purposes. Those for kerning consist of pair tables, and each of these covers
/// some left glyphs. It either lists the right glyphs for each of them, or sorts all glyphs into classes.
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
        const int featureListOffset = 6, lookupListOffset = 8, firstLookupOffset = 2;
        var lookups = positioning.Follow(lookupListOffset);
        foreach (var index in FindKerningLookups(positioning.Follow(featureListOffset)))
            AddPairTables(lookups.Follow(firstLookupOffset + index * 2));
    }

    private static SortedSet<int> FindKerningLookups(FontTable features)
    {
        const int recordCountOffset = 0, firstRecordOffset = 2, recordSize = 6, featureOffset = 4;
        const int lookupCountOffset = 2, firstLookupOffset = 4;
        var lookups = new SortedSet<int>();
        for (var i = 0; i < features.ReadUInt16(recordCountOffset); i++)
        {
            var record = firstRecordOffset + i * recordSize;
            if (features.ReadTag(record) != "kern") continue;
            var feature = features.Follow(record + featureOffset);
            for (var k = 0; k < feature.ReadUInt16(lookupCountOffset); k++)
                lookups.Add(feature.ReadUInt16(firstLookupOffset + k * 2));
        }
        return lookups;
    }

    private void AddPairTables(FontTable lookup)
    {
        const int lookupTypeOffset = 0, tableCountOffset = 4, firstTableOffset = 6;
        const int extendedTypeOffset = 2, extendedTableOffset = 4;
        for (var i = 0; i < lookup.ReadUInt16(tableCountOffset); i++)
        {
            var type = lookup.ReadUInt16(lookupTypeOffset);
            var table = lookup.Follow(firstTableOffset + i * 2);
            if (type == ExtensionLookup)
                (type, table) = (table.ReadUInt16(extendedTypeOffset), table.FollowFar(extendedTableOffset));
            if (type == PairLookup) _pairTables.Add(table);
        }
    }

    /// <summary>Returns the extra space between two glyphs in font units. It is usually negative.</summary>
    public int GetKerning(int leftGlyph, int rightGlyph)
    {
        const int coverageOffset = 2, leftFlagsOffset = 4, rightFlagsOffset = 6, firstPairSetOffset = 10;
        const int pairSetFormat = 1;
        foreach (var table in _pairTables)
        {
            var leftIndex = GlyphTables.FindCoverageIndex(table.Follow(coverageOffset), leftGlyph);
            // Which adjustments the table contains for the left and for the right glyph of each pair.
            var (leftFlags, rightFlags) = (table.ReadUInt16(leftFlagsOffset), table.ReadUInt16(rightFlagsOffset));
            var hasAdvance = (leftFlags & AdvanceFlag) != 0;
            if (leftIndex < 0 || !hasAdvance) continue;
            var valueSize = GetValueSize(leftFlags) + GetValueSize(rightFlags);
            var advanceOffset = GetValueSize(leftFlags & EarlierFlags);
            // Classes have a value for any right glyph, so there is nothing left to search after them.
            if (table.Format != pairSetFormat)
                return FindByClass(table, leftGlyph, rightGlyph, valueSize, advanceOffset);
            var pairSet = table.Follow(firstPairSetOffset + leftIndex * 2);
            if (FindInPairSet(pairSet, rightGlyph, valueSize, advanceOffset) is { } kerning) return kerning;
        }
        return 0;
    }

    /// <summary>Returns the size of the adjustments with these flags: two bytes for each.</summary>
    private static int GetValueSize(int flags) => BitOperations.PopCount((uint)flags) * 2;

    private static int? FindInPairSet(FontTable pairSet, int rightGlyph, int valueSize, int advanceOffset)
    {
        const int pairCountOffset = 0, firstPairOffset = 2;
        const int secondGlyphOffset = 0, valuesOffset = 2;
        for (var i = 0; i < pairSet.ReadUInt16(pairCountOffset); i++)
        {
            var pair = pairSet.Skip(firstPairOffset + i * (valuesOffset + valueSize));
            if (pair.ReadUInt16(secondGlyphOffset) == rightGlyph) return pair.ReadInt16(valuesOffset + advanceOffset);
        }
        return null;
    }

    /// <summary>Reads a matrix in which glyphs of a similar shape share a row or column.</summary>
    private static int FindByClass(FontTable table, int leftGlyph, int rightGlyph, int valueSize, int advanceOffset)
    {
        const int leftClassesOffset = 8, rightClassesOffset = 10, rightClassCountOffset = 14, matrixOffset = 16;
        var row = GlyphTables.FindGlyphClass(table.Follow(leftClassesOffset), leftGlyph);
        var column = GlyphTables.FindGlyphClass(table.Follow(rightClassesOffset), rightGlyph);
        var cellIndex = row * table.ReadUInt16(rightClassCountOffset) + column;
        return table.ReadInt16(matrixOffset + cellIndex * valueSize + advanceOffset);
    }
}
