namespace Fenwaith.Server;

/// <summary>
/// Handles devices that have signed in before. Each of them has a secret, with which it proves that it is signed in.
/// Its name isn't secret: it only tells the server why a device is no longer signed in.
/// </summary>
internal sealed class DeviceLogin(Accounts accounts, Database database, ClientLimits limits)
{
    /// <summary>Checks that a device is still signed in. The game asks for this at each start.</summary>
    public async Task<EndpointReply> CheckStillSignedIn(LoginRequest login, Account account)
    {
        // Only the account's current device has this secret, so nobody else can have encrypted the nick with it.
        var secret = accounts.Logins.GetSecret(account);
        if (secret == null || secret.Cipher.Decrypt(login.EncryptedNick) != login.Nick)
            return await ExplainSignOut(account, login.DeviceName);

        // The player was renamed, or typed the name in a different case. The reply contains the right name.
        if (login.Nick != account.Nick) return LoginRequest.CreateSuccessReply(account, secret);

        var isStillSignedIn = await limits.RunQueued(account, login.Request.SenderAddress, () =>
            database.Write(transaction => Logins.TryContinueLogin(transaction, account)));
        return isStillSignedIn ? Replies.Ok : await ExplainSignOut(account, login.DeviceName);
    }

    /// <summary>Tells a device why it is no longer signed in.</summary>
    private async Task<EndpointReply> ExplainSignOut(Account account, string deviceName)
    {
        // This is an older version of the game, which has no device secrets.
        if (deviceName == "") return Replies.VersionTooOld;
        return await database.Read(transaction => EndedLogins.FindReason(transaction, account, deviceName)) switch
        {
            SignOutReason.OtherDevice => Replies.SignedInElsewhere,
            SignOutReason.PasswordChange => Replies.PasswordChanged,
            _ => Replies.WrongPassword,
        };
    }

    /// <summary>Signs a device in with the secret that it already has, for example when the player returns to it.</summary>
    public async Task<EndpointReply> SignInAgain(LoginRequest login, DeviceSecret secret)
    {
        var request = login.Request;
        var owner = await database.Read(transaction => accounts.Logins.FindOwner(transaction, secret));
        if (owner == null)
        {
            var isNickKnown = await accounts.FindByNick(login.Nick) != null;
            return isNickKnown ? Replies.WrongPassword : Replies.NoSuchNick;
        }

        if (!limits.AllowsRequest(request.Endpoint, owner, request.SenderAddress)) return EndpointReply.TooManyRequests;

        // If nobody has this name, the player may have got it after the backup from which the server was restored.
        var mayRestoreNick = TextRules.IsAllowedNewNick(login.Nick) && await accounts.FindByNick(login.Nick) == null;
        return await limits.RunQueued(owner, request.SenderAddress, () => database.Write<EndpointReply>(async transaction =>
        {
            if (mayRestoreNick) await transaction.LockGlobally(); // another player may take this name now
            // Waits for a password change, so that the next query sees its result.
            await AccountTable.LockAndReload(transaction, owner);
            var account = await accounts.Logins.FindOwner(transaction, secret);
            if (account == null) return Replies.WrongPassword;
            if (account.Banned) return Replies.Banned;

            if (mayRestoreNick) account = await RestoreNick(transaction, account, login.Nick);
            var newSecret = await accounts.Logins.BeginLogin(transaction, account, secret);
            return LoginRequest.CreateSuccessReply(account, newSecret);
        }));
    }

    /// <summary>Gives an account its latest name back if it is still free. This counts as a name change.</summary>
    private async Task<Account> RestoreNick(Transaction transaction, Account account, string nick)
    {
        var isFree = await AccountTable.FindByNick(transaction, nick) == null;
        return isFree && limits.AllowsRequest(Endpoints.ChangeNick, account)
            ? await AccountTable.RenameAccount(transaction, account, nick)
            : account;
    }
}
