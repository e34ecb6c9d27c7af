using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>
/// Keeps players signed in: each device gets a secret when it signs in, and proves with it later whose device it is.
/// </summary>
/// <remarks>
/// A sign-in is in one of these states:
/// <list type="bullet">
/// <item><b>Current:</b> the device signed in last. The account has the sign-in's name and secret, so there is only one
/// at a time.</item>
/// <item><b>Replaced:</b> another device has signed in since. The first one can return with its secret.</item>
/// <item><b>Revoked:</b> the player has changed the password. The device needs the new one to sign in again.</item>
/// <item><b>Forgotten:</b> the server was restored from a backup that is older than the sign-in. The signed stamp in
/// the device's secret then tells whose device it is, and whether the player had revoked older sign-ins.</item>
/// </list>
/// <see cref="EndedLogins"/> stores which sign-ins were replaced or revoked.
/// </remarks>
public sealed class Logins(Vault vault)
{
    /// <summary>How recently a banned player must have played to be in <see cref="FindInvalidLogins"/>.</summary>
    private const int RecentPlaySeconds = 7 * 24 * 3600;
    private const int MaxCachedSecrets = 20_000;

    /// <summary>Secrets by their encrypted text. Decrypting one would take a tenth of each request's time.</summary>
    private readonly ConcurrentDictionary<string, DeviceSecret> _secretCache = [];

    /// <summary>Returns the current device's secret; null if there is none, or if it can't be decrypted.</summary>
    public DeviceSecret? GetSecret(Account account)
    {
        if (_secretCache.TryGetValue(account.Secret, out var cachedSecret)) return cachedSecret;
        if (DeviceSecret.Parse(vault.Decrypt(account.Secret)) is not { } secret) return null;
        if (_secretCache.Count >= MaxCachedSecrets) _secretCache.Clear();
        return _secretCache[account.Secret] = secret;
    }

    /// <summary>Finds the account of a device that was signed in, unless the player has revoked the sign-in.</summary>
    public Task<Account?> FindOwner(Transaction transaction, DeviceSecret secret)
    {
        var stamp = LoginStamp.Read(vault, secret);
        return transaction.QueryFirst($"""
            SELECT {Account.ColumnList} FROM account
            WHERE login = @Name -- current
            OR id = (SELECT account_id FROM ended_login WHERE name = @Name AND may_return = 1) -- replaced
            OR (mark = @Mark AND ended_at <= @SignOutTime AND NOT EXISTS ( -- forgotten, and not revoked
                SELECT 1 FROM ended_login WHERE name = @Name AND may_return = 0))
            """, new { secret.Name, stamp.Mark, stamp.SignOutTime }, Account.ReadRow);
    }

    /// <summary>Signs a device in, which makes it the account's current device.</summary>
    /// <param name="previousSecret">The secret that the device already has, if it was signed in before.</param>
    public async Task<DeviceSecret> BeginLogin(
        Transaction transaction, Account account, DeviceSecret? previousSecret = null)
    {
        if (previousSecret != null)
            await EndRestoredLogins(transaction, account, LoginStamp.Read(vault, previousSecret).SignOutTime);
        // A device that returns keeps its secret. But if it was still signed in, a copy of the game's files on another
        // machine may use the same secret, so this device gets a new one.
        var wasStillSignedIn = previousSecret?.Name == account.Login;
        var secret = previousSecret == null || wasStillSignedIn
            ? await CreateSecret(transaction, account)
            : previousSecret;

        await EndedLogins.AddCurrentLogin(transaction, account, SignOutReason.OtherDevice);
        await EndedLogins.Delete(transaction, secret.Name); // a device that returns is signed in again
        await transaction.Execute(
            "UPDATE account SET login = @Name, secret = @encryptedSecret, synced = 0, last_seen = @now WHERE id = @Id",
            new { secret.Name, encryptedSecret = vault.Encrypt(secret.Text), now = Timestamps.Now, account.Id });
        return secret;
    }

    /// <summary>Keeps a device signed in when its game starts. It has to sync its profile again.</summary>
    /// <returns>Whether the device is still the current one. Another one may have signed in meanwhile.</returns>
    public static async Task<bool> TryContinueLogin(Transaction transaction, Account account)
    {
        var changedRows = await transaction.Execute(
            "UPDATE account SET synced = 0, last_seen = @now WHERE id = @Id AND login = @Login",
            new { now = Timestamps.Now, account.Id, account.Login });
        return changedRows == 1;
    }

    /// <summary>Signs all devices out. Each of them then needs the password to sign in again.</summary>
    public static async Task EndAllLogins(Transaction transaction, Account account)
    {
        await EndedLogins.AddCurrentLogin(transaction, account, SignOutReason.PasswordChange);
        await EndedLogins.ForbidReturn(transaction, account);
        // The time always grows, so that older stamps are recognised even if the clock was set back.
        await transaction.Execute("""
            UPDATE account SET login = NULL, secret = '',
                ended_at = CASE WHEN ended_at < @now THEN @now ELSE ended_at + 1 END
            WHERE id = @Id
            """, new { now = Timestamps.Now, account.Id });
    }

    /// <summary>Returns invalid sign-ins: those that have ended since a time, and those of banned players.</summary>
    public static Task<IReadOnlyList<string>> FindInvalidLogins(Transaction transaction, long startTime) =>
        transaction.Query<string>("""
            SELECT name FROM ended_login WHERE time >= @startTime
            UNION ALL
            SELECT login FROM account WHERE banned <> 0 AND last_seen >= @recentPlayStart AND login IS NOT NULL
            """, new { startTime, recentPlayStart = startTime - RecentPlaySeconds });

    /// <summary>Ends sign-ins again that the player had revoked, but a restored backup has brought back.</summary>
    private static async Task EndRestoredLogins(Transaction transaction, Account account, long signOutTime)
    {
        var storedSignOutTime = await transaction.QueryFirst<long>(
            "SELECT ended_at FROM account WHERE id = @Id", account);
        if (storedSignOutTime >= signOutTime) return;

        await EndAllLogins(transaction, account);
        // Restore the original time too, so that sign-ins that are newer than that stay valid.
        await transaction.Execute(
            "UPDATE account SET ended_at = @signOutTime WHERE id = @Id", new { signOutTime, account.Id });
    }

    /// <summary>Creates a secret. Its stamp has the account's random mark, which outlasts a restored backup.</summary>
    private async Task<DeviceSecret> CreateSecret(Transaction transaction, Account account)
    {
        var randomMark = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long)));
        var stamp = await transaction.QueryFirst<LoginStamp>("""
            UPDATE account SET mark = COALESCE(mark, @randomMark) WHERE id = @Id
            RETURNING mark, ended_at AS sign_out_time
            """, new { randomMark, account.Id });
        return stamp.CreateSecret(vault);
    }
}
