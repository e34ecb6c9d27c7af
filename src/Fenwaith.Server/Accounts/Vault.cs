using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>
/// Encrypts the secrets of players' devices for the database. Hashes wouldn't be enough, because the server needs the secrets to decrypt
/// what the devices send.
/// </summary>
/// <param name="key">32 bytes. Anybody who has this key and the database can play under every player's name. If the key is lost, each
/// device gets a new secret.</param>
/// <param name="salt">Random bytes from the database, which protect a short key that the operator has chosen. Without them, players could
/// guess the key from signed data in their game's files.</param>
public sealed class Vault(byte[] key, byte[]? salt = null)
{
    public const int KeyBytes = 32;
    private const int NonceBytes = 12;
    private const int TagBytes = 16;

    /// <summary>
    /// Stores this server's own key or salt, unless another server has already stored one. Returns the one in the database.
    /// </summary>
    /// <param name="id">1 for the key, 2 for the salt.</param>
    internal static async Task<byte[]> StoreOrLoad(Transaction transaction, int id, byte[] ownValue)
    {
        await transaction.Execute("INSERT INTO server_key (id, value) VALUES (@id, @own) ON CONFLICT DO NOTHING",
            new { id, own = Convert.ToBase64String(ownValue) });
        var storedValue = await transaction.QueryFirst<string>("SELECT value FROM server_key WHERE id = @id", new { id });
        return Convert.FromBase64String(storedValue!);
    }

    /// <summary>Signs a string. Nobody can forge the signature without the key.</summary>
    /// <param name="isSalted">Whether the signature also depends on the salt, so that nobody can forge it with the key alone.</param>
    public byte[] Sign(ReadOnlySpan<byte> text, bool isSalted = false)
    {
        byte[] signedBytes = isSalted ? [.. salt ?? [], .. text] : [.. text];
        return HMACSHA256.HashData(key, signedBytes);
    }

    public string Encrypt(string text)
    {
        var plaintext = Encoding.UTF8.GetBytes(text);
        var encrypted = new byte[NonceBytes + TagBytes + plaintext.Length];
        RandomNumberGenerator.Fill(encrypted.AsSpan(0, NonceBytes));
        using var aes = new AesGcm(key, TagBytes);
        aes.Encrypt(
            encrypted.AsSpan(0, NonceBytes), plaintext, encrypted.AsSpan(NonceBytes + TagBytes), encrypted.AsSpan(NonceBytes, TagBytes));
        return Convert.ToBase64String(encrypted);
    }

    /// <returns>The text, or null if it was encrypted with another key.</returns>
    public string? Decrypt(string text)
    {
        if (text == "") return null;
        var encrypted = Convert.FromBase64String(text);
        var plaintext = new byte[encrypted.Length - NonceBytes - TagBytes];
        var nonce = encrypted.AsSpan(0, NonceBytes);
        var tag = encrypted.AsSpan(NonceBytes, TagBytes);
        using var aes = new AesGcm(key, TagBytes);
        try { aes.Decrypt(nonce, encrypted.AsSpan(NonceBytes + TagBytes), tag, plaintext); }
        catch (AuthenticationTagMismatchException) { return null; }
        return Encoding.UTF8.GetString(plaintext);
    }
}
