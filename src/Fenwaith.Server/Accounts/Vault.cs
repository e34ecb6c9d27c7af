using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Server;

/// <summary>
/// Enciphers the passwords in the database. They can't be one-way prints, since each is also the key of what its owner sends.
/// </summary>
/// <param name="key">32 bytes. Whoever has them and the database reads every password; without them nobody can sign in any more.</param>
public sealed class Vault(byte[] key)
{
    public const int KeyBytes = 32;
    private const int NonceBytes = 12, TagBytes = 16;

    public string Close(string text)
    {
        var plain = Encoding.UTF8.GetBytes(text);
        var closed = new byte[NonceBytes + TagBytes + plain.Length];
        RandomNumberGenerator.Fill(closed.AsSpan(0, NonceBytes));
        using var aes = new AesGcm(key, TagBytes);
        aes.Encrypt(closed.AsSpan(0, NonceBytes), plain, closed.AsSpan(NonceBytes + TagBytes), closed.AsSpan(NonceBytes, TagBytes));
        return Convert.ToBase64String(closed);
    }

    /// <exception cref="CryptographicException">It was closed with another key.</exception>
    public string Open(string text)
    {
        var closed = Convert.FromBase64String(text);
        var plain = new byte[closed.Length - NonceBytes - TagBytes];
        using var aes = new AesGcm(key, TagBytes);
        aes.Decrypt(closed.AsSpan(0, NonceBytes), closed.AsSpan(NonceBytes + TagBytes), closed.AsSpan(NonceBytes, TagBytes), plain);
        return Encoding.UTF8.GetString(plain);
    }
}
