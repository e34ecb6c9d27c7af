using System.Net;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds accounts and knows who proves to be whom.</summary>
/// <param name="former">Opens what a server of the last version has left.</param>
public sealed class Accounts(Database database, Vault vault, Vault former)
{
    /// <summary>Games before it can't play with the others any more.</summary>
    public const int OldestVersion = 94;
    private const int LongestName = 64;

    public Logins Logins { get; } = new(vault);

    /// <summary>
    /// Names that differ only in their case or in how their letters are written are the same name.
    /// Nothing has a very long one, and nobody looks at its letters.
    /// </summary>
    public static string KeyOf(string name) =>
        name.Length > LongestName ? "" : name.Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    public Task<Account?> Find(string nick) => database.Read(transaction => Find(transaction, nick));

    /// <summary>Also by a former name: a machine on which he was not renamed still knows that one, and nobody else gets it.</summary>
    public static async Task<Account?> Find(Transaction transaction, string nick)
    {
        const string ofFormer = "(SELECT account_id FROM former_nick WHERE nick_key = @key)";
        var named = new { key = KeyOf(nick) };
        return await transaction.Row($"SELECT {Account.Columns} FROM account WHERE nick_key = @key", named, Account.Read)
            ?? await transaction.Row($"SELECT {Account.Columns} FROM account WHERE id = {ofFormer}", named, Account.Read);
    }

    /// <summary>Whom a list of names means that somebody has kept. Many have taken another name since.</summary>
    public static async Task<IReadOnlyList<(string Nick, Account Account)>> FindAll(Transaction transaction, IEnumerable<string> nicks)
    {
        const int most = 100; // no game keeps more
        List<(string, Account)> found = [];
        foreach (var nick in nicks.Take(most))
            if (await Find(transaction, nick) is { } account) found.Add((nick, account));
        return found;
    }

    /// <summary>
    /// The same account as it is now, for whoever is about to change it: others may have been answered since it was found.
    /// </summary>
    public static Task<Account?> Again(Transaction transaction, Account found) =>
        transaction.Row($"SELECT {Account.Columns} FROM account WHERE id = @Id" + transaction.ForChange, found, Account.Read);

    /// <summary>The account whose newest sign-in has that name.</summary>
    public Task<Account?> OfLogin(string login) => database.Read(transaction =>
        transaction.Row($"SELECT {Account.Columns} FROM account WHERE login = @login", new { login }, Account.Read));

    /// <param name="from">Who founds it.</param>
    /// <returns>Whether the name was free.</returns>
    public async Task<bool> Create(string nick, string password, IPAddress from)
    {
        if (await Find(nick) != null) return false;
        var print = await Passwords.Print(password, from);
        return await database.Write(async transaction =>
        {
            await transaction.TakeTurn();
            if (await Find(transaction, nick) != null) return false;
            return await transaction.Do(
                "INSERT INTO account (nick, nick_key, password, password_print) VALUES (@nick, @key, '', @print) ON CONFLICT DO NOTHING",
                new { nick, key = KeyOf(nick), print }) == 1;
        });
    }

    /// <summary>The old name stays his too.</summary>
    /// <returns>The account as it is now.</returns>
    public static async Task<Account> Rename(Transaction transaction, Account account, string nick)
    {
        await transaction.Do("INSERT INTO former_nick (nick_key, account_id) VALUES (@key, @Id) ON CONFLICT DO NOTHING",
            new { key = KeyOf(account.Nick), account.Id });
        await transaction.Do("UPDATE account SET nick = @nick, nick_key = @key, free_nick_used = 1 WHERE id = @Id",
            new { nick, key = KeyOf(nick), account.Id });
        return (await Again(transaction, account))!;
    }

    /// <summary>Ends all sign-ins: whoever made one with the old password is out.</summary>
    public static async Task SetPassword(Transaction transaction, Account account, string print)
    {
        await transaction.Do(
            "UPDATE account SET password = '', password_print = @print, code_print = '' WHERE id = @Id", new { print, account.Id });
        await Logins.EndAll(transaction, account);
    }

    public static async Task<bool> SetMail(Transaction transaction, Account account, string mail) =>
        await transaction.Do("UPDATE account SET mail = @mail WHERE id = @Id", new { mail = mail.ToLowerInvariant(), account.Id }) == 1;

    /// <summary>The account of that name, if the sender has enciphered the right text with his machine's secret.</summary>
    /// <param name="proof">What has to come out; without it the name.</param>
    public async Task<(Account Account, Cipher Cipher)?> Prove(string? nick, string? enciphered, string? proof = null)
    {
        if (string.IsNullOrEmpty(nick) || await Find(nick) is not { } account) return null;
        if (Logins.SecretOf(account)?.Cipher is not { } cipher) return null;
        return cipher.Decipher(enciphered) == (proof ?? nick) ? (account, cipher) : null;
    }

    /// <summary>
    /// Databases of former versions hold passwords enciphered, with a key that each server had to itself.
    /// Those that this one can read become prints; it may serve players meanwhile.
    /// </summary>
    public async Task CarryOver(CancellationToken end)
    {
        const int together = 2; // more would keep those waiting who sign in meanwhile
        long done = 0;
        while (!end.IsCancellationRequested)
        {
            var accounts = await database.Read(transaction => transaction.Rows<(long Id, string Password)>(
                "SELECT id, password FROM account WHERE password <> '' AND id > @done ORDER BY id LIMIT " + together, new { done }));
            if (accounts.Count == 0) return;
            await Task.WhenAll(accounts.Select(account => CarryOver(account.Id, account.Password, IPAddress.None)));
            done = accounts[^1].Id;
        }
    }

    private async Task CarryOver(long id, string closed, IPAddress from)
    {
        if (former.Open(closed) is not { } password) return;
        var print = await Passwords.Print(password, from);
        await database.Write(transaction => transaction.Do(
            "UPDATE account SET password = '', password_print = @print WHERE id = @id AND password = @closed", new { id, closed, print }));
    }

    /// <summary>Whether that is the account's password, and the print by which it was found right.</summary>
    public async Task<string?> PrintOf(Account account, string password, IPAddress from)
    {
        var (closed, print) = await Stored();
        if (closed != "")
        {
            await CarryOver(account.Id, closed, from);
            (_, print) = await Stored();
        }
        return await Passwords.Holds(print, password, from) ? print : null;

        Task<(string, string)> Stored() => database.Read(transaction =>
            transaction.Row<(string, string)>("SELECT password, password_print FROM account WHERE id = @Id", account));
    }
}
