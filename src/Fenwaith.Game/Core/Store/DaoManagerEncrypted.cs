using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Stores the player's profile as key-value pairs, in memory and in an encrypted file.</summary>
/// <remarks>
/// The file is never overwritten before it has been read, and an unreadable file is kept under another name. Saving happens in the
/// background and takes about 20 ms. If the game is killed during that time, the previous file stays intact, but the latest purchase may be
/// lost. Waiting for the disk instead would make the game stutter.
/// </remarks>
public class DaoManagerEncrypted
{
    private const string FileName = "stringpref", UnreadableName = "stringpref.unreadable", CopyFileName = "stringpref.before";
    private const char Separator = '^';

    private readonly Cipher _cipher;
    private readonly Cipher? _olderCipher;
    private readonly List<Action> _onSaved = [];
    private Dictionary<string, Entry> _entries = [];
    private double _lastSave;
    private bool _isLoaded, _isSaveDue;
    private string? _unreadableCopy; // name of the copy of an unreadable profile, which must be on the disk before the next save

    /// <summary>Uses the same encryption key on all machines, so that a new graphics card can't make the profile unreadable.</summary>
    public DaoManagerEncrypted() : this(Deployment.CipherKey, SystemUtils.DeviceStableKey) { }

    /// <param name="olderKey">Another key, tried if the file can't be read with the current one. The next save uses the current
    /// key.</param>
    public DaoManagerEncrypted(string key, string? olderKey = null)
    {
        _cipher = Encryptor.GetCipher(key);
        if (olderKey != null) _olderCipher = Encryptor.GetCipher(olderKey);
        App.Deliveries += SaveWhenDue;
        App.Quitting += SavePreferencNow;
    }

    /// <summary>Minimum time between two automatic saves, in seconds.</summary>
    public float timeBeetwenSave { get; } = 2;

    /// <summary>Increases with every change to the profile, so that screens know when to refresh.</summary>
    public long ChangeCount { get; private set; }

    /// <summary>
    /// Whether no profile was found on this machine. A damaged profile counts as found if any of its entries was readable.
    /// </summary>
    public bool IsNew { get; private set; } = true;

    /// <summary>Loads the profile from its file, if there is one. This replaces all entries in memory.</summary>
    public void LoadPreferenc()
    {
        _isLoaded = true;
        ChangeCount++;
        if (Files.Read(FileName) is not { } bytes) return;
        var lines = Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF').Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        _entries = DecryptEntries(lines, _cipher, out var unreadable);
        if (unreadable > _entries.Count && _olderCipher != null)
        {
            var older = DecryptEntries(lines, _olderCipher, out var left);
            if (left < unreadable)
            {
                (_entries, unreadable) = (older, left);
                foreach (var entry in older.Values) entry.EncryptedLine = null; // the next save encrypts them with the new key
                SavePreferenc();
            }
        }
        IsNew = _entries.Count == 0;
        if (unreadable == 0) return;
        _unreadableCopy = Files.GetFreeName(UnreadableName);
        Files.Write(_unreadableCopy, bytes);
        Files.Finish(); // wait until the copy is on the disk
        Log.Error($"{unreadable} entries of the profile can't be read, because they are damaged or come from another device. "
            + $"The old file is kept as {_unreadableCopy}.");
    }

    private static Dictionary<string, Entry> DecryptEntries(string[] lines, Cipher cipher, out int unreadable)
    {
        var entries = new Dictionary<string, Entry>();
        unreadable = 0;
        foreach (var line in lines)
        {
            var text = cipher.Decrypt(line) ?? "";
            var end = text.IndexOf(Separator);
            if (end >= 0) entries.TryAdd(text[..end], new(text[(end + 1)..]) { EncryptedLine = line });
            else unreadable++;
        }
        return entries;
    }

    /// <summary>Starts writing the whole profile to the disk immediately.</summary>
    public void SavePreferencNow()
    {
        _isSaveDue = true;
        if (!_isLoaded || (_unreadableCopy != null && Files.IsPending(_unreadableCopy))) return;
        _isSaveDue = false;
        _unreadableCopy = null;
        Files.Write(FileName, Encoding.UTF8.GetBytes(Serialize()));
    }

    /// <summary>Schedules a save for the next frame, or for two seconds after the last automatic save if that is later.</summary>
    /// <remarks>
    /// Never saves immediately: related changes, such as the end of an upgrade and the vehicle's new level, are separate writes that must
    /// be saved together.
    /// </remarks>
    public void SavePreferenc() => _isSaveDue = true;

    /// <summary>Saves immediately, and runs a callback once the current profile is safely on the disk.</summary>
    public void SavePreferencNow(Action then)
    {
        SavePreferencNow();
        _onSaved.Add(then);
    }

    public void ClearTimeToSave() => _lastSave = 0;

    private void SaveWhenDue()
    {
        if (_onSaved.Count > 0 && !_isSaveDue && !Files.IsPending(FileName))
        {
            Action[] waiting = [.. _onSaved];
            _onSaved.Clear();
            foreach (var then in waiting) then();
        }
        if (!_isSaveDue || Clock.Now < _lastSave + timeBeetwenSave) return;
        _lastSave = Clock.Now;
        SavePreferencNow();
    }

    public bool IsSet(string key) => _entries.ContainsKey(key);

    public string ReadString(string key, string defaultVal) => _entries.TryGetValue(key, out var entry) ? entry.Value : defaultVal;

    /// <summary>Stores a text. The profile is only saved if the text has changed.</summary>
    public void WriteString(string key, string? val)
    {
        val ??= "";
        if (_entries.TryGetValue(key, out var entry) && entry.Value == val) return;
        _entries[key] = new(val);
        ChangeCount++;
        SavePreferenc();
    }

    /// <summary>
    /// Reads a number and clamps it to the given range. Pass a range wherever other values would be invalid, because a backup from a server
    /// may contain anything.
    /// </summary>
    public int ReadInt(string key, int defaultVal, int least = int.MinValue, int most = int.MaxValue) =>
        Math.Clamp(ReadNumber(key, defaultVal, NumberStyles.Integer, "int"), least, most);

    public void WriteInt(string key, int val) => WriteString(key, val.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="ReadInt"/>
    public float ReadFloat(string key, float defaultVal, float least = float.MinValue, float most = float.MaxValue) =>
        Math.Clamp(ReadNumber(key, defaultVal, NumberStyles.Float, "float"), least, most);

    public void WriteFloat(string key, float val) => WriteString(key, val.ToString("G7", CultureInfo.InvariantCulture));

    public bool ReadBool(string key, bool defaultVal) => ReadString(key, defaultVal ? "1" : "0") is "1" or "True";
    public void WriteBool(string key, bool val) => WriteString(key, val ? "1" : "0");

    /// <summary>Reads a number. An entry that isn't a valid number is replaced with the default value.</summary>
    private T ReadNumber<T>(string key, T absent, NumberStyles form, string kind) where T : INumberBase<T>
    {
        if (!_entries.TryGetValue(key, out var entry)) return absent;
        if (T.TryParse(entry.Value, form, CultureInfo.InvariantCulture, out var number) && !T.IsNaN(number)) return number;
        Log.Error($"Not convert to {kind}: {entry.Value} key: {key}");
        WriteString(key, absent.ToString(format: null, CultureInfo.InvariantCulture));
        return absent;
    }

    /// <summary>Deletes an entry, and also the unencrypted preference with the same key. The file changes with the next save.</summary>
    public void DeleteKey(string key)
    {
        if (_entries.Remove(key)) ChangeCount++;
        Preferences.Delete(key);
    }

    /// <summary>Size of the profile when sent as JSON, in characters. An escaped character counts as up to six.</summary>
    public int Length =>
        JsonSerializer.Serialize(_entries.ToDictionary(static one => one.Key, static one => one.Value.Value)).Length;

    /// <summary>Removes all entries from memory, so that a complete backup can replace them. Keeps the unencrypted preferences.</summary>
    public void Empty() => _entries.Clear();

    /// <summary>Saves a copy of the profile before another one replaces it. Only the newest copy is kept.</summary>
    public void SaveCopy() => Files.Write(CopyFileName, Encoding.UTF8.GetBytes(Serialize()));

    private string Serialize()
    {
        var file = new StringBuilder();
        foreach (var (key, entry) in _entries)
        {
            entry.EncryptedLine ??= _cipher.Encrypt($"{key}{Separator}{entry.Value}");
            file.Append(entry.EncryptedLine).Append('\n');
        }
        return file.ToString();
    }

    /// <summary>Deletes the whole profile and the unencrypted preferences, because another player takes over.</summary>
    public void DeleteAll()
    {
        Files.Delete(FileName); // first, so that the next player never gets this profile, even if the game is killed now
        Preferences.DeleteAll();
        _entries.Clear();
        ChangeCount++;
        _lastSave = 0;
        _isSaveDue = false;
        _isLoaded = true;
        IsNew = true;
    }

    private sealed class Entry(string value)
    {
        public string Value { get; } = value;

        /// <summary>
        /// The entry as an encrypted line of the file. Created when the entry is saved for the first time after a change.
        /// </summary>
        public string? EncryptedLine { get; set; }
    }
}

/// <summary>The profile's store under its old name, which some tools still use. Despite the name, it encrypts the file.</summary>
public sealed class DaoManagerPlain : DaoManagerEncrypted;
