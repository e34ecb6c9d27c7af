using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The format of the profile's file: one line for each entry, encrypted on its own.</summary>
/// <param name="previousKey">Another key, tried if the file can't be read with the current one.</param>
internal sealed class ProfileFormat(string key, string? previousKey)
{
    private const char Separator = '^';

    private readonly Cipher _cipher = Encryptor.GetCipher(key);
    private readonly Cipher? _previousCipher = previousKey == null ? null : Encryptor.GetCipher(previousKey);

    public ProfileContent Read(byte[] file)
    {
        var lines = Encoding.UTF8.GetString(file).TrimStart('\uFEFF').Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        var content = Decrypt(lines, _cipher);
        if (_previousCipher == null || content.UnreadableCount <= content.Entries.Count) return content;
        var previousContent = Decrypt(lines, _previousCipher);
        if (previousContent.UnreadableCount >= content.UnreadableCount) return content;
        foreach (var entry in previousContent.Entries.Values) entry.EncryptedLine = null; // so that the next save uses the new key
        return previousContent with { HasPreviousKey = true };
    }

    private static ProfileContent Decrypt(string[] lines, Cipher cipher)
    {
        var entries = new Dictionary<string, ProfileEntry>();
        var unreadableCount = 0;
        foreach (var line in lines)
        {
            var text = cipher.Decrypt(line) ?? "";
            var keyLength = text.IndexOf(Separator);
            if (keyLength >= 0) entries.TryAdd(text[..keyLength], new(text[(keyLength + 1)..]) { EncryptedLine = line });
            else unreadableCount++;
        }
        return new(entries, unreadableCount);
    }

    public byte[] Write(Dictionary<string, ProfileEntry> entries)
    {
        var text = new StringBuilder();
        foreach (var (entryKey, entry) in entries)
        {
            entry.EncryptedLine ??= _cipher.Encrypt($"{entryKey}{Separator}{entry.Value}");
            text.Append(entry.EncryptedLine).Append('\n');
        }
        return Encoding.UTF8.GetBytes(text.ToString());
    }
}

/// <summary>What could be read from the profile's file.</summary>
/// <param name="UnreadableCount">Number of lines that are damaged or encrypted with an unknown key.</param>
/// <param name="HasPreviousKey">Whether the file should be saved again, because it is still encrypted with the previous key.</param>
internal sealed record ProfileContent(Dictionary<string, ProfileEntry> Entries, int UnreadableCount, bool HasPreviousKey = false);

/// <summary>A value in the profile.</summary>
internal sealed class ProfileEntry(string value)
{
    public string Value { get; } = value;

    /// <summary>
    /// The entry as an encrypted line of the file. Created when the entry is saved for the first time after a change.
    /// </summary>
    public string? EncryptedLine { get; set; }
}
