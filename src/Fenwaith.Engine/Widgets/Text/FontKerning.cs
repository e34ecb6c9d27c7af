namespace Fenwaith.Engine;

/// <summary>The kerning of a font: how much closer together certain pairs of letters are. Read from its "GPOS" table.</summary>
internal sealed class FontKerning
{
    private const int PairLookup = 2, ExtensionLookup = 9;

    /// <summary>The flag of the only adjustment that matters here: how far the next letter moves.</summary>
    private const int AdvanceFlag = 4;

    private readonly List<FontTable> _pairTables = [];

    public FontKerning(FontTable positioning)
    {
        var lookups = positioning.Follow(8);
        foreach (var index in FindKerningLookups(features: positioning.Follow(6)))
        {
            var lookup = lookups.Follow(2 + index * 2);
            for (var i = 0; i < lookup.ReadUInt16(4); i++)
            {
                var (table, lookupType) = (lookup.Follow(6 + i * 2), lookup.ReadUInt16(0));
                if (lookupType == ExtensionLookup) (lookupType, table) = (table.ReadUInt16(2), table.FollowFar(4));
                if (lookupType == PairLookup) _pairTables.Add(table);
            }
        }
    }

    private static SortedSet<int> FindKerningLookups(FontTable features)
    {
        const int recordSize = 6;
        var lookups = new SortedSet<int>();
        for (var record = 2; record < 2 + features.ReadUInt16(0) * recordSize; record += recordSize)
        {
            if (features.ReadTag(record) != "kern") continue;
            var feature = features.Follow(record + 4);
            for (var i = 0; i < feature.ReadUInt16(2); i++) lookups.Add(feature.ReadUInt16(4 + i * 2));
        }
        return lookups;
    }

    /// <summary>Returns the extra space between two glyphs in font units; negative if they are closer together.</summary>
    public int Find(int leftGlyph, int rightGlyph)
    {
        foreach (var table in _pairTables)
        {
            var leftIndex = FindCoverageIndex(table.Follow(2), leftGlyph);
            var (leftFormat, rightFormat) = (table.ReadUInt16(4), table.ReadUInt16(6));
            if (leftIndex < 0 || (leftFormat & AdvanceFlag) == 0) continue;
            var valueSize = GetValueSize(leftFormat) + GetValueSize(rightFormat);
            var advanceOffset = GetValueSize(leftFormat & (AdvanceFlag - 1)); // other adjustments may be stored before it
            if (table.ReadUInt16(0) != 1) return FindByClass(table, leftGlyph, rightGlyph, valueSize, advanceOffset);
            if (FindInPairSet(table.Follow(10 + leftIndex * 2), rightGlyph, valueSize, advanceOffset) is { } kerning) return kerning;
        }
        return 0;
    }

    /// <summary>Returns the size of the values that a format describes: two bytes for each flag.</summary>
    private static int GetValueSize(int format) => BitOperations.PopCount((uint)format) * 2;

    /// <summary>Searches all pairs that begin with the same glyph.</summary>
    private static int? FindInPairSet(FontTable pairSet, int rightGlyph, int valueSize, int advanceOffset)
    {
        var pair = pairSet.Skip(2);
        for (var i = 0; i < pairSet.ReadUInt16(0); i++, pair = pair.Skip(2 + valueSize))
            if (pair.ReadUInt16(0) == rightGlyph) return pair.ReadInt16(2 + advanceOffset);
        return null;
    }

    /// <summary>Reads a matrix in which glyphs of a similar shape share a row or column.</summary>
    private static int FindByClass(FontTable table, int leftGlyph, int rightGlyph, int valueSize, int advanceOffset)
    {
        var (leftClass, rightClass) = (FindGlyphClass(table.Follow(8), leftGlyph), FindGlyphClass(table.Follow(10), rightGlyph));
        var rightClassCount = table.ReadUInt16(14);
        return table.ReadInt16(16 + (leftClass * rightClassCount + rightClass) * valueSize + advanceOffset);
    }

    /// <summary>Returns a glyph's position among those that a table covers, or -1. They are stored one by one or as ranges.</summary>
    private static int FindCoverageIndex(FontTable table, int glyph)
    {
        var isGlyphList = table.ReadUInt16(0) == 1;
        for (var i = 0; i < table.ReadUInt16(2); i++)
        {
            if (isGlyphList && table.ReadUInt16(4 + i * 2) == glyph) return i;
            if (isGlyphList) continue;
            var range = table.Skip(4 + i * 6);
            var (firstGlyph, lastGlyph) = (range.ReadUInt16(0), range.ReadUInt16(2));
            if (glyph >= firstGlyph && glyph <= lastGlyph) return range.ReadUInt16(4) + glyph - firstGlyph;
        }
        return -1;
    }

    private static int FindGlyphClass(FontTable table, int glyph)
    {
        if (table.ReadUInt16(0) == 1)
        {
            var index = glyph - table.ReadUInt16(2);
            return index >= 0 && index < table.ReadUInt16(4) ? table.ReadUInt16(6 + index * 2) : 0;
        }
        for (var i = 0; i < table.ReadUInt16(2); i++)
        {
            var range = table.Skip(4 + i * 6);
            if (glyph >= range.ReadUInt16(0) && glyph <= range.ReadUInt16(2)) return range.ReadUInt16(4);
        }
        return 0;
    }
}
