using System.Text;

namespace Fenwaith.Engine;

/// <summary>The text format of the preferences: lines with kind, key and value, separated by tabs.</summary>
internal static class PreferencesFormat
{
    private const string IntegerKind = "whole", FloatKind = "real", TextKind = "text";

    /// <param name="values">Integers, floats and strings by their keys.</param>
    public static string Format(Dictionary<string, object> values)
    {
        var text = new StringBuilder();
        foreach (var (key, value) in values)
        {
            var (kind, valueText) = value switch
            {
                int integer => (IntegerKind, integer.ToString(CultureInfo.InvariantCulture)),
                float number => (FloatKind, number.ToString("R", CultureInfo.InvariantCulture)),
                _ => (TextKind, Escape((string)value)),
            };
            text.Append(kind).Append('\t').Append(Escape(key)).Append('\t').Append(valueText).Append('\n');
        }
        return text.ToString();
    }

    /// <returns>The number of unreadable lines, including a last one that may have been cut off.</returns>
    public static int Parse(string text, Dictionary<string, object> values)
    {
        var lines = text.Split('\n');
        var hasLineWithoutBreak = lines[^1] != "";
        var unreadableCount = hasLineWithoutBreak ? 1 : 0;
        foreach (var line in lines.AsSpan(0, lines.Length - 1))
            if (!TryParseLine(line, values)) unreadableCount++;
        return unreadableCount;
    }

    private static bool TryParseLine(string line, Dictionary<string, object> values)
    {
        var parts = line.Split('\t');
        if (parts.Length != 3) return false;
        var (kind, key, value) = (parts[0], parts[1], parts[2]);
        object? parsedValue = kind switch
        {
            IntegerKind => ParseInteger(value),
            FloatKind => ParseFloat(value),
            TextKind => Unescape(value),
            _ => null,
        };
        if (parsedValue == null) return false;
        values[Unescape(key)] = parsedValue;
        return true;
    }

    private static int? ParseInteger(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static float? ParseFloat(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static string Escape(string text) => text
        .Replace("\\", "\\\\") // first, or it would also escape the backslashes that the others insert
        .Replace("\t", "\\t")
        .Replace("\n", "\\n")
        .Replace("\r", "\\r");

    private static string Unescape(string text)
    {
        if (!text.Contains('\\')) return text;
        var result = new StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            var isEscaped = text[i] == '\\' && i + 1 < text.Length;
            result.Append(isEscaped ? UnescapeCharacter(text[++i]) : text[i]);
        }
        return result.ToString();

        static char UnescapeCharacter(char character) => character switch
        {
            't' => '\t',
            'n' => '\n',
            'r' => '\r',
            _ => character,
        };
    }
}
