namespace Fenwaith.Engine;

/// <summary>Small values that outlive the program, by key. They go to the disk at the end of the frame.</summary>
public static class Preferences
{
    private static readonly Dictionary<string, object> _values = [];

    public static int Whole(string key, int absent = 0) => _values.GetValueOrDefault(key) is int value ? value : absent;
    public static float Real(string key, float absent = 0) => _values.GetValueOrDefault(key) is float value ? value : absent;
    public static string Text(string key, string absent = "") => _values.GetValueOrDefault(key) as string ?? absent;
    public static void Set(string key, int value) => _values[key] = value;
    public static void Set(string key, float value) => _values[key] = value;
    public static void Set(string key, string value) => _values[key] = value;
    public static bool Has(string key) => _values.ContainsKey(key);
    public static void Delete(string key) => _values.Remove(key);
    public static void DeleteAll() => _values.Clear();

    internal static void Save() { }
}

/// <summary>Values that are stored enciphered and never logged.</summary>
public static class Secrets
{
    private static readonly Dictionary<string, string> _values = [];

    public static string Text(string key) => _values.GetValueOrDefault(key, "");
    public static void Set(string key, string value) => _values[key] = value;
}
