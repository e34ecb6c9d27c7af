using System.Text;

namespace Fenwaith.Engine;

/// <summary>Small values that are kept between runs, stored by key. Changes are saved at the end of the frame.</summary>
public static class Preferences
{
    private const string FileName = "preferences", DamagedName = "preferences.damaged";
    private static readonly Dictionary<string, object> _values = [];
    private static bool _hasChanged;

    public static int GetInteger(string key, int absent = 0) =>
        _values.TryGetValue(key, out var value) && value is int whole ? whole : absent;

    public static float GetFloat(string key, float absent = 0) =>
        _values.TryGetValue(key, out var value) && value is float real ? real : absent;

    public static string GetText(string key, string absent = "") =>
        _values.TryGetValue(key, out var value) && value is string text ? text : absent;

    public static void Set(string key, int value) => SetValue(key, value);
    public static void Set(string key, float value) => SetValue(key, value);
    public static void Set(string key, string value) => SetValue(key, value);

    public static bool Has(string key) => _values.ContainsKey(key);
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
        if (_values.TryGetValue(key, out var old) && old.Equals(value)) return;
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

    private static string Format(object value) => value is float real
        ? real.ToString("R", CultureInfo.InvariantCulture)
        : Escape(Convert.ToString(value, CultureInfo.InvariantCulture)!);

    internal static void Load()
    {
        _values.Clear();
        _hasChanged = false;
        if (Files.Read(FileName) is not { } bytes) return;
        var lines = Encoding.UTF8.GetString(bytes).Split('\n');
        var unreadable = lines.Take(lines.Length - 1).Count(static line => !ReadLine(line)) + (lines[^1] == "" ? 0 : 1);
        if (unreadable == 0) return;
        Files.Write(DamagedName, bytes);
        Log.Error($"{unreadable} lines of the settings couldn't be read. "
            + $"The file was set aside as {DamagedName}, and all other settings are kept.");
        _hasChanged = true;
    }

    private static bool ReadLine(string line)
    {
        if (line.Split('\t') is not [var kind, var key, var value]) return false;
        object? read = kind switch
        {
            "whole" when int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole) => whole,
            "real" when float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var real) => real,
            "text" => Unescape(value),
            _ => null,
        };
        if (read == null) return false;
        _values[Unescape(key)] = read;
        return true;
    }

    private static string Escape(string text) => text.Replace("\\", "\\\\").Replace("\t", "\\t").Replace("\n", "\\n").Replace("\r", "\\r");

    private static string Unescape(string text)
    {
        if (!text.Contains('\\')) return text;
        var result = new StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            var isMark = text[i] == '\\' && i + 1 < text.Length;
            result.Append(isMark ? Meant(text[++i]) : text[i]);
        }
        return result.ToString();

        static char Meant(char letter) => letter switch { 't' => '\t', 'n' => '\n', 'r' => '\r', _ => letter };
    }
}
