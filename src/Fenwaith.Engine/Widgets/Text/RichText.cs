namespace Fenwaith.Engine;

/// <summary>Text with the tags &lt;b&gt; and &lt;color=#rrggbb[aa]&gt; or &lt;color=red&gt;. All others are shown as text.</summary>
public static class RichText
{
    /// <summary>An invisible character. Inserted after "&lt;", it turns a tag into plain text.</summary>
    internal const char WordJoiner = '\u2060';

    private static readonly Dictionary<string, Color> _namedColors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = 0xFFFFFF, ["black"] = 0x000000, ["grey"] = 0x808080, ["gray"] = 0x808080,
        ["red"] = 0xFF0000, ["orange"] = 0xFFA500, ["yellow"] = 0xFFFF00, ["lime"] = 0x00FF00, ["green"] = 0x008000,
        ["cyan"] = 0x00FFFF, ["blue"] = 0x0000FF, ["purple"] = 0x800080, ["magenta"] = 0xFF00FF,
    };

    /// <summary>Escapes all tags, so that text from another player is shown exactly as it was typed.</summary>
    public static string Escape(string text) => text.Replace("<", "<" + WordJoiner, StringComparison.Ordinal);

    /// <summary>Calls a function for each letter, with its colour (or null) and whether it is bold.</summary>
    internal static void Read(string text, Action<char, Color?, bool> handleLetter)
    {
        Tag[] tags = text.Contains('<') ? FindPairedTags(text) : []; // most texts have none
        var nextTag = 0;
        List<Tag> openTags = [];
        for (var i = 0; i < text.Length; i++)
        {
            if (nextTag < tags.Length && tags[nextTag].Start == i)
            {
                var tag = tags[nextTag++];
                if (tag.IsClosing) openTags.RemoveAt(openTags.FindLastIndex(tag.Closes));
                else openTags.Add(tag);
                i = tag.End;
                continue;
            }
            if (text[i] == WordJoiner) continue;
            // Null if there is no such tag.
            var color = openTags.FindLast(static openTag => openTag.Color != null).Color;
            var isBold = openTags.Exists(static openTag => openTag.Name == "b");
            handleLetter(text[i], color, isBold);
        }
    }

    /// <summary>Returns all tags that belong to a pair, in order. Others are shown as text.</summary>
    private static Tag[] FindPairedTags(string text)
    {
        List<Tag> pairedTags = [], openTags = [];
        for (var i = text.IndexOf('<'); i >= 0; i = text.IndexOf('<', i + 1))
        {
            if (ParseTag(text, i) is not { } tag) continue;
            if (!tag.IsClosing)
            {
                openTags.Add(tag);
                continue;
            }
            var openTagIndex = openTags.FindLastIndex(tag.Closes);
            if (openTagIndex < 0) continue;
            pairedTags.AddRange(openTags[openTagIndex], tag);
            openTags.RemoveAt(openTagIndex);
        }
        return [.. pairedTags.OrderBy(static tag => tag.Start)];
    }

    private static Tag? ParseTag(string text, int start)
    {
        var end = text.IndexOf('>', start);
        if (end < 0) return null;
        var content = text.AsSpan(start + 1, end - start - 1);
        if (content is "b" or "/b") return new("b", content[0] == '/', Color: null, start, end);
        if (content is "/color") return new("color", IsClosing: true, Color: null, start, end);
        if (!content.StartsWith("color=")) return null;
        var color = ParseColor(content["color=".Length..].Trim('"'));
        return color != null ? new("color", IsClosing: false, color, start, end) : null;
    }

    private static Color? ParseColor(ReadOnlySpan<char> text)
    {
        if (!text.StartsWith("#"))
            return _namedColors.TryGetValue(text.ToString(), out var namedColor) ? namedColor : null;
        var hasOpacity = text.Length == "#rrggbbaa".Length;
        if (!hasOpacity && text.Length != "#rrggbb".Length) return null;
        var isNumber = uint.TryParse(
            text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value);
        if (!isNumber) return null;
        return hasOpacity ? ((Color)(int)(value >> 8)) with { A = (value & 255) / 255f } : (Color)(int)value;
    }

    private readonly record struct Tag(string Name, bool IsClosing, Color? Color, int Start, int End)
    {
        public bool Closes(Tag openTag) => openTag.Name == Name;
    }
}
