using System.Buffers.Binary;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// Character widths and kerning of a TrueType font. They are read from the font file, so that text can be laid out without a window.
/// </summary>
internal sealed class FontFace
{
    private readonly Dictionary<string, int> _tables = [];
    private readonly Dictionary<int, int> _glyphs = [];
    private readonly List<int> _pairTables = [];
    private readonly Dictionary<(char, char), float> _kerning = [];
    private readonly int _unitsPerEm, _longMetrics;

    public FontFace(byte[] file)
    {
        File = file;
        for (var i = 0; i < U16(4); i++) _tables[Encoding.ASCII.GetString(file, 12 + i * 16, 4)] = S32(12 + i * 16 + 8);
        _unitsPerEm = U16(_tables["head"] + 18);
        _longMetrics = U16(_tables["hhea"] + 34);
        LineHeight = (float)(S16(_tables["hhea"] + 4) - S16(_tables["hhea"] + 6)) / _unitsPerEm;
        ReadCharacters();
        if (_tables.TryGetValue("GPOS", out var positions)) ReadKerningTables(positions);
    }

    public byte[] File { get; }

    /// <summary>Height of a line at a font size of 1.</summary>
    public float LineHeight { get; }

    /// <summary>Width of a character at a font size of 1.</summary>
    public float Advance(char character) =>
        (float)U16(_tables["hmtx"] + Math.Min(Glyph(character), _longMetrics - 1) * 4) / _unitsPerEm;

    /// <summary>Extra space between two characters at a font size of 1; negative if they are closer together.</summary>
    public float Kerning(char left, char right)
    {
        if (!_kerning.TryGetValue((left, right), out var known))
            _kerning[(left, right)] = known = FindKerning(Glyph(left), Glyph(right));
        return known;
    }

    public bool Has(char character) => _glyphs.ContainsKey(character);

    private int Glyph(char character) => _glyphs.GetValueOrDefault(character);
    private int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(File.AsSpan(at));
    private int S16(int at) => BinaryPrimitives.ReadInt16BigEndian(File.AsSpan(at));
    private int S32(int at) => BinaryPrimitives.ReadInt32BigEndian(File.AsSpan(at));

    private void ReadCharacters()
    {
        var map = _tables["cmap"];
        for (var i = 0; i < U16(map + 2); i++)
        {
            var table = map + S32(map + 4 + i * 8 + 4);
            if (U16(table) != 4) continue;
            var count = U16(table + 6) / 2;
            for (var segment = 0; segment < count; segment++)
            {
                var (end, start) =
                    (U16(table + 14 + segment * 2), U16(table + 16 + count * 2 + segment * 2));
                var (delta, at) = (U16(table + 16 + count * 4 + segment * 2), table + 16 + count * 6 + segment * 2);
                var range = U16(at);
                for (var character = start; character <= end && character < 0xFFFF; character++)
                {
                    var glyph = range == 0 ? character : U16(at + range + (character - start) * 2);
                    if (glyph != 0) _glyphs[character] = (glyph + delta) & 0xFFFF;
                }
            }
        }
    }

    // ---- kerning: the pair tables of the "kern" feature ----

    private void ReadKerningTables(int positions)
    {
        var (features, lookups) =
            (positions + U16(positions + 6), positions + U16(positions + 8));
        var wanted = new SortedSet<int>();
        for (var i = 0; i < U16(features); i++)
        {
            var record = features + 2 + i * 6;
            if (Encoding.ASCII.GetString(File, record, 4) != "kern") continue;
            var feature = features + U16(record + 4);
            for (var k = 0; k < U16(feature + 2); k++) wanted.Add(U16(feature + 4 + k * 2));
        }
        foreach (var index in wanted)
        {
            var lookup = lookups + U16(lookups + 2 + index * 2);
            for (var k = 0; k < U16(lookup + 4); k++)
            {
                var (table, kind) = (lookup + U16(lookup + 6 + k * 2), U16(lookup));
                // Type 9 is an extension table that points to the actual one.
                if (kind == 9) (kind, table) = (U16(table + 2), table + S32(table + 4));
                if (kind == 2) _pairTables.Add(table);
            }
        }
    }

    private float FindKerning(int left, int right)
    {
        foreach (var table in _pairTables)
        {
            var covered = Coverage(table + U16(table + 2), left);
            var (first, second) = (U16(table + 4), U16(table + 6));
            if (covered < 0 || (first & 4) == 0) continue;
            var (size, advance) =
                (GetRecordSize(first) + GetRecordSize(second), ((first & 1) + (first >> 1 & 1)) * 2);
            if (U16(table) == 1)
            {
                var set = table + U16(table + 10 + covered * 2);
                for (var (i, at) = (0, set + 2); i < U16(set); i++, at += 2 + size)
                    if (U16(at) == right) return (float)S16(at + 2 + advance) / _unitsPerEm;
                continue;
            }
            var (classLeft, classRight) =
                (Class(table + U16(table + 8), left), Class(table + U16(table + 10), right));
            return (float)S16(table + 16 + (classLeft * U16(table + 14) + classRight) * size + advance)
                / _unitsPerEm;
        }
        return 0;
    }

    private static int GetRecordSize(int format) => BitOperations.PopCount((uint)format) * 2;

    private int Coverage(int table, int glyph)
    {
        var isList = U16(table) == 1;
        for (var i = 0; i < U16(table + 2); i++)
        {
            if (isList && U16(table + 4 + i * 2) == glyph) return i;
            if (isList) continue;
            var range = table + 4 + i * 6;
            if (glyph >= U16(range) && glyph <= U16(range + 2)) return U16(range + 4) + glyph - U16(range);
        }
        return -1;
    }

    private int Class(int table, int glyph)
    {
        if (U16(table) == 1)
        {
            var index = glyph - U16(table + 2);
            return index >= 0 && index < U16(table + 4) ? U16(table + 6 + index * 2) : 0;
        }
        for (var i = 0; i < U16(table + 2); i++)
            if (glyph >= U16(table + 4 + i * 6) && glyph <= U16(table + 6 + i * 6)) return U16(table + 8 + i * 6);
        return 0;
    }
}
