namespace Fenwaith.Server;

/// <summary>Signs players in with their passwords.</summary>
internal sealed class PasswordLogin(Accounts accounts, Database database, GuessLimiter guessLimiter, ClientLimits limits)
{
    public async Task<EndpointReply> SignIn(LoginRequest login, Account foundAccount, string password)
    {
        var request = login.Request;
        var limiterKey = $"password {foundAccount.Id}";
        if (!guessLimiter.TryStartAttempt(limiterKey, request.SenderAddress)) return EndpointReply.TooManyRequests;
        if (password.Length > TextRules.MaxPasswordLength) return Replies.WrongPassword;
        var verifiedHash = await accounts.StoredPasswords.FindMatchingHash(foundAccount, password, request.SenderAddress);
        if (verifiedHash == null) return Replies.WrongPassword;
        guessLimiter.Reset(limiterKey, request.SenderAddress);
        // Limit the number of new secrets: the previous one stays in the database for an hour, and every sign-in searches all of them.
        if (!limits.AllowsRequest(request.Endpoint, foundAccount, request.SenderAddress)) return EndpointReply.TooManyRequests;
        return await database.Write<EndpointReply>(async transaction =>
        {
            // Another request may have changed the password since it was checked, which takes a while.
            if (await AccountTable.LockAndReload(transaction, foundAccount) is not { } account) return Replies.WrongPassword;
            var currentHash = await transaction.QueryFirst<string>("SELECT password_print FROM account WHERE id = @Id", account);
            if (currentHash != verifiedHash) return Replies.WrongPassword;
            if (account.Banned) return Replies.Banned;
            return LoginRequest.CreateSuccessReply(account, await accounts.Logins.BeginLogin(transaction, account));
        });
    }
}

/// <summary>Signs players in with another service's confirmation. The player's id there isn't enough, because it is public.</summary>
internal sealed class ServiceLogin(Accounts accounts, Database database)
{
    public Task<EndpointReply> SignIn(LoginRequest login) => database.Write<EndpointReply>(async transaction =>
    {
        if (await ServiceConfirmations.FindPlayerId(transaction, login.ServiceSecret) is not { } id) return Replies.NoSuchSocialId;
        var account = await transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE social_kind = @kind AND social_id = @id" + transaction.ForUpdateClause,
            new { kind = login.ServiceKind, id }, Account.ReadRow);
        if (account == null) return Replies.NoSuchSocialId;
        if (account.Banned) return Replies.Banned;
        await ServiceConfirmations.Delete(transaction, login.ServiceSecret);
        return LoginRequest.CreateSuccessReply(account, await accounts.Logins.BeginLogin(transaction, account));
    });
}
