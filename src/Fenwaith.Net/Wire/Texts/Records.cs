using System.Buffers;

namespace Fenwaith.Net;

/// <summary>The separators in strings that clients and servers exchange or store. Never change them.</summary>
public static class Separator
{
    // The server's replies and messages between clients consist of records, and these of fields. Each record ends with
    // a separator, including the last one: "Ann*#%#*5*%&%*Bob*#%#*7*%&%*" are two records with two fields each.
    public const string Field = "*#%#*", Record = "*%&%*";

    // These are used in price lists, lists of clans, notifications with the time of a war, and the ranking of clans.
    public const string Pair = "**%**", Clan = ";*&*;", WarTime = "#&*&#", Ranking = "<%*%>";

    /// <summary>Separates the fields of a participant's record, which is the player's name in a battle room.</summary>
    public const string Participant = ".%$%.";

    // Each of these is used in one kind of short list.
    public const string Item = ",", Group = "/"; // numbers and names, and several such lists
    public const string Line = "\n"; // lines of text, and participants' records
    public const string Message = ";"; // ids of messages
    public const string Stat = "|"; // the values of a vehicle or weapon
    public const string Setting = "&", SettingValue = ":"; // the server's settings: "name:value&name:value"
    public const string Number = "x"; // prices of achievements
}

/// <summary>Writes and reads strings made of records, so that no text can forge a record.</summary>
public static class Records
{
    public const string TimeFormat = "yyyy-MM-dd HH:mm:ss";

    /// <summary>The separators that no player's text may contain, because it is sent in strings with them.</summary>
    private static readonly ImmutableArray<string> _forbiddenSeparators =
    [
        Separator.Field, Separator.Record, Separator.Pair, Separator.Clan,
        Separator.WarTime, Separator.Ranking, Separator.Line,
    ];

    private static readonly SearchValues<string> _separatorSearch =
        SearchValues.Create(_forbiddenSeparators.AsSpan(), StringComparison.Ordinal);

    /// <summary>Joins fields into a record. Separators inside a field are removed.</summary>
    public static string Join(string separator, params IEnumerable<string> fields) =>
        string.Join(separator, fields.Select(field => CleanText(field, separator)));

    /// <summary>Joins records, whose fields are already clean. Each is followed by the separator.</summary>
    public static string JoinRecords(IEnumerable<string> records, string separator = Separator.Record) =>
        string.Concat(records.Select(record => record + separator));

    /// <summary>Splits a string and returns all parts, even empty ones, so that each keeps its index.</summary>
    public static string[] Split(string? text, string separator) => text?.Split(separator) ?? [];

    /// <summary>Splits a string into records. Empty ones are left out, and whitespace around them is removed.</summary>
    public static string[] SplitRecords(string? text, string separator = Separator.Record) =>
        text?.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) ?? [];

    /// <summary>Reads all valid records, and skips the others.</summary>
    public static List<T> Read<T>(
        string? text, Func<FieldReader, T> readRecord,
        string recordSeparator = Separator.Record, string fieldSeparator = Separator.Field)
    {
        List<T> validRecords = [];
        foreach (var recordText in SplitRecords(text, recordSeparator))
        {
            var fields = new FieldReader(recordText, fieldSeparator);
            var newRecord = readRecord(fields);
            if (!fields.HasFailed) validRecords.Add(newRecord);
        }
        return validRecords;
    }

    /// <summary>Removes everything from a text that could be read as a separator.</summary>
    /// <param name="fieldSeparator">The separator that will stand before and after the text.</param>
    public static string CleanText(string text, string fieldSeparator = Separator.Field)
    {
        if (!IsClean(text, fieldSeparator)) text = RemoveSeparators(text, fieldSeparator);
        return TrimPartialSeparators(text, fieldSeparator);
    }

    /// <summary>Shortens a text whose ends would form another separator with those around it.</summary>
    private static string TrimPartialSeparators(string text, string fieldSeparator)
    {
        // For example, the text "a*%&%" and the separator "*#%#*" after it contain "*%&%*", the end of a record.
        var endOfSeparatorBefore = fieldSeparator[1..];
        var startOfSeparatorAfter = fieldSeparator[..^1];
        while (!IsClean(text + startOfSeparatorAfter, fieldSeparator)) text = text[..^1];
        while (!IsClean(endOfSeparatorBefore + text + startOfSeparatorAfter, fieldSeparator)) text = text[1..];
        return text;
    }

    private static bool IsClean(string text, string fieldSeparator) =>
        !text.Contains(fieldSeparator, StringComparison.Ordinal) && !text.AsSpan().ContainsAny(_separatorSearch);

    private static string RemoveSeparators(string text, string fieldSeparator)
    {
        // Removing a separator may join the parts of another one, so check after each character. Searching the whole
        // text again would be slow.
        string[] separators = [fieldSeparator, .. _forbiddenSeparators];
        var cleanText = new char[text.Length];
        var length = 0;
        foreach (var character in text)
        {
            cleanText[length++] = character;
            foreach (var separator in separators)
                if (cleanText.AsSpan(0, length).EndsWith(separator)) length -= separator.Length; // removes it
        }
        return new(cleanText, 0, length);
    }
}
