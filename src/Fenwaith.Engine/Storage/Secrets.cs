using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// Confidential values such as passwords. They are encrypted with a key that only this user can read, and are never logged.
/// </summary>
public static class Secrets
{
    private const string FileName = "secrets", KeyFileName = "secrets.key";
    private const int KeyBytes = 32, NonceBytes = 12, TagBytes = 16;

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
        var lines = _values.Select(static pair => $"{Encode(pair.Key)} {Encode(pair.Value)}");
        var plainBytes = Encoding.UTF8.GetBytes(string.Join('\n', lines));
        var encryptedBytes = new byte[NonceBytes + TagBytes + plainBytes.Length];
        var nonce = encryptedBytes.AsSpan(0, NonceBytes);
        RandomNumberGenerator.Fill(nonce);
        using var aes = new AesGcm(GetKey(), TagBytes);
        aes.Encrypt(nonce, plainBytes, encryptedBytes.AsSpan(NonceBytes + TagBytes), encryptedBytes.AsSpan(NonceBytes, TagBytes));
        Files.Write(FileName, encryptedBytes);
    }

    private static byte[] GetKey()
    {
        if (Files.Read(KeyFileName) is { Length: KeyBytes } existingKey) return existingKey;
        var key = RandomNumberGenerator.GetBytes(KeyBytes);
        Files.Write(KeyFileName, key);
        return key;
    }

    internal static void Load()
    {
        _values.Clear();
        if (Files.Read(FileName) is not { } bytes) return;
        try
        {
            var plainBytes = new byte[bytes.Length - NonceBytes - TagBytes];
            using var aes = new AesGcm(GetKey(), TagBytes);
            aes.Decrypt(bytes.AsSpan(0, NonceBytes), bytes.AsSpan(NonceBytes + TagBytes), bytes.AsSpan(NonceBytes, TagBytes), plainBytes);
            foreach (var line in Encoding.UTF8.GetString(plainBytes).Split('\n', StringSplitOptions.RemoveEmptyEntries))
                if (line.Split(' ') is [var key, var value]) _values[Decode(key)] = Decode(value);
        }
        catch (Exception error) when (error is CryptographicException or OverflowException or FormatException)
        {
            Files.Write(FileName + ".damaged", bytes);
            Log.Error("The stored passwords can't be read, so the player has to sign in again. "
                + $"The file was set aside as {FileName}.damaged.");
        }
    }

    private static string Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));
    private static string Decode(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));
}
