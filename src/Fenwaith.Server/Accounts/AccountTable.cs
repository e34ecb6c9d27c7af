namespace Fenwaith.Server;

/// <summary>Finds and changes accounts in the database, as part of a transaction.</summary>
public static class AccountTable
{
    private const int MaxNameLength = 64;

    /// <summary>Returns a name for comparisons, in which case and encoding don't matter; empty if too long.</summary>
    public static string GetNameKey(string name) =>
        name.Length > MaxNameLength ? "" : name.Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    /// <summary>Finds an account by its current or a former name. A device may not know the new one yet.</summary>
    public static async Task<Account?> FindByNick(Transaction transaction, string nick)
    {
        const string selectAccountSql = $"SELECT {Account.ColumnList} FROM account";
        var values = new { key = GetNameKey(nick) };
        return await transaction.QueryFirst($"{selectAccountSql} WHERE nick_key = @key", values, Account.ReadRow)
            ?? await transaction.QueryFirst(
                $"{selectAccountSql} WHERE id = (SELECT account_id FROM former_nick WHERE nick_key = @key)",
                values, Account.ReadRow);
    }

    /// <summary>Finds the accounts for names that a game has stored. Some players may have new names.</summary>
    public static async Task<IReadOnlyList<(string StoredNick, Account Account)>> FindByNicks(
        Transaction transaction, IEnumerable<string> nicks)
    {
        const int maxNicks = 100; // no game stores more names
        List<(string, Account)> accounts = [];
        foreach (var nick in nicks.Take(maxNicks))
            if (await FindByNick(transaction, nick) is { } account) accounts.Add((nick, account));
        return accounts;
    }

    /// <summary>Loads an account again before changing it. Until the transaction ends, no other one can change it.</summary>
    public static Task<Account?> LockAndReload(Transaction transaction, Account account) =>
        transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE id = @Id" + transaction.ForUpdateClause,
            account, Account.ReadRow);

    /// <summary>Renames an account, which uses up the free name change. The old name stays reserved for the account.</summary>
    public static async Task<Account> RenameAccount(Transaction transaction, Account account, string nick)
    {
        await transaction.Execute("INSERT INTO former_nick (nick_key, account_id) VALUES (@key, @Id) ON CONFLICT DO NOTHING",
            new { key = GetNameKey(account.Nick), account.Id });
        await transaction.Execute("UPDATE account SET nick = @nick, nick_key = @key, free_nick_used = 1 WHERE id = @Id",
            new { nick, key = GetNameKey(nick), account.Id });
        return (await LockAndReload(transaction, account))!;
    }

    /// <summary>Sets a new password; see <see cref="StoredPasswords"/>. All sign-ins end, and reset codes expire.</summary>
    public static async Task SetPassword(Transaction transaction, Account account, string passwordHash)
    {
        await transaction.Execute(
            "UPDATE account SET password = '', password_print = @passwordHash, code_print = '' WHERE id = @Id",
            new { passwordHash, account.Id });
        await Logins.EndAllLogins(transaction, account);
    }

    /// <returns>Whether the account still exists.</returns>
    public static async Task<bool> SetMail(Transaction transaction, Account account, string mail) =>
        await transaction.Execute(
            "UPDATE account SET mail = @mail WHERE id = @Id", new { mail = mail.ToLowerInvariant(), account.Id }) == 1;
}
