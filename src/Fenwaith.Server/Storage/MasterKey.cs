using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>
/// The key that encrypts the secrets of players' devices. It is the operator's, if there is one. Otherwise, each server
/// creates its own, and servers that share a database all use the one of the first server.
/// </summary>
internal sealed class MasterKey
{
    private const string FileName = "master.key";
    private const int MinSafeLength = 24; // an operator's key of this length is hard to guess

    // The ids of the rows in the table "server_key", which has what all servers with this database share.
    private const int KeyId = 1, SaltId = 2;

    private readonly string _operatorKey;
    private readonly byte[] _keyBytes; // the operator's key as a hash, or this server's own one

    /// <param name="operatorKey">The key that the operator has chosen, or an empty string.</param>
    public MasterKey(string folder, string operatorKey)
    {
        _operatorKey = operatorKey;
        _keyBytes = HasOperatorKey
            ? SHA256.HashData(Encoding.UTF8.GetBytes(operatorKey))
            : LoadOrCreate(Path.Combine(folder, FileName));
    }

    private bool HasOperatorKey => _operatorKey != "";

    public async Task<Vault> CreateVault(Database database, bool isDatabaseShared)
    {
        var usesFirstServersKey = isDatabaseShared && !HasOperatorKey;
        var key = usesFirstServersKey
            ? await database.Write(transaction => StoreOrLoad(transaction, KeyId, _keyBytes))
            : _keyBytes;
        return new(key, await GetSalt(database));
    }

    /// <summary>Creates the vault for passwords that a previous version has stored. There, each server used its own key.</summary>
    public Vault CreateOldPasswordVault() => new(_keyBytes);

    private static byte[] LoadOrCreate(string path)
    {
        // A damaged key can't be used.
        if (File.Exists(path) && new FileInfo(path).Length != Vault.KeyBytes) File.Delete(path);
        return PrivateFile.ReadOrCreate(path, RandomNumberGenerator.GetBytes(Vault.KeyBytes));
    }

    /// <summary>Returns the salt that protects a short key, or null if the key is hard to guess.</summary>
    private async Task<byte[]?> GetSalt(Database database)
    {
        var isHardToGuess = !HasOperatorKey || _operatorKey.Length >= MinSafeLength; // a server's own key is random
        if (isHardToGuess) return null;
        var randomSalt = RandomNumberGenerator.GetBytes(Vault.KeyBytes);
        return await database.Write(transaction => StoreOrLoad(transaction, SaltId, randomSalt));
    }

    /// <summary>Returns the value that all servers share: this server's own one, if none is stored yet.</summary>
    private static async Task<byte[]> StoreOrLoad(Transaction transaction, int id, byte[] ownValue)
    {
        await transaction.Execute("INSERT INTO server_key (id, value) VALUES (@id, @own) ON CONFLICT DO NOTHING",
            new { id, own = Convert.ToBase64String(ownValue) });
        var storedValue = await transaction.QueryFirst<string>("SELECT value FROM server_key WHERE id = @id", new { id });
        return Convert.FromBase64String(storedValue!);
    }
}
