using System.Text;

namespace Fenwaith.Engine;

/// <summary>Small values that are kept between runs, stored by key. Changes are saved at the end of the frame.</summary>
public static class Preferences
{
    private const string FileName = "preferences", DamagedFileName = "preferences.damaged";
    private static readonly Dictionary<string, object> _values = []; // integers, floats and strings by their keys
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
        Files.Write(FileName, Encoding.UTF8.GetBytes(PreferencesFormat.Format(_values)));
    }

    internal static void Load()
    {
        _values.Clear();
        _hasChanged = false;
        if (Files.Read(FileName) is not { } bytes) return;
        var unreadableCount = PreferencesFormat.Parse(Encoding.UTF8.GetString(bytes), _values);
        if (unreadableCount == 0) return;
        Files.Write(DamagedFileName, bytes);
        Log.Error($"{unreadableCount} lines of the settings couldn't be read. "
            + $"The file was set aside as {DamagedFileName}, and all other settings are kept.");
        _hasChanged = true; // save the file without the damaged lines
    }
}
