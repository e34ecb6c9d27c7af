namespace Fenwaith.Server;

/// <summary>Why a device isn't signed in any more. The numbers are stored in the database, so they must never change.</summary>
internal enum SignOutReason
{
    /// <summary>The player has changed the password, or the device was signed out together with all others.</summary>
    PasswordChange = 0,

    /// <summary>Another device has signed in. The device can return with its secret.</summary>
    OtherDevice = 1,
}

/// <summary>The table of sign-ins that have ended. <see cref="Logins"/> explains what they are good for.</summary>
internal static class EndedLogins
{
    private const int MaxEndedLogins = 1000; // per account, enough for a device that returns after a year
    private const int MinStorageSeconds = 3600; // newer ones stay, even if the account has too many

    /// <summary>Adds the account's current sign-in, if it has one, and deletes the oldest of too many.</summary>
    public static async Task AddCurrentLogin(Transaction transaction, Account account, SignOutReason reason)
    {
        await transaction.Execute("""
            INSERT INTO ended_login (name, account_id, time, may_return)
            SELECT login, id, @now, @mayReturn FROM account WHERE id = @Id AND login IS NOT NULL
            """, new { now = Timestamps.Now, mayReturn = (int)reason, account.Id });
        // Keep recent entries, because the room servers still have to find them.
        await transaction.Execute($"""
            DELETE FROM ended_login WHERE account_id = @Id AND time < @before
            AND name NOT IN (SELECT name FROM ended_login WHERE account_id = @Id ORDER BY time DESC, name LIMIT {MaxEndedLogins})
            """, new { account.Id, before = Timestamps.Now - MinStorageSeconds });
    }

    /// <summary>Makes sure that none of the account's devices can return with its secret.</summary>
    public static Task ForbidReturn(Transaction transaction, Account account) =>
        transaction.Execute("UPDATE ended_login SET may_return = 0 WHERE account_id = @Id", account);

    /// <summary>Deletes a sign-in from the table, because its device has returned.</summary>
    public static Task Delete(Transaction transaction, string loginName) =>
        transaction.Execute("DELETE FROM ended_login WHERE name = @name", new { name = loginName });

    /// <returns>Why the sign-in has ended, or null if the account has no such ended sign-in.</returns>
    public static async Task<SignOutReason?> FindReason(Transaction transaction, Account account, string loginName) =>
        (SignOutReason?)await transaction.QueryFirst<int?>(
            "SELECT may_return FROM ended_login WHERE name = @name AND account_id = @Id", new { name = loginName, account.Id });
}
