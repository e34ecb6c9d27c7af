using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>
/// Enciphers the machines' secrets in the database. They can't be one-way prints, since each is also the key of what its owner sends.
/// </summary>
/// <param name="key">32 bytes. Whoever has them and the database can play in everybody's name;
/// without them each machine gets a new secret.</param>
public sealed class Vault(byte[] key)
{
    public const int KeyBytes = 32;
    private const int NonceBytes = 12, TagBytes = 16;

    /// <summary>The key that the first of several servers has left in their database.</summary>
    internal static async Task<byte[]> Share(Transaction transaction, byte[] own)
    {
        await transaction.Do(
            "INSERT INTO server_key (id, value) VALUES (1, @own) ON CONFLICT DO NOTHING", new { own = Convert.ToBase64String(own) });
        var shared = await transaction.Row<string>("SELECT value FROM server_key WHERE id = 1");
        return Convert.FromBase64String(shared!);
    }

    /// <summary>A print that nobody else can make.</summary>
    public byte[] Sign(ReadOnlySpan<byte> text) => HMACSHA256.HashData(key, text);

    public string Close(string text)
    {
        var plain = Encoding.UTF8.GetBytes(text);
        var closed = new byte[NonceBytes + TagBytes + plain.Length];
        RandomNumberGenerator.Fill(closed.AsSpan(0, NonceBytes));
        using var aes = new AesGcm(key, TagBytes);
        aes.Encrypt(closed.AsSpan(0, NonceBytes), plain, closed.AsSpan(NonceBytes + TagBytes), closed.AsSpan(NonceBytes, TagBytes));
        return Convert.ToBase64String(closed);
    }

    /// <returns>None when it was closed with another key.</returns>
    public string? Open(string text)
    {
        if (text == "") return null;
        var closed = Convert.FromBase64String(text);
        var plain = new byte[closed.Length - NonceBytes - TagBytes];
        var nonce = closed.AsSpan(0, NonceBytes);
        var tag = closed.AsSpan(NonceBytes, TagBytes);
        using var aes = new AesGcm(key, TagBytes);
        try { aes.Decrypt(nonce, closed.AsSpan(NonceBytes + TagBytes), tag, plain); }
        catch (AuthenticationTagMismatchException) { return null; }
        return Encoding.UTF8.GetString(plain);
    }
}
