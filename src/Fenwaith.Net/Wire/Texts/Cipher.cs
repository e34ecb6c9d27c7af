using System.Buffers;
using System.Buffers.Text;
using System.Runtime.InteropServices;

namespace Fenwaith.Net;

/// <summary>Encrypts stored profiles and the fields of requests with AES in CBC mode. The result is Base64.</summary>
/// <param name="key">32 bytes; <see cref="DeriveKey"/> derives them from a password.</param>
public sealed class Cipher(byte[] key, byte[] initializationVector)
{
    private const int KeyCharacters = 16; // with two bytes each
    private static readonly UTF8Encoding _strictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    /// <summary>The initialization vector for all encrypted strings, 16 characters. Clients and servers need the same one.</summary>
    public static string SharedIV =>
        Environment.GetEnvironmentVariable("FENWAITH_CIPHER_VECTOR") is { Length: 16 } configuredVector
            ? configuredVector : "q5Zt8Wc2Xr7Nb4Mh";

    /// <summary>The cipher for stored profiles, and for resetting a forgotten password, where the mail address is the key.</summary>
    public static Cipher FromPassword(string password) => new(DeriveKey(password), Encoding.ASCII.GetBytes(SharedIV));

    /// <summary>Derives a key from the first 16 characters of a string, with two bytes each. A shorter string is repeated.</summary>
    public static byte[] DeriveKey(string text)
    {
        if (text == "") throw new ArgumentException("The key can't be empty.");
        while (text.Length < KeyCharacters) text += text;
        return MemoryMarshal.AsBytes(text.AsSpan(0, KeyCharacters)).ToArray();
    }

    public string Encrypt(string text)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), initializationVector));
    }

    /// <returns>The decrypted text; null if it is damaged or was encrypted with another key.</returns>
    public string? Decrypt(string? text) => Decrypt(Encoding.ASCII.GetBytes(text ?? ""));

    /// <summary>Decrypts a string directly from the received bytes.</summary>
    public string? Decrypt(ReadOnlySpan<byte> text)
    {
        if (text.IsEmpty) return null;
        // Pooled, because profiles are long and a server reads many at once.
        var (encryptedBytes, decryptedBytes) = (ArrayPool<byte>.Shared.Rent(text.Length), ArrayPool<byte>.Shared.Rent(text.Length));
        try
        {
            if (Base64.DecodeFromUtf8(text, encryptedBytes, out _, out var length) != OperationStatus.Done) return null;
            using var aes = Aes.Create();
            aes.Key = key;
            var decryptedLength = aes.DecryptCbc(encryptedBytes.AsSpan(0, length), initializationVector, decryptedBytes);
            return _strictUtf8.GetString(decryptedBytes.AsSpan(0, decryptedLength)).TrimStart('\uFEFF');
        }
        catch (Exception error) when (error is CryptographicException or DecoderFallbackException) { return null; }
        finally
        {
            ArrayPool<byte>.Shared.Return(encryptedBytes);
            ArrayPool<byte>.Shared.Return(decryptedBytes, clearArray: true); // it may contain a password
        }
    }
}
