using System.Text;

namespace Fenwaith.Game;

/// <summary>The format of the profile's file: one line for each entry, with its name and its value, encrypted on its own.</summary>
/// <param name="previousKey">Another key, tried if the file can't be read with the current one.</param>
internal sealed class ProfileFormat(string key, string? previousKey)
{
    private const char NameEnd = '^', ByteOrderMark = '\uFEFF';

    private readonly Cipher _cipher = Encryptor.GetCipher(key);
    private readonly Cipher? _previousCipher = previousKey == null ? null : Encryptor.GetCipher(previousKey);

    public ProfileContent Read(byte[] file)
    {
        var lines = Encoding.UTF8.GetString(file).TrimStart(ByteOrderMark).Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        var content = Decrypt(lines, _cipher);
        var isKeyCorrect = content.UnreadableCount <= content.Entries.Count; // even then, a few entries may be damaged
        if (isKeyCorrect || _previousCipher == null) return content;
        var previousContent = Decrypt(lines, _previousCipher);
        if (previousContent.UnreadableCount >= content.UnreadableCount) return content;
        // The next save then uses the new key.
        foreach (var entry in previousContent.Entries.Values) entry.EncryptedLine = null;
        return previousContent with { UsesPreviousKey = true };
    }

    private static ProfileContent Decrypt(string[] lines, Cipher cipher)
    {
        var entries = new Dictionary<string, ProfileEntry>();
        var unreadableCount = 0;
        foreach (var line in lines)
        {
            var text = cipher.Decrypt(line) ?? "";
            var nameLength = text.IndexOf(NameEnd);
            if (nameLength < 0) unreadableCount++;
            else entries.TryAdd(text[..nameLength], new(text[(nameLength + 1)..]) { EncryptedLine = line });
        }
        return new(entries, unreadableCount);
    }

    public byte[] Write(Dictionary<string, ProfileEntry> entries)
    {
        var text = new StringBuilder();
        foreach (var (name, entry) in entries)
        {
            entry.EncryptedLine ??= _cipher.Encrypt($"{name}{NameEnd}{entry.Value}");
            text.Append(entry.EncryptedLine).Append('\n');
        }
        return Encoding.UTF8.GetBytes(text.ToString());
    }
}

/// <param name="UnreadableCount">Number of lines that are damaged or encrypted with an unknown key.</param>
/// <param name="UsesPreviousKey">Whether the file should be saved again, because it is still encrypted with the previous key.</param>
internal sealed record ProfileContent(Dictionary<string, ProfileEntry> Entries, int UnreadableCount, bool UsesPreviousKey = false);

internal sealed class ProfileEntry(string value)
{
    public string Value { get; } = value;

    /// <summary>The encrypted line of the file, so that each save only has to encrypt new entries. Null for those.</summary>
    public string? EncryptedLine { get; set; }
}
