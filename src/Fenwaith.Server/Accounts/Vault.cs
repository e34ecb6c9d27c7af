using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>Encrypts the secrets of players' devices, which the server needs to decrypt what the devices send.</summary>
/// <param name="key">32 bytes. Anybody who has this key and the database can play under every player's name. If the key
/// is lost, each device gets a new secret.</param>
/// <param name="salt">Random bytes from the database, which protect a short key that the operator has chosen. Without
/// them, players could guess the key from the signature in their device's secret; see <see cref="LoginStamp"/>.</param>
public sealed class Vault(byte[] key, byte[]? salt = null)
{
    public const int KeyBytes = 32;

    // Encrypted bytes consist of a nonce, a tag and the text.
    private const int NonceBytes = 12, TagBytes = 16, TextOffset = NonceBytes + TagBytes;

    /// <summary>Signs some data. Nobody can forge the signature without the key.</summary>
    public byte[] Sign(ReadOnlySpan<byte> data) => HMACSHA256.HashData(key, data);

    /// <summary>Signs some data together with the salt, if there is one. A guessed key isn't enough to forge this.</summary>
    public byte[] SignWithSalt(ReadOnlySpan<byte> data) => HMACSHA256.HashData(key, (byte[])[.. salt ?? [], .. data]);

    public string Encrypt(string text)
    {
        var plaintext = Encoding.UTF8.GetBytes(text);
        var encrypted = new byte[TextOffset + plaintext.Length];
        var nonce = encrypted.AsSpan(0, NonceBytes);
        RandomNumberGenerator.Fill(nonce);
        using var aes = new AesGcm(key, TagBytes);
        aes.Encrypt(nonce, plaintext, encrypted.AsSpan(TextOffset), tag: encrypted.AsSpan(NonceBytes, TagBytes));
        return Convert.ToBase64String(encrypted);
    }

    /// <param name="text">What <see cref="Encrypt"/> has returned, or an empty string if nothing is stored.</param>
    /// <returns>The text, or null if there is none or it was encrypted with another key.</returns>
    public string? Decrypt(string text)
    {
        if (text == "") return null;
        var encrypted = Convert.FromBase64String(text);
        var plaintext = new byte[encrypted.Length - TextOffset];
        using var aes = new AesGcm(key, TagBytes);
        try
        {
            aes.Decrypt(
                encrypted.AsSpan(0, NonceBytes), encrypted.AsSpan(TextOffset), tag: encrypted.AsSpan(NonceBytes, TagBytes), plaintext);
        }
        catch (AuthenticationTagMismatchException) { return null; }
        return Encoding.UTF8.GetString(plaintext);
    }
}
