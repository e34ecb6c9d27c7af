using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>Confidential values such as passwords, encrypted with a key that only this user can read.</summary>
public static class Secrets
{
    private const string FileName = "secrets", KeyFileName = "secrets.key", DamagedFileName = "secrets.damaged";

    private static readonly Dictionary<string, string> _values = [];

    /// <summary>Returns a value, or an empty string if it doesn't exist.</summary>
    public static string GetText(string key) => _values.GetValueOrDefault(key, "");

    public static void Set(string key, string value)
    {
        if (GetText(key) == value) return;
        _values[key] = value;
        Save();
    }

    internal static void DeleteAll()
    {
        if (_values.Count == 0) return;
        _values.Clear();
        Files.Delete(FileName);
    }

    private static void Save()
    {
        var lines = _values.Select(static pair => $"{ToBase64(pair.Key)} {ToBase64(pair.Value)}");
        Files.Write(FileName, SecretsCipher.Encrypt(string.Join('\n', lines), GetOrCreateKey()));
    }

    private static byte[] GetOrCreateKey()
    {
        if (Files.Read(KeyFileName) is { Length: SecretsCipher.KeyBytes } existingKey) return existingKey;
        var key = RandomNumberGenerator.GetBytes(SecretsCipher.KeyBytes);
        Files.Write(KeyFileName, key);
        return key;
    }

    internal static void Load()
    {
        _values.Clear();
        if (Files.Read(FileName) is not { } bytes) return;
        try
        {
            var text = SecretsCipher.Decrypt(bytes, GetOrCreateKey());
            foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
            {
                var parts = line.Split(' ');
                if (parts.Length == 2) _values[FromBase64(parts[0])] = FromBase64(parts[1]);
            }
        }
        catch (Exception error) when (error is CryptographicException or FormatException)
        {
            Files.Write(DamagedFileName, bytes);
            Log.Error("The stored passwords can't be read, so the player has to sign in again. "
                + $"The file was set aside as {DamagedFileName}.");
        }
    }

    // Keys and values can contain any characters, even those that separate them.
    private static string ToBase64(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));
    private static string FromBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));
}
