using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Stores the player's whole profile as texts by key, in memory and in a file with encrypted lines.</summary>
/// <remarks>
/// The file is never written before it has been read, and an unreadable file is kept under another name. Saves are written in the
/// background, and the disk always holds a complete version. Writing takes about 20 ms. If the game is killed in that time, the last
/// purchase may be lost, but waiting for the disk would cost a frame.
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
    private string? _unreadableCopy; // copy of an unreadable file, which must be on the disk before the next save

    /// <summary>Uses the same key on all machines, so that changes to this machine can't make the profile unreadable.</summary>
    public DaoManagerEncrypted() : this(Deployment.CipherKey, SystemUtils.DeviceStableKey) { }

    /// <param name="olderKey">An older key, tried if the file can't be read with the current one. The next save uses the current
    /// key.</param>
    public DaoManagerEncrypted(string key, string? olderKey = null)
    {
        _cipher = Encryptor.GetCipher(key);
        if (olderKey != null) _olderCipher = Encryptor.GetCipher(olderKey);
        App.Deliveries += SaveWhenDue;
        App.Quitting += SavePreferencNow;
    }

    /// <summary>Seconds of game time between two automatic saves.</summary>
    public float timeBeetwenSave { get; } = 2;

    /// <summary>A counter that increases with every change, so that screens know when they have to update.</summary>
    public long ChangeCount { get; private set; }

    /// <summary>Whether there was no profile, not even a damaged one that was partly readable.</summary>
    public bool IsNew { get; private set; } = true;

    /// <summary>Reads the file, if there is one. It replaces all entries that were written before.</summary>
    public void LoadPreferenc()
    {
        _isLoaded = true;
        ChangeCount++;
        if (Files.Read(FileName) is not { } bytes) return;
        var lines = Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF').Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        _entries = Read(lines, _cipher, out var unreadable);
        if (unreadable > _entries.Count && _olderCipher != null)
        {
            var older = Read(lines, _olderCipher, out var left);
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
        Files.Finish(); // the only time that the game waits for the disk
        Log.Error($"{unreadable} entries of the profile can't be read, because they are damaged or come from another device. "
            + $"The old file is kept as {_unreadableCopy}.");
    }

    private static Dictionary<string, Entry> Read(string[] lines, Cipher cipher, out int unreadable)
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

    /// <summary>Saves the profile in the next frame, but not within two seconds of the last automatic save.</summary>
    /// <remarks>
    /// Never saves immediately, because related changes, such as the end of an upgrade and its new level, take several writes and must be
    /// saved together.
    /// </remarks>
    public void SavePreferenc() => _isSaveDue = true;

    /// <summary>Saves immediately, and calls back when the current profile is on the disk, safe from a crash.</summary>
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

    /// <summary>Writes a text. The profile is only saved if the text has changed.</summary>
    public void WriteString(string key, string? val)
    {
        val ??= "";
        if (_entries.TryGetValue(key, out var entry) && entry.Value == val) return;
        _entries[key] = new(val);
        ChangeCount++;
        SavePreferenc();
    }

    /// <summary>
    /// Reads a number and clamps it to the given range. Pass a range if some values would be invalid, because a backup may contain
    /// anything.
    /// </summary>
    public int ReadInt(string key, int defaultVal, int least = int.MinValue, int most = int.MaxValue) =>
        Math.Clamp(Read(key, defaultVal, NumberStyles.Integer, "int"), least, most);

    public void WriteInt(string key, int val) => WriteString(key, val.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="ReadInt"/>
    public float ReadFloat(string key, float defaultVal, float least = float.MinValue, float most = float.MaxValue) =>
        Math.Clamp(Read(key, defaultVal, NumberStyles.Float, "float"), least, most);

    public void WriteFloat(string key, float val) => WriteString(key, val.ToString("G7", CultureInfo.InvariantCulture));

    public bool ReadBool(string key, bool defaultVal) => ReadString(key, defaultVal ? "1" : "0") is "1" or "True";
    public void WriteBool(string key, bool val) => WriteString(key, val ? "1" : "0");

    /// <summary>Reads a number. Replaces a text that isn't a valid number with the default.</summary>
    private T Read<T>(string key, T absent, NumberStyles form, string kind) where T : INumberBase<T>
    {
        if (!_entries.TryGetValue(key, out var entry)) return absent;
        if (T.TryParse(entry.Value, form, CultureInfo.InvariantCulture, out var number) && !T.IsNaN(number)) return number;
        Log.Error($"Not convert to {kind}: {entry.Value} key: {key}");
        WriteString(key, absent.ToString(format: null, CultureInfo.InvariantCulture));
        return absent;
    }

    /// <summary>Deletes an entry and the plain preference with the same key. The file changes with the next save.</summary>
    public void DeleteKey(string key)
    {
        if (_entries.Remove(key)) ChangeCount++;
        Preferences.Delete(key);
    }

    /// <summary>Size of all entries in characters of JSON, which is how they are sent. An escaped character counts as up to six.</summary>
    public int Length => JsonSerializer.Serialize(_entries.ToDictionary(static one => one.Key, static one => one.Value.Value)).Length;

    /// <summary>Removes all entries before a whole profile is written. Keeps the plain preferences.</summary>
    public void Empty() => _entries.Clear();

    /// <summary>Saves a copy before another profile replaces this one. Only the newest copy is kept.</summary>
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

    /// <summary>Deletes everything, including the plain preferences, because another player takes over.</summary>
    public void DeleteAll()
    {
        Files.Delete(FileName); // first, so that no login finds another player's profile, even if the game is killed now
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

        /// <summary>The entry as an encrypted line of the file. Created at the first save after a change.</summary>
        public string? EncryptedLine { get; set; }
    }
}

/// <summary>The same store under its old name, which some tools still use. Encrypts the file, despite the name.</summary>
public sealed class DaoManagerPlain : DaoManagerEncrypted;
