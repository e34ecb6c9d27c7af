using System.Buffers;

namespace Fenwaith.Net;

/// <summary>
/// Texts made of records, and records made of fields: written so that no player can forge one, read without trusting anybody.
/// </summary>
public static class Records
{
    /// <summary>How a moment is written in a field.</summary>
    public const string TimeForm = "yyyy-MM-dd HH:mm:ss";

    private static readonly ImmutableArray<string> _forbidden =
        [Separator.Field, Separator.Record, Separator.Pair, Separator.Clan, Separator.WarTime, Separator.Ranking, Separator.Line];
    private static readonly SearchValues<string> _anyForbidden = SearchValues.Create(_forbidden.AsSpan(), StringComparison.Ordinal);

    /// <summary>One record. What would end a field before its time is taken out of it.</summary>
    public static string Join(string separator, params IEnumerable<string> fields) =>
        string.Join(separator, fields.Select(field => Clean(field, separator)));

    /// <summary>Records one behind the other, each closed by the separator.</summary>
    public static string List(IEnumerable<string> records, string separator = Separator.Record) =>
        string.Concat(records.Select(record => record + separator));

    /// <summary>All pieces, empty ones too, for texts in which the place of a piece tells what it is.</summary>
    public static string[] Split(string? text, string separator) => text?.Split(separator) ?? [];

    /// <summary>The pieces that say something, without blanks around them.</summary>
    public static string[] Items(string? text, string separator = Separator.Record) =>
        text?.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) ?? [];

    /// <summary>Reads each record by itself. One that does not fit is left out and harms no other.</summary>
    public static List<T> Read<T>(string? text, Func<FieldReader, T> read, string record = Separator.Record, string field = Separator.Field)
    {
        List<T> all = [];
        foreach (var item in Items(text, record))
        {
            var fields = new FieldReader(item, field);
            var made = read(fields);
            if (!fields.HasFailed) all.Add(made);
        }
        return all;
    }

    /// <summary>A text that somebody has typed, without anything that separates records or fields.</summary>
    /// <param name="own">A further separator that must not be in it.</param>
    public static string Clean(string text, string own = Separator.Field)
    {
        if (!IsClean(text, own)) text = Without(text, own);
        // The separators around it may make up another one with its first or last signs.
        while (!IsClean(text + own[..^1], own)) text = text[..^1];
        while (!IsClean(own[1..] + text + own[..^1], own)) text = text[1..];
        return text;
    }

    private static bool IsClean(string text, string own) =>
        !text.Contains(own, StringComparison.Ordinal) && !text.AsSpan().ContainsAny(_anyForbidden);

    private static string Without(string text, string own)
    {
        // What is left around a separator may make up another one. To look through all of it again for each would take for ever.
        string[] separators = [own, .. _forbidden];
        var clean = new char[text.Length];
        var length = 0;
        foreach (var letter in text)
        {
            clean[length++] = letter;
            foreach (var separator in separators)
                if (clean.AsSpan(0, length).EndsWith(separator)) length -= separator.Length;
        }
        return new(clean, 0, length);
    }
}
