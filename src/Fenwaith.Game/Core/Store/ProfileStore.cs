using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>Stores the player's profile as key-value pairs in an encrypted file. Saves changes automatically.</summary>
public partial class ProfileStore
{
    private readonly ProfileFile _file;
    private Dictionary<string, ProfileEntry> _entries = [];

    /// <summary>Uses one key on all machines. Older versions derived it from the hardware, which can change.</summary>
    public ProfileStore() : this(Deployment.CipherKey, SystemUtils.DeviceStableKey) { }

    /// <param name="previousKey">Another key, tried if the file can't be read with the current one. The next save uses
    /// the current key.</param>
    public ProfileStore(string key, string? previousKey = null)
    {
        var format = new ProfileFormat(key, previousKey);
        _file = new(format, getEntries: () => _entries);
        App.FrameStarting += _file.Update;
        App.Quitting += _file.Save;
    }

    public long ChangeCount { get; private set; } // increases with every change, so that screens refresh

    /// <summary>Whether no profile was found. A damaged one counts as found if any entry was readable.</summary>
    public bool IsNewProfile { get; private set; } = true;

    /// <summary>Replaces the entries in memory with those in the file, if there is one.</summary>
    public void Load()
    {
        ChangeCount++;
        if (_file.Read() is not { } entries) return;
        _entries = entries;
        IsNewProfile = entries.Count == 0;
    }

    public void Save() => _file.Save();

    /// <inheritdoc cref="ProfileFile.Save(Action)"/>
    public void Save(Action onSaved) => _file.Save(onSaved);

    /// <inheritdoc cref="ProfileFile.SaveBackup"/>
    public void SaveBackup() => _file.SaveBackup();
    public void SkipSaveDelay() => _file.SkipDelay();

    public bool IsSet(string key) => _entries.ContainsKey(key);

    public string ReadString(string key, string defaultValue) => _entries.TryGetValue(key, out var entry) ? entry.Value : defaultValue;

    /// <summary>Stores a string. If it has changed, the profile is saved soon.</summary>
    public void WriteString(string key, string? value)
    {
        value ??= "";
        if (_entries.TryGetValue(key, out var entry) && entry.Value == value) return;
        _entries[key] = new(value);
        ChangeCount++;
        _file.ScheduleSave();
    }

    /// <summary>Reads a number and clamps it to a range, because a backup from a server may contain anything.</summary>
    public int ReadInt(string key, int defaultValue, int min = int.MinValue, int max = int.MaxValue) =>
        Math.Clamp(ReadOrRepair(key, defaultValue, NumberStyles.Integer, "int"), min, max);

    public void WriteInt(string key, int value) => WriteString(key, value.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="ReadInt"/>
    public float ReadFloat(string key, float defaultValue, float min = float.MinValue, float max = float.MaxValue) =>
        Math.Clamp(ReadOrRepair(key, defaultValue, NumberStyles.Float, "float"), min, max);

    public void WriteFloat(string key, float value) => WriteString(key, value.ToString("G7", CultureInfo.InvariantCulture));

    /// <summary>Reads a flag, which a server's backup may contain as "True".</summary>
    public bool ReadBool(string key, bool defaultValue) => ReadString(key, defaultValue ? "1" : "0") is "1" or "True";

    public void WriteBool(string key, bool value) => WriteString(key, value ? "1" : "0");

    /// <summary>Reads a number. If an entry isn't one, it is replaced with the default value.</summary>
    private T ReadOrRepair<T>(string key, T defaultValue, NumberStyles style, string typeName) where T : INumberBase<T>
    {
        if (!_entries.TryGetValue(key, out var entry)) return defaultValue;
        if (T.TryParse(entry.Value, style, CultureInfo.InvariantCulture, out var number) && !T.IsNaN(number)) return number;
        Log.Error($"Not convert to {typeName}: {entry.Value} key: {key}");
        WriteString(key, defaultValue.ToString(format: null, CultureInfo.InvariantCulture));
        return defaultValue;
    }

    /// <summary>Deletes an entry and the unencrypted preference with the same key. Doesn't cause a save.</summary>
    public void DeleteKey(string key)
    {
        if (_entries.Remove(key)) ChangeCount++;
        Preferences.Delete(key);
    }

    /// <summary>Measures the profile as JSON, in characters. An escaped character counts as up to six.</summary>
    public int GetJsonLength() =>
        JsonSerializer.Serialize(_entries.ToDictionary(static entry => entry.Key, static entry => entry.Value.Value)).Length;

    /// <summary>Removes all entries from memory, but not from the file, before a backup replaces them.</summary>
    public void Clear() => _entries.Clear();

    /// <summary>Deletes the whole profile and the unencrypted preferences, because another player takes over.</summary>
    public void DeleteAll()
    {
        _file.Delete(); // deleted first, so that the next player never gets this profile, even if the game is killed now
        Preferences.DeleteAll();
        _entries.Clear();
        ChangeCount++;
        IsNewProfile = true;
    }
}
