using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>
/// Enciphers the machines' secrets in the database. They can't be one-way prints, since each is also the key of what its owner sends.
/// </summary>
/// <param name="key">32 bytes. Whoever has them and the database can play in everybody's name;
/// without them each machine gets a new secret.</param>
/// <param name="salt">Stands in the database. Only a short key that the host has chosen has one: players have something that is signed,
/// and can find out such a key.</param>
public sealed class Vault(byte[] key, byte[]? salt = null)
{
    public const int KeyBytes = 32;
    private const int NonceBytes = 12, TagBytes = 16;

    /// <summary>What the first of several servers has left in their database.</summary>
    /// <param name="id">1 is the key, and 2 the salt.</param>
    internal static async Task<byte[]> Share(Transaction transaction, int id, byte[] own)
    {
        await transaction.Do("INSERT INTO server_key (id, value) VALUES (@id, @own) ON CONFLICT DO NOTHING",
            new { id, own = Convert.ToBase64String(own) });
        var shared = await transaction.Row<string>("SELECT value FROM server_key WHERE id = @id", new { id });
        return Convert.FromBase64String(shared!);
    }

    /// <summary>A print that nobody else can make.</summary>
    /// <param name="isSalted">Neither can whoever has found out the key.</param>
    public byte[] Sign(ReadOnlySpan<byte> text, bool isSalted = false)
    {
        byte[] salted = isSalted ? [.. salt ?? [], .. text] : [.. text];
        return HMACSHA256.HashData(key, salted);
    }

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
