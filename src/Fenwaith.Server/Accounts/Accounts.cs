namespace Fenwaith.Server;

/// <summary>Creates accounts, and checks who has sent a request. <see cref="AccountTable"/> changes existing accounts.</summary>
/// <param name="oldPasswordVault">Decrypts the passwords that a previous version of the server has stored.</param>
public sealed class Accounts(Database database, Vault vault, Vault oldPasswordVault)
{
    public const int OldestGameVersion = 94; // the oldest version of the game that can still play with the others

    public Logins Logins { get; } = new(vault);
    public StoredPasswords StoredPasswords { get; } = new(database, oldPasswordVault);

    public Task<Account?> FindByNick(string nick) => database.Read(transaction => AccountTable.FindByNick(transaction, nick));

    /// <summary>Finds an account by the name of its current sign-in.</summary>
    public Task<Account?> FindByLogin(string login) => database.Read(transaction =>
        transaction.QueryFirst($"SELECT {Account.ColumnList} FROM account WHERE login = @login", new { login }, Account.ReadRow));

    /// <returns>Whether the account was created. If not, its name is already taken.</returns>
    public async Task<bool> CreateAccount(string nick, string password, IPAddress address)
    {
        if (await FindByNick(nick) != null) return false;
        var passwordHash = await Passwords.HashPassword(password, address);
        return await database.Write(async transaction =>
        {
            await transaction.LockGlobally();
            if (await AccountTable.FindByNick(transaction, nick) != null) return false;
            return await transaction.Execute(
                """
                INSERT INTO account (nick, nick_key, password, password_print)
                VALUES (@nick, @key, '', @passwordHash) ON CONFLICT DO NOTHING
                """, new { nick, key = AccountTable.GetNameKey(nick), passwordHash }) == 1;
        });
    }

    /// <summary>Finds an account by its name, if the sender has encrypted the expected text with the current device's secret.</summary>
    /// <param name="expectedText">The text that the sender has to encrypt. By default, it is the account's name.</param>
    public async Task<(Account Account, Cipher Cipher)?> Authenticate(string? nick, string? encryptedText, string? expectedText = null)
    {
        if (string.IsNullOrEmpty(nick) || await FindByNick(nick) is not { } account) return null;
        if (Logins.GetSecret(account)?.Cipher is not { } cipher) return null;
        return cipher.Decrypt(encryptedText) == (expectedText ?? nick) ? (account, cipher) : null;
    }
}
