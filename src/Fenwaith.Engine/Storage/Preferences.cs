using System.Text;

namespace Fenwaith.Engine;

/// <summary>Small values that are kept between runs, stored by key. Changes are saved at the end of the frame.</summary>
public static class Preferences
{
    private const string FileName = "preferences", DamagedFileName = "preferences.damaged";
    private static readonly Dictionary<string, object> _values = [];
    private static bool _hasChanged;

    public static int GetInteger(string key, int defaultValue = 0) =>
        _values.TryGetValue(key, out var value) && value is int integer ? integer : defaultValue;

    public static float GetFloat(string key, float defaultValue = 0) =>
        _values.TryGetValue(key, out var value) && value is float number ? number : defaultValue;

    public static string GetText(string key, string defaultValue = "") =>
        _values.TryGetValue(key, out var value) && value is string text ? text : defaultValue;

    public static void Set(string key, int value) => SetValue(key, value);
    public static void Set(string key, float value) => SetValue(key, value);
    public static void Set(string key, string value) => SetValue(key, value);

    public static bool HasKey(string key) => _values.ContainsKey(key);
    public static void Delete(string key) => _hasChanged |= _values.Remove(key);

    /// <summary>Deletes all values, including <see cref="Secrets"/>.</summary>
    public static void DeleteAll()
    {
        _hasChanged |= _values.Count > 0;
        _values.Clear();
        Secrets.DeleteAll();
    }

    private static void SetValue(string key, object value)
    {
        if (_values.TryGetValue(key, out var oldValue) && oldValue.Equals(value)) return;
        _values[key] = value;
        _hasChanged = true;
    }

    internal static void Save()
    {
        if (!_hasChanged) return;
        _hasChanged = false;
        var text = new StringBuilder();
        foreach (var (key, value) in _values)
        {
            var kind = value switch { int => "whole", float => "real", _ => "text" };
            text.Append(kind).Append('\t').Append(Escape(key)).Append('\t').Append(Format(value)).Append('\n');
        }
        Files.Write(FileName, Encoding.UTF8.GetBytes(text.ToString()));
    }

    private static string Format(object value) => value is float number
        ? number.ToString("R", CultureInfo.InvariantCulture)
        : Escape(Convert.ToString(value, CultureInfo.InvariantCulture)!);

    internal static void Load()
    {
        _values.Clear();
        _hasChanged = false;
        if (Files.Read(FileName) is not { } bytes) return;
        var lines = Encoding.UTF8.GetString(bytes).Split('\n');
        var unreadableCount = lines.Take(lines.Length - 1).Count(static line => !ParseLine(line)) + (lines[^1] == "" ? 0 : 1);
        if (unreadableCount == 0) return;
        Files.Write(DamagedFileName, bytes);
        Log.Error($"{unreadableCount} lines of the settings couldn't be read. "
            + $"The file was set aside as {DamagedFileName}, and all other settings are kept.");
        _hasChanged = true;
    }

    private static bool ParseLine(string line)
    {
        if (line.Split('\t') is not [var kind, var key, var value]) return false;
        object? parsedValue = kind switch
        {
            "whole" when int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var integer) => integer,
            "real" when float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) => number,
            "text" => Unescape(value),
            _ => null,
        };
        if (parsedValue == null) return false;
        _values[Unescape(key)] = parsedValue;
        return true;
    }

    private static string Escape(string text) => text.Replace("\\", "\\\\").Replace("\t", "\\t").Replace("\n", "\\n").Replace("\r", "\\r");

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

        static char UnescapeCharacter(char character) => character switch { 't' => '\t', 'n' => '\n', 'r' => '\r', _ => character };
    }
}
