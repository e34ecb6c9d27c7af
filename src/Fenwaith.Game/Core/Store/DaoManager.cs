namespace Fenwaith.Game;

/// <summary>
/// Offers the same methods for the unencrypted preferences as <see cref="DaoManagerEncrypted"/> does for the profile, for code that works
/// with both. Other code uses <see cref="Preferences"/> directly.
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

    public static bool ReadBool(string key, bool defaultValue) =>
        MathUtils.ConvertIntToBool(ReadInt(key, MathUtils.ConvertBoolToInt(defaultValue)));

    public static void WriteBool(string key, bool value) => WriteInt(key, MathUtils.ConvertBoolToInt(value));
    public static void DeleteKey(string key) => Preferences.Delete(key);
    public static void DeleteAll() => Preferences.DeleteAll();
}
