using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>Stores the player's profile as key-value pairs, in memory and in an encrypted file.</summary>
/// <remarks>
/// The file is never overwritten before it has been read, and an unreadable file is kept under another name. Saving happens in the
/// background and takes about 20 ms. If the game is killed during that time, the previous file stays intact, but the latest purchase may be
/// lost. Waiting for the disk instead would make the game stutter.
/// </remarks>
public class DaoManagerEncrypted
{
    private const string FileName = "stringpref", UnreadableFileName = "stringpref.unreadable", BackupFileName = "stringpref.before";

    private readonly ProfileFormat _format;
    private readonly List<Action> _saveCallbacks = [];
    private Dictionary<string, ProfileEntry> _entries = [];
    private double _lastSaveTime;
    private bool _isLoaded, _isSaveDue;
    private string? _unreadableCopyName; // file name of an unreadable profile's backup, which must be written before the next save

    /// <summary>Uses the same encryption key on all machines, so that a new graphics card can't make the profile unreadable.</summary>
    public DaoManagerEncrypted() : this(Deployment.CipherKey, SystemUtils.DeviceStableKey) { }

    /// <param name="previousKey">Another key, tried if the file can't be read with the current one. The next save uses the current
    /// key.</param>
    public DaoManagerEncrypted(string key, string? previousKey = null)
    {
        _format = new(key, previousKey);
        App.FrameStarting += SaveWhenDue;
        App.Quitting += SavePreferencNow;
    }

    /// <summary>Minimum time between two automatic saves, in seconds.</summary>
    public float timeBeetwenSave { get; } = 2;

    /// <summary>Increases with every change to the profile, so that screens know when to refresh.</summary>
    public long ChangeCount { get; private set; }

    /// <summary>
    /// Whether no profile was found on this machine. A damaged profile counts as found if any of its entries was readable.
    /// </summary>
    public bool IsNewProfile { get; private set; } = true;

    /// <summary>Loads the profile from its file, if there is one. This replaces all entries in memory.</summary>
    public void LoadPreferenc()
    {
        _isLoaded = true;
        ChangeCount++;
        if (Files.Read(FileName) is not { } bytes) return;
        var content = _format.Read(bytes);
        _entries = content.Entries;
        IsNewProfile = _entries.Count == 0;
        if (content.HasPreviousKey) SavePreferenc();
        if (content.UnreadableCount > 0) KeepUnreadableFile(bytes, content.UnreadableCount);
    }

    private void KeepUnreadableFile(byte[] bytes, int unreadableCount)
    {
        _unreadableCopyName = Files.GetFreeName(UnreadableFileName);
        Files.Write(_unreadableCopyName, bytes);
        Files.Finish(); // wait until the copy is on the disk
        Log.Error($"{unreadableCount} entries of the profile can't be read, because they are damaged or come from another device. "
            + $"The old file is kept as {_unreadableCopyName}.");
    }

    /// <summary>Starts writing the whole profile to the disk immediately.</summary>
    public void SavePreferencNow()
    {
        _isSaveDue = true;
        if (!_isLoaded || (_unreadableCopyName != null && Files.IsPending(_unreadableCopyName))) return;
        _isSaveDue = false;
        _unreadableCopyName = null;
        Files.Write(FileName, _format.Write(_entries));
    }

    /// <summary>Schedules a save for the next frame, but no earlier than two seconds after the last automatic save.</summary>
    /// <remarks>
    /// Never saves immediately, so that related changes are saved together, such as the end of an upgrade and the vehicle's new level.
    /// </remarks>
    public void SavePreferenc() => _isSaveDue = true;

    /// <summary>Saves immediately, and runs a callback once the current profile is safely on the disk.</summary>
    public void SavePreferencNow(Action onSaved)
    {
        SavePreferencNow();
        _saveCallbacks.Add(onSaved);
    }

    public void ClearTimeToSave() => _lastSaveTime = 0;

    private void SaveWhenDue()
    {
        if (_saveCallbacks.Count > 0 && !_isSaveDue && !Files.IsPending(FileName))
        {
            Action[] callbacks = [.. _saveCallbacks];
            _saveCallbacks.Clear();
            foreach (var callback in callbacks) callback();
        }
        if (!_isSaveDue || Clock.Now < _lastSaveTime + timeBeetwenSave) return;
        _lastSaveTime = Clock.Now;
        SavePreferencNow();
    }

    public bool IsSet(string key) => _entries.ContainsKey(key);

    public string ReadString(string key, string defaultValue) => _entries.TryGetValue(key, out var entry) ? entry.Value : defaultValue;

    /// <summary>Stores a string. The profile is only saved if the string has changed.</summary>
    public void WriteString(string key, string? value)
    {
        value ??= "";
        if (_entries.TryGetValue(key, out var entry) && entry.Value == value) return;
        _entries[key] = new(value);
        ChangeCount++;
        SavePreferenc();
    }

    /// <summary>
    /// Reads a number and clamps it to the given range. Pass a range wherever other values would be invalid, because a backup from a server
    /// may contain anything.
    /// </summary>
    public int ReadInt(string key, int defaultValue, int min = int.MinValue, int max = int.MaxValue) =>
        Math.Clamp(ReadNumber(key, defaultValue, NumberStyles.Integer, "int"), min, max);

    public void WriteInt(string key, int value) => WriteString(key, value.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="ReadInt"/>
    public float ReadFloat(string key, float defaultValue, float min = float.MinValue, float max = float.MaxValue) =>
        Math.Clamp(ReadNumber(key, defaultValue, NumberStyles.Float, "float"), min, max);

    public void WriteFloat(string key, float value) => WriteString(key, value.ToString("G7", CultureInfo.InvariantCulture));

    public bool ReadBool(string key, bool defaultValue) => ReadString(key, defaultValue ? "1" : "0") is "1" or "True";
    public void WriteBool(string key, bool value) => WriteString(key, value ? "1" : "0");

    /// <summary>Reads a number. An entry that isn't a valid number is replaced with the default value.</summary>
    private T ReadNumber<T>(string key, T defaultValue, NumberStyles style, string typeName) where T : INumberBase<T>
    {
        if (!_entries.TryGetValue(key, out var entry)) return defaultValue;
        if (T.TryParse(entry.Value, style, CultureInfo.InvariantCulture, out var number) && !T.IsNaN(number)) return number;
        Log.Error($"Not convert to {typeName}: {entry.Value} key: {key}");
        WriteString(key, defaultValue.ToString(format: null, CultureInfo.InvariantCulture));
        return defaultValue;
    }

    /// <summary>Deletes an entry, and also the unencrypted preference with the same key. The file changes with the next save.</summary>
    public void DeleteKey(string key)
    {
        if (_entries.Remove(key)) ChangeCount++;
        Preferences.Delete(key);
    }

    /// <summary>Size of the profile when sent as JSON, in characters. An escaped character counts as up to six.</summary>
    public int Length =>
        JsonSerializer.Serialize(_entries.ToDictionary(static entry => entry.Key, static entry => entry.Value.Value)).Length;

    /// <summary>Removes all entries from memory, so that a complete backup can replace them. Keeps the unencrypted preferences.</summary>
    public void Empty() => _entries.Clear();

    /// <summary>Saves a copy of the profile before another one replaces it. Only the newest copy is kept.</summary>
    public void SaveBackupFile() => Files.Write(BackupFileName, _format.Write(_entries));

    /// <summary>Deletes the whole profile and the unencrypted preferences, because another player takes over.</summary>
    public void DeleteAll()
    {
        Files.Delete(FileName); // deleted first, so that the next player never gets this profile, even if the game is killed now
        Preferences.DeleteAll();
        _entries.Clear();
        ChangeCount++;
        _lastSaveTime = 0;
        _isSaveDue = false;
        _isLoaded = true;
        IsNewProfile = true;
    }
}

/// <summary>The profile's store under its old name, which some tools still use. Despite the name, it encrypts the file.</summary>
public sealed class DaoManagerPlain : DaoManagerEncrypted;
