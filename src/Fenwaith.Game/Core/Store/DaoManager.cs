namespace Fenwaith.Game;

/// <summary>
/// Gives access to the unencrypted preferences through the same methods that <see cref="DaoManagerEncrypted"/> has for the profile. Only
/// needed by code that works with both.
/// </summary>
public static class DaoManager
{
    public static bool IsSet(string key) => Preferences.HasKey(key);
    public static string ReadString(string key, string defaultValue) => Preferences.GetText(key, defaultValue);
    public static void WriteString(string key, string value) => Preferences.Set(key, value);
    public static float ReadFloat(string key, float defaultValue) => Preferences.GetFloat(key, defaultValue);
    public static void WriteFloat(string key, float value) => Preferences.Set(key, value);
    public static int ReadInt(string key, int defaultValue) => Preferences.GetInteger(key, defaultValue);
    public static void WriteInt(string key, int value) => Preferences.Set(key, value);

    public static bool ReadBool(string key, bool defaultValue) => ReadInt(key, defaultValue ? 1 : 0) != 0;
    public static void WriteBool(string key, bool value) => WriteInt(key, value ? 1 : 0);
    public static void DeleteKey(string key) => Preferences.Delete(key);
    public static void DeleteAll() => Preferences.DeleteAll();
}
