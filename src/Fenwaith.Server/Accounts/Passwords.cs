using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Identity;

namespace Fenwaith.Server;

/// <summary>Hashes and verifies passwords. This is deliberately slow, so only a few operations run at once.</summary>
internal static class Passwords
{
    private static readonly PasswordHasher<Account> _hasher = new();
    private static readonly Account _dummyAccount = new(); // the hasher asks for one, but doesn't use it
    private static readonly ConcurrencyLimiterOptions _queueOptions = new()
    {
        PermitLimit = Math.Max(1, Environment.ProcessorCount / 2),
        QueueLimit = int.MaxValue,
    };

    /// <summary>Lets each network run only a few operations at a time, so that others soon get their turn.</summary>
    private static readonly PartitionedRateLimiter<IPAddress> _networkLimiter =
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(static address =>
            RateLimitPartition.GetConcurrencyLimiter(GuessLimiter.GetNetwork(address), static _ => _queueOptions));
    private static readonly ConcurrencyLimiter _sharedLimiter = new(_queueOptions);

    public static Task<string> HashPassword(string password, IPAddress address) =>
        RunQueued(address, () => _hasher.HashPassword(_dummyAccount, password));

    public static Task<bool> VerifyPassword(string passwordHash, string password, IPAddress address) =>
        RunQueued(address, () =>
        {
            if (passwordHash == "") return false;
            var result = _hasher.VerifyHashedPassword(_dummyAccount, passwordHash, password);
            return result != PasswordVerificationResult.Failed;
        });

    private static async Task<T> RunQueued<T>(IPAddress address, Func<T> operation)
    {
        using var networkLease = await _networkLimiter.AcquireAsync(address);
        using var sharedLease = await _sharedLimiter.AcquireAsync();
        return await Task.Run(operation);
    }
}

/// <summary>
/// The accounts' passwords in the database. The column "password_print" has their hashes. The column "password" has
/// encrypted passwords from previous versions of the server, and is emptied once they have been replaced.
/// </summary>
/// <param name="oldVault">Decrypts the passwords that a previous version of the server has stored.</param>
public sealed class StoredPasswords(Database database, Vault oldVault)
{
    /// <summary>Checks an account's password. If it is stored encrypted, replaces it with its hash first.</summary>
    /// <returns>The stored hash that the password matches, by which the caller can tell whether the password was
    /// changed since. Null if the password is wrong.</returns>
    public async Task<string?> FindMatchingHash(Account account, string password, IPAddress address)
    {
        var (encryptedPassword, passwordHash) = await LoadStoredPassword();
        if (encryptedPassword != "")
        {
            await ReplaceWithHash(account.Id, encryptedPassword, address);
            (_, passwordHash) = await LoadStoredPassword();
        }
        return await Passwords.VerifyPassword(passwordHash, password, address) ? passwordHash : null;

        Task<(string EncryptedPassword, string Hash)> LoadStoredPassword() => database.Read(transaction =>
            transaction.QueryFirst<(string, string)>(
                "SELECT password, password_print FROM account WHERE id = @Id", account));
    }

    /// <summary>
    /// Replaces encrypted passwords with hashes. Each server had its own key, so only passwords that this server can
    /// decrypt are replaced. Players can sign in while this is running.
    /// </summary>
    public async Task ReplaceOldPasswords(CancellationToken stopToken)
    {
        const int batchSize = 2; // a larger batch would delay players who are signing in
        var ownAddress = IPAddress.None; // gives the server a queue of its own
        long lastId = 0;
        while (!stopToken.IsCancellationRequested)
        {
            var accounts = await database.Read(transaction => transaction.Query<(long Id, string Password)>(
                "SELECT id, password FROM account WHERE password <> '' AND id > @lastId ORDER BY id LIMIT " + batchSize,
                new { lastId }));
            if (accounts.Count == 0) return;
            await Task.WhenAll(accounts.Select(account => ReplaceWithHash(account.Id, account.Password, ownAddress)));
            lastId = accounts[^1].Id;
        }
    }

    private async Task ReplaceWithHash(long id, string encryptedPassword, IPAddress address)
    {
        if (oldVault.Decrypt(encryptedPassword) is not { } password) return;
        var passwordHash = await Passwords.HashPassword(password, address);
        await database.Write(transaction => transaction.Execute("""
            UPDATE account SET password = '', password_print = @passwordHash
            WHERE id = @id AND password = @encryptedPassword
            """, new { id, encryptedPassword, passwordHash }));
    }
}
