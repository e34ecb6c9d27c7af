namespace Fenwaith.Engine;

/// <summary>
/// Text with formatting tags: &lt;b&gt;, and &lt;color=#rrggbb[aa]&gt; or a colour name. Unknown and unclosed tags are shown as text.
/// </summary>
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

    /// <summary>Calls a function for each letter, with its colour (null for the label's own) and whether it is bold.</summary>
    internal static void Read(string text, Action<char, Color?, bool> handleLetter)
    {
        List<(string Name, Color? Color)> openTags = [];
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '<' && ParseTag(text, i) is { } tag)
            {
                if (!tag.IsClosing && IsClosedLater(text, tag))
                {
                    openTags.Add((tag.Name, tag.Color));
                    i = tag.End;
                    continue;
                }
                if (tag.IsClosing && openTags.FindLastIndex(openTag => openTag.Name == tag.Name) is >= 0 and var lastIndex)
                {
                    openTags.RemoveAt(lastIndex);
                    i = tag.End;
                    continue;
                }
            }
            if (text[i] == WordJoiner) continue;
            var color = openTags.FindLast(static openTag => openTag.Color != null).Color;
            handleLetter(text[i], color, openTags.Exists(static openTag => openTag.Name == "b"));
        }
    }

    private readonly record struct Tag(string Name, bool IsClosing, Color? Color, int End);

    /// <summary>Returns the tag that starts at a given index, or null if there is none.</summary>
    private static Tag? ParseTag(string text, int start)
    {
        var end = text.IndexOf('>', start);
        if (end < 0) return null;
        var content = text.AsSpan(start + 1, end - start - 1);
        if (content is "b" or "/b") return new("b", content[0] == '/', Color: null, end);
        if (content is "/color") return new("color", IsClosing: true, Color: null, end);
        if (!content.StartsWith("color=")) return null;
        return ParseColor(content[6..].Trim('"')) is { } color ? new("color", IsClosing: false, color, end) : null;
    }

    private static Color? ParseColor(ReadOnlySpan<char> text)
    {
        if (!text.StartsWith("#")) return _namedColors.TryGetValue(text.ToString(), out var namedColor) ? namedColor : null;
        if (text.Length is not (7 or 9)) return null;
        if (!uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return null;
        return text.Length == 7 ? (Color)(int)value : ((Color)(int)(value >> 8)) with { A = (value & 255) / 255f };
    }

    /// <summary>Whether a tag is closed later in the text.</summary>
    private static bool IsClosedLater(string text, Tag openingTag)
    {
        var depth = 1;
        for (var i = text.IndexOf('<', openingTag.End); i >= 0; i = text.IndexOf('<', i + 1))
        {
            if (ParseTag(text, i) is not { } tag || tag.Name != openingTag.Name) continue;
            depth += tag.IsClosing ? -1 : 1;
            if (depth == 0) return true;
        }
        return false;
    }
}
