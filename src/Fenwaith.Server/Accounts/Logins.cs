using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Each account has one machine that plays: the one that signed in last. It has a secret of its own, which ends with the next sign-in
/// elsewhere, or with a new password.
/// </summary>
public sealed class Logins(Vault vault)
{
    private const int SecondsOfBanned = 7 * 24 * 3600, MostOpen = 20_000;

    /// <summary>
    /// Of each account so many are remembered, however old they are: a machine may come back after a year,
    /// in which others have been signed in with the password each day. Others may be newer for a while.
    /// </summary>
    private const int EndedKept = 1000, SecondsKept = 3600;

    /// <summary>Each request needs its sender's, and to open it would take a tenth of the time of most.</summary>
    private readonly ConcurrentDictionary<string, MachineSecret> _open = [];

    /// <summary>None before the first sign-in, and when it was closed with a key that is lost.</summary>
    public MachineSecret? SecretOf(Account account)
    {
        if (_open.TryGetValue(account.Secret, out var known)) return known;
        if (MachineSecret.Read(vault.Open(account.Secret)) is not { } secret) return null;
        if (_open.Count >= MostOpen) _open.Clear();
        return _open[account.Secret] = secret;
    }

    /// <summary>
    /// Whose machine that is, unless he has ended its sign-in on purpose. An older server may share the tables,
    /// and doesn't write down when he did.
    /// </summary>
    public Task<Account?> OwnerOf(Transaction transaction, MachineSecret secret)
    {
        var stamp = LoginStamp.Read(vault, secret);
        return transaction.Row($"""
            SELECT {Account.Columns} FROM account
            WHERE login = @Name OR id = (SELECT account_id FROM ended_login WHERE name = @Name AND may_return = 1)
            OR mark = @Mark AND ended_at <= @Since AND NOT EXISTS (SELECT 1 FROM ended_login WHERE name = @Name AND may_return = 0)
            """, new { secret.Name, stamp.Mark, stamp.Since }, Account.Read);
    }

    /// <summary>From now on this machine plays.</summary>
    /// <param name="former">The secret of a machine that comes back, which keeps it:
    /// so each is remembered once, however often the player changes. Where nobody else has played since, it is renewed:
    /// another machine may have a copy of the game's files, and only one of them plays.</param>
    public async Task<MachineSecret> Begin(Transaction transaction, Account account, MachineSecret? former = null)
    {
        if (former != null) await EndBefore(transaction, account, LoginStamp.Read(vault, former).Since);
        var secret = former == null || former.Name == account.Login ? await Draw(transaction, account) : former;
        await End(transaction, account, mayReturn: true);
        await transaction.Do("DELETE FROM ended_login WHERE name = @Name", secret);
        await transaction.Do("UPDATE account SET login = @Name, secret = @closed, synced = 0, last_seen = @now WHERE id = @Id",
            new { secret.Name, closed = vault.Close(secret.Text), now = Times.Now, account.Id });
        return secret;
    }

    /// <summary>No machine that was signed in gets in any more without the password.</summary>
    public static async Task EndAll(Transaction transaction, Account account)
    {
        await End(transaction, account, mayReturn: false);
        await transaction.Do("UPDATE ended_login SET may_return = 0 WHERE account_id = @Id", account);
        await transaction.Do("""
            UPDATE account SET login = NULL, secret = '', ended_at = CASE WHEN ended_at < @now THEN @now ELSE ended_at + 1 END WHERE id = @Id
            """, new { now = Times.Now, account.Id });
    }

    /// <summary>What has become of a sign-in that this account once had. None if it never had it.</summary>
    public static Task<int?> MayReturn(Transaction transaction, Account account, string name) =>
        transaction.Row<int?>("SELECT may_return FROM ended_login WHERE name = @name AND account_id = @Id", new { name, account.Id });

    /// <summary>The sign-ins that have ended since then, and those of the banned who have played lately.</summary>
    public static Task<IReadOnlyList<string>> EndedSince(Transaction transaction, long time) => transaction.Rows<string>("""
        SELECT name FROM ended_login WHERE time >= @time
        UNION ALL SELECT login FROM account WHERE banned <> 0 AND last_seen >= @lately AND login IS NOT NULL
        """, new { time, lately = time - SecondsOfBanned });

    /// <summary>A backup also brings back what the player has ended on purpose since. It ends again when he comes.</summary>
    private static async Task EndBefore(Transaction transaction, Account account, long time)
    {
        if (await transaction.Row<long>("SELECT ended_at FROM account WHERE id = @Id", account) >= time) return;
        await EndAll(transaction, account);
        await transaction.Do("UPDATE account SET ended_at = @time WHERE id = @Id", new { time, account.Id });
    }

    private async Task<MachineSecret> Draw(Transaction transaction, Account account)
    {
        var drawn = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long)));
        var stamp = await transaction.Row<LoginStamp>(
            "UPDATE account SET mark = COALESCE(mark, @drawn) WHERE id = @Id RETURNING mark, ended_at AS since", new { drawn, account.Id });
        return stamp.Draw(vault);
    }

    private static async Task End(Transaction transaction, Account account, bool mayReturn)
    {
        await transaction.Do("""
            INSERT INTO ended_login (name, account_id, time, may_return)
            SELECT login, id, @now, @mayReturn FROM account WHERE id = @Id AND login IS NOT NULL
            """, new { now = Times.Now, mayReturn = mayReturn ? 1 : 0, account.Id });
        // The rooms still look for those that have just ended.
        await transaction.Do($"""
            DELETE FROM ended_login WHERE account_id = @Id AND time < @before
            AND name NOT IN (SELECT name FROM ended_login WHERE account_id = @Id ORDER BY time DESC, name LIMIT {EndedKept})
            """, new { account.Id, before = Times.Now - SecondsKept });
    }
}
