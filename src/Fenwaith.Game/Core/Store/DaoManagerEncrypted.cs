using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's whole profile: texts by key, in memory and in one file whose lines are enciphered.</summary>
/// <remarks>
/// The file belongs to the player. It is never written before it was read, and what can't be read is kept in a file of its own. A save
/// hands the bytes to the engine's writer, which never leaves the disk without a whole version. That takes some 20 ms: whoever kills the
/// game in this time may find the balance from before his last purchase. Waiting for the disk would cost a frame.
/// </remarks>
public class DaoManagerEncrypted
{
    private const string FileName = "stringpref", AsideName = "stringpref.unreadable", CopyName = "stringpref.before";
    private const char Separator = '^';

    private readonly Cipher _cipher;
    private readonly Cipher? _olderCipher;
    private readonly List<Action> _whenSaved = [];
    private Dictionary<string, Entry> _entries = [];
    private double _lastSave;
    private bool _isLoaded, _isSaveDue;
    private string? _aside; // the file before it goes on the disk first

    /// <summary>The key is the same on all machines, so that nothing that happens to this one can lock the profile.</summary>
    public DaoManagerEncrypted() : this(Deployment.CipherKey, SystemUtils.DeviceStableKey) { }

    /// <param name="olderKey">Tried when the file can't be read with the key; the next save then uses the key.</param>
    public DaoManagerEncrypted(string key, string? olderKey = null)
    {
        _cipher = Encryptor.CipherOf(key);
        if (olderKey != null) _olderCipher = Encryptor.CipherOf(olderKey);
        App.Deliveries += SaveWhenDue;
        App.Quitting += SavePreferencNow;
    }

    /// <summary>Game seconds between two saves that nobody forced.</summary>
    public float timeBeetwenSave { get; } = 2;

    /// <summary>Rises whenever an entry changes, so whoever shows the profile looks again only when this has moved.</summary>
    public long Changes { get; private set; }

    /// <summary>There was no profile, not even a damaged one of which something could be read.</summary>
    public bool IsNew { get; private set; } = true;

    /// <summary>Reads the file. What was written before that and stands in no file is lost.</summary>
    public void LoadPreferenc()
    {
        _isLoaded = true;
        Changes++;
        if (Files.Read(FileName) is not { } bytes) return;
        var lines = Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF').Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        _entries = Read(lines, _cipher, out var unreadable);
        if (unreadable > _entries.Count && _olderCipher != null)
        {
            var older = Read(lines, _olderCipher, out var left);
            if (left < unreadable)
            {
                (_entries, unreadable) = (older, left);
                foreach (var entry in older.Values) entry.Line = null; // the next save enciphers them anew
                SavePreferenc();
            }
        }
        IsNew = _entries.Count == 0;
        if (unreadable == 0) return;
        _aside = Files.FreeName(AsideName);
        Files.Write(_aside, bytes);
        Files.Finish(); // the one time when the game waits for the disk
        Log.Error($"{unreadable} entries of the profile can't be read, because they are damaged or come from another device. "
            + $"The old file is kept as {_aside}.");
    }

    private static Dictionary<string, Entry> Read(string[] lines, Cipher cipher, out int unreadable)
    {
        var entries = new Dictionary<string, Entry>();
        unreadable = 0;
        foreach (var line in lines)
        {
            var text = cipher.Decipher(line) ?? "";
            var end = text.IndexOf(Separator);
            if (end >= 0) entries.TryAdd(text[..end], new(text[(end + 1)..]) { Line = line });
            else unreadable++;
        }
        return entries;
    }

    /// <summary>Hands the whole profile to the disk at once.</summary>
    public void SavePreferencNow()
    {
        _isSaveDue = true;
        if (!_isLoaded || (_aside != null && Files.IsWaiting(_aside))) return;
        _isSaveDue = false;
        _aside = null;
        Files.Write(FileName, Encoding.UTF8.GetBytes(Text()));
    }

    /// <summary>Saves with the next frame, or as soon as the last save is two seconds old.</summary>
    /// <remarks>
    /// Never at once: what belongs together, as an upgrade's end and its level, takes several writes and must reach the disk as one.
    /// </remarks>
    public void SavePreferenc() => _isSaveDue = true;

    /// <summary>Saves at once, and calls when all that stands in the profile now is on the disk, where no crash can take it.</summary>
    public void SavePreferencNow(Action then)
    {
        SavePreferencNow();
        _whenSaved.Add(then);
    }

    public void ClearTimeToSave() => _lastSave = 0;

    private void SaveWhenDue()
    {
        if (_whenSaved.Count > 0 && !_isSaveDue && !Files.IsWaiting(FileName))
        {
            Action[] waiting = [.. _whenSaved];
            _whenSaved.Clear();
            foreach (var then in waiting) then();
        }
        if (!_isSaveDue || Clock.Now < _lastSave + timeBeetwenSave) return;
        _lastSave = Clock.Now;
        SavePreferencNow();
    }

    public bool IsSet(string key) => _entries.ContainsKey(key);

    public string ReadString(string key, string defaultVal) => _entries.TryGetValue(key, out var entry) ? entry.Value : defaultVal;

    /// <summary>A text that stands there already costs no save.</summary>
    public void WriteString(string key, string? val)
    {
        val ??= "";
        if (_entries.TryGetValue(key, out var entry) && entry.Value == val) return;
        _entries[key] = new(val);
        Changes++;
        SavePreferenc();
    }

    /// <summary>A backup may hold anything, so whoever can't use every number names the bounds.</summary>
    public int ReadInt(string key, int defaultVal, int least = int.MinValue, int most = int.MaxValue) =>
        Math.Clamp(Read(key, defaultVal, NumberStyles.Integer, "int"), least, most);

    public void WriteInt(string key, int val) => WriteString(key, val.ToString(CultureInfo.InvariantCulture));

    /// <inheritdoc cref="ReadInt"/>
    public float ReadFloat(string key, float defaultVal, float least = float.MinValue, float most = float.MaxValue) =>
        Math.Clamp(Read(key, defaultVal, NumberStyles.Float, "float"), least, most);

    public void WriteFloat(string key, float val) => WriteString(key, val.ToString("G7", CultureInfo.InvariantCulture));

    public bool ReadBool(string key, bool defaultVal) => ReadString(key, defaultVal ? "1" : "0") is "1" or "True";
    public void WriteBool(string key, bool val) => WriteString(key, val ? "1" : "0");

    /// <summary>A text that is no such number is put right.</summary>
    private T Read<T>(string key, T absent, NumberStyles form, string kind) where T : INumberBase<T>
    {
        if (!_entries.TryGetValue(key, out var entry)) return absent;
        if (T.TryParse(entry.Value, form, CultureInfo.InvariantCulture, out var number) && !T.IsNaN(number)) return number;
        Log.Error($"Not convert to {kind}: {entry.Value} key: {key}");
        WriteString(key, absent.ToString(format: null, CultureInfo.InvariantCulture));
        return absent;
    }

    /// <summary>The file loses the entry with its next save.</summary>
    public void DeleteKey(string key)
    {
        if (_entries.Remove(key)) Changes++;
        Preferences.Delete(key);
    }

    /// <summary>Letters of all entries, as they are sent: some signs take six.</summary>
    public int Length => JsonSerializer.Serialize(_entries.ToDictionary(static one => one.Key, static one => one.Value.Value)).Length;

    /// <summary>For whoever writes a whole profile next. The plain preferences stay.</summary>
    public void Empty() => _entries.Clear();

    /// <summary>Before another profile takes its place, this one is laid aside. The newest such copy is kept.</summary>
    public void KeepCopy() => Files.Write(CopyName, Encoding.UTF8.GetBytes(Text()));

    private string Text()
    {
        var file = new StringBuilder();
        foreach (var (key, entry) in _entries)
        {
            entry.Line ??= _cipher.Encipher($"{key}{Separator}{entry.Value}");
            file.Append(entry.Line).Append('\n');
        }
        return file.ToString();
    }

    /// <summary>Another player takes over: nothing of the old one stays, the plain preferences included.</summary>
    public void DeleteAll()
    {
        Files.Delete(FileName); // first: whenever the game is killed, no login finds another player's profile
        Preferences.DeleteAll();
        _entries.Clear();
        Changes++;
        _lastSave = 0;
        _isSaveDue = false;
        _isLoaded = true;
        IsNew = true;
    }

    private sealed class Entry(string value)
    {
        public string Value { get; } = value;

        /// <summary>The entry as it stands in the file, made at the first save after a change.</summary>
        public string? Line { get; set; }
    }
}

/// <summary>The same store by its older name, for tools that still know it by that. It enciphers too.</summary>
public sealed class DaoManagerPlain : DaoManagerEncrypted;
