using System.Net;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds accounts, creates them, and checks who has sent a request.</summary>
/// <param name="oldPasswordVault">Decrypts the passwords that a previous version of the server has stored.</param>
public sealed class Accounts(Database database, Vault vault, Vault oldPasswordVault)
{
    /// <summary>The oldest version of the game that can still play with the others.</summary>
    public const int OldestGameVersion = 94;
    private const int MaxNameLength = 64;

    public Logins Logins { get; } = new(vault);
    public StoredPasswords StoredPasswords { get; } = new(database, oldPasswordVault);

    /// <summary>
    /// Returns a normalised name for comparisons, which ignores case and differences in Unicode encoding. Returns an empty string if the
    /// name is too long to exist.
    /// </summary>
    public static string GetNameKey(string name) =>
        name.Length > MaxNameLength ? "" : name.Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    public Task<Account?> FindByNick(string nick) => database.Read(transaction => FindByNick(transaction, nick));

    /// <summary>
    /// Finds an account by its current name or by a former one. Former names stay reserved, because a device may not know the new name yet.
    /// </summary>
    public static async Task<Account?> FindByNick(Transaction transaction, string nick)
    {
        const string formerNickQuery = "(SELECT account_id FROM former_nick WHERE nick_key = @key)";
        var values = new { key = GetNameKey(nick) };
        return await transaction.QueryFirst($"SELECT {Account.ColumnList} FROM account WHERE nick_key = @key", values, Account.ReadRow)
            ?? await transaction.QueryFirst(
                $"SELECT {Account.ColumnList} FROM account WHERE id = {formerNickQuery}", values, Account.ReadRow);
    }

    /// <summary>Finds the accounts for a list of names that a game has stored. Some of the players may have been renamed since.</summary>
    public static async Task<IReadOnlyList<(string Nick, Account Account)>> FindByNicks(Transaction transaction, IEnumerable<string> nicks)
    {
        const int maxNicks = 100; // no game stores more names
        List<(string, Account)> accounts = [];
        foreach (var nick in nicks.Take(maxNicks))
            if (await FindByNick(transaction, nick) is { } account) accounts.Add((nick, account));
        return accounts;
    }

    /// <summary>Loads an account again before it is changed, because other requests may have changed it in the meantime.</summary>
    public static Task<Account?> Reload(Transaction transaction, Account account) =>
        transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE id = @Id" + transaction.ForUpdateClause, account, Account.ReadRow);

    /// <summary>Finds an account by the name of its current sign-in.</summary>
    public Task<Account?> FindByLogin(string login) => database.Read(transaction =>
        transaction.QueryFirst($"SELECT {Account.ColumnList} FROM account WHERE login = @login", new { login }, Account.ReadRow));

    /// <param name="address">The IP address of the player who creates the account.</param>
    /// <returns>Whether the account was created. If not, its name is already taken.</returns>
    public async Task<bool> CreateAccount(string nick, string password, IPAddress address)
    {
        if (await FindByNick(nick) != null) return false;
        var passwordHash = await Passwords.HashPassword(password, address);
        return await database.Write(async transaction =>
        {
            await transaction.LockGlobally();
            if (await FindByNick(transaction, nick) != null) return false;
            return await transaction.Execute(
                "INSERT INTO account (nick, nick_key, password, password_print) VALUES (@nick, @key, '', @print) ON CONFLICT DO NOTHING",
                new { nick, key = GetNameKey(nick), print = passwordHash }) == 1;
        });
    }

    /// <summary>Renames an account. The old name stays reserved for it.</summary>
    /// <returns>The account with its new name.</returns>
    public static async Task<Account> RenameAccount(Transaction transaction, Account account, string nick)
    {
        await transaction.Execute("INSERT INTO former_nick (nick_key, account_id) VALUES (@key, @Id) ON CONFLICT DO NOTHING",
            new { key = GetNameKey(account.Nick), account.Id });
        await transaction.Execute("UPDATE account SET nick = @nick, nick_key = @key, free_nick_used = 1 WHERE id = @Id",
            new { nick, key = GetNameKey(nick), account.Id });
        return (await Reload(transaction, account))!;
    }

    /// <summary>Sets a new password and ends all sign-ins, including those that somebody else has made with the old password.</summary>
    public static async Task SetPassword(Transaction transaction, Account account, string passwordHash)
    {
        await transaction.Execute(
            "UPDATE account SET password = '', password_print = @print, code_print = '' WHERE id = @Id",
            new { print = passwordHash, account.Id });
        await Logins.EndAllLogins(transaction, account);
    }

    public static async Task<bool> SetMail(Transaction transaction, Account account, string mail) =>
        await transaction.Execute(
            "UPDATE account SET mail = @mail WHERE id = @Id", new { mail = mail.ToLowerInvariant(), account.Id }) == 1;

    /// <summary>
    /// Finds an account by its name, and checks that the sender has encrypted the expected text with the secret of the account's current
    /// device.
    /// </summary>
    /// <param name="expectedText">The text that the sender has to encrypt. By default, it is the account's name.</param>
    public async Task<(Account Account, Cipher Cipher)?> Authenticate(string? nick, string? encryptedText, string? expectedText = null)
    {
        if (string.IsNullOrEmpty(nick) || await FindByNick(nick) is not { } account) return null;
        if (Logins.GetSecret(account)?.Cipher is not { } cipher) return null;
        return cipher.Decrypt(encryptedText) == (expectedText ?? nick) ? (account, cipher) : null;
    }
}
