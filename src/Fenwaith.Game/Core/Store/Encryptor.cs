namespace Fenwaith.Game;

public class Encryptor
{
    private readonly Cipher _cipher;

    public Encryptor() : this(SystemUtils.DeviceStableKey) { }

    /// <param name="key">Encryption key. Only its first 16 characters are used, and a shorter key is repeated.</param>
    public Encryptor(string? key)
    {
        if (string.IsNullOrEmpty(key)) Log.Info("failed: key is null.");
        _cipher = GetCipher(key);
    }

    internal static Cipher GetCipher(string? key) => Cipher.FromPassword(string.IsNullOrEmpty(key) ? Deployment.CipherKey : key);

    public virtual string Encrypt(string? plainText) => _cipher.Encrypt(plainText ?? "");

    /// <returns>The decrypted text, or an empty string if decryption fails.</returns>
    public virtual string Decrypt(string encryptedText)
    {
        if (_cipher.Decrypt(encryptedText) is { } text) return text;
        if (!string.IsNullOrEmpty(encryptedText)) Log.Warn($" Error decrypting '{encryptedText}'");
        return "";
    }
}
