using System.Data.Common;
using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>
/// Opens the database, and finds the key that encrypts the secrets of players' devices in it. The key is in an environment variable if the
/// operator has chosen one. Otherwise, the server creates one at its first start.
/// </summary>
internal sealed class ServerStorage(HostSettings settings)
{
    private const string KeyFileName = "master.key";
    private const string KeyVariableName = "FENWAITH_MASTER_KEY";

    /// <summary>A key chosen by the operator counts as hard to guess if it has at least this many characters.</summary>
    private const int MinSafeKeyLength = 24;

    private const string DatabaseFileName = "accounts.db";
    private const string DamagedSuffix = ".damaged";

    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(2);

    /// <summary>The key that the operator has chosen, or an empty string.</summary>
    private readonly string _chosenKey = Environment.GetEnvironmentVariable(KeyVariableName) ?? "";

    private bool HasOwnDatabase => settings.ConnectionString == "";

    public async Task<(Database Database, Accounts Accounts)> Open(CancellationToken stopToken)
    {
        Directory.CreateDirectory(settings.DataFolder);
        var database = await OpenDatabase(HasOwnDatabase ? PrepareDatabaseFile() : settings.ConnectionString, stopToken);
        await MessageIds.SkipUsedIds(database);
        var ownKey = LoadOrCreateKey();
        var vault = new Vault(await GetSharedKey(database, ownKey), await GetSalt(database));
        return (database, new(database, vault, oldPasswordVault: new(ownKey)));
    }

    /// <summary>
    /// Opens the database. Tries again while it is unavailable, because a database on another machine may start later than this server.
    /// </summary>
    private async Task<Database> OpenDatabase(string pathOrConnectionString, CancellationToken stopToken)
    {
        for (var hasLoggedError = false; ; hasLoggedError = true)
        {
            try { return await Database.Open(pathOrConnectionString); }
            catch (DbException error) when (error.IsTransient)
            {
                if (!hasLoggedError) settings.Log($"Waiting for the database: {error.Message}");
                await Task.Delay(_retryDelay, stopToken);
            }
        }
    }

    /// <summary>
    /// Returns the path of the server's own database file. If the file is damaged, the server inside a game creates a new one, because its
    /// player couldn't sign in otherwise, and the game uploads the player's profile again. On any other server, the operator has to decide
    /// what happens to the players' accounts.
    /// </summary>
    private string PrepareDatabaseFile()
    {
        var path = Path.Combine(settings.DataFolder, DatabaseFileName);
        if (settings.AllowsAnyName && SqliteDatabase.IsDamaged(path))
        {
            // If the game was killed, its write-ahead log may still be beside the file. SQLite discards it, because the new file is empty.
            File.Move(path, path + DamagedSuffix, overwrite: true);
            settings.Log(
                $"{path} is damaged, so the server creates a new one. The old file is kept as {DatabaseFileName}{DamagedSuffix}.");
        }
        return path;
    }

    /// <summary>Returns the operator's key or, without one, the random key that this server created at its first start.</summary>
    private byte[] LoadOrCreateKey()
    {
        if (_chosenKey != "") return SHA256.HashData(Encoding.UTF8.GetBytes(_chosenKey));
        var path = Path.Combine(settings.DataFolder, KeyFileName);
        if (File.Exists(path) && new FileInfo(path).Length != Vault.KeyBytes) File.Delete(path); // a damaged key can't be used
        return PrivateFile.ReadOrCreate(path, RandomNumberGenerator.GetBytes(Vault.KeyBytes));
    }

    /// <summary>
    /// Returns the key that this server uses. Servers that share a database use the random key that the first of them has stored there,
    /// unless the operator has chosen a key.
    /// </summary>
    private async Task<byte[]> GetSharedKey(Database database, byte[] ownKey) => HasOwnDatabase || _chosenKey != ""
        ? ownKey : await database.Write(transaction => Vault.StoreOrLoad(transaction, id: 1, ownKey));

    /// <summary>Returns the salt that protects a short key, or null if the key is hard to guess.</summary>
    private async Task<byte[]?> GetSalt(Database database)
    {
        if (_chosenKey.Length is 0 or >= MinSafeKeyLength) return null;
        var randomSalt = RandomNumberGenerator.GetBytes(Vault.KeyBytes);
        return await database.Write(transaction => Vault.StoreOrLoad(transaction, id: 2, randomSalt));
    }
}
