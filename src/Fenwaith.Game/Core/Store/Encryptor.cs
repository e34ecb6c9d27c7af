using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Game;

/// <summary>Enciphers texts for the profile's file and for the server: AES in blocks, written as Base64.</summary>
public class Encryptor
{
    private const int KeyBytes = 32, ShortestKey = 16;
    private readonly Aes _provider = Aes.Create();
    private readonly byte[] _vector = Encoding.ASCII.GetBytes(Deployment.CipherVector);

    public Encryptor() : this(SystemUtils.DeviceStableKey) { }

    /// <param name="key">Its first 16 characters count; a shorter one is repeated.</param>
    public Encryptor(string? key)
    {
        var bytes = Encoding.ASCII.GetBytes(Deployment.CipherKey);
        if (string.IsNullOrEmpty(key)) Log.Info("failed: key is null.");
        else
        {
            while (key.Length < ShortestKey) key += key;
            bytes = ConvertUtils.StringToBytes(key)[..KeyBytes];
        }
        _provider.Key = bytes;
    }

    public virtual string Encrypt(string? plainText) =>
        Convert.ToBase64String(_provider.EncryptCbc(Encoding.UTF8.GetBytes(plainText ?? ""), _vector));

    /// <returns>An empty text when it can't be deciphered.</returns>
    public virtual string Decrypt(string encryptedText)
    {
        byte[] bytes;
        try { bytes = Convert.FromBase64String(encryptedText); }
        catch (Exception error) when (error is FormatException or ArgumentNullException)
        {
            FWDebug.LogWarning($" Error Base64 decoding '{encryptedText}' error: {error.Message}");
            return "";
        }
        if (bytes.Length == 0) return "";
        try { return Encoding.UTF8.GetString(_provider.DecryptCbc(bytes, _vector)).TrimStart('\uFEFF'); }
        catch (CryptographicException error)
        {
            FWDebug.LogWarning($" Error decrypting '{encryptedText}' error: {error.Message}");
            return "";
        }
    }
}

/// <summary>Leaves texts as they are, for looking into a file while developing.</summary>
public sealed class EncryptorPlain : Encryptor
{
    public override string Encrypt(string? plainText) => plainText ?? "";
    public override string Decrypt(string encryptedText) => encryptedText;
}
