using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>Encrypts a text. The result consists of a random nonce, a tag that reveals any change, and the encrypted text.</summary>
internal static class SecretsCipher
{
    public const int KeyBytes = 32;
    private const int NonceBytes = 12, TagBytes = 16;
    private const int HeaderBytes = NonceBytes + TagBytes;

    public static byte[] Encrypt(string text, byte[] key)
    {
        var plainBytes = Encoding.UTF8.GetBytes(text);
        var result = new byte[HeaderBytes + plainBytes.Length];
        var nonce = result.AsSpan(0, NonceBytes);
        RandomNumberGenerator.Fill(nonce);
        using var aes = new AesGcm(key, TagBytes);
        var tag = result.AsSpan(NonceBytes, TagBytes);
        aes.Encrypt(nonce, plainBytes, ciphertext: result.AsSpan(HeaderBytes), tag);
        return result;
    }

    /// <exception cref="CryptographicException">Thrown if the bytes are damaged, or were encrypted with another key.</exception>
    public static string Decrypt(byte[] bytes, byte[] key)
    {
        if (bytes.Length < HeaderBytes) throw new CryptographicException("The encrypted text is too short.");
        var plainBytes = new byte[bytes.Length - HeaderBytes];
        using var aes = new AesGcm(key, TagBytes);
        var nonce = bytes.AsSpan(0, NonceBytes);
        var tag = bytes.AsSpan(NonceBytes, TagBytes);
        aes.Decrypt(nonce, ciphertext: bytes.AsSpan(HeaderBytes), tag, plainBytes);
        return Encoding.UTF8.GetString(plainBytes);
    }
}
