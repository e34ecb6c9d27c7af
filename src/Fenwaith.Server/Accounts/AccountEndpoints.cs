using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Creates accounts and signs players in. After a sign-in with a password or with another service, the player's device gets its own secret,
/// which identifies it from then on. <see cref="AccountChanges"/> handles changes to an account.
/// </summary>
internal sealed class AccountEndpoints(Accounts accounts, Database database, GuessLimiter guessLimiter, ClientLimits limits)
{
    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(
            Endpoints.IsExistNick, async request => await accounts.FindByNick(request["nick"]) == null ? Replies.False : Replies.True);
        endpoints.Handle(Endpoints.CreateAccount, async request =>
        {
            var (nick, password) = (request["ni"], request["psw"]);
            var isAllowed = TextRules.IsNewNick(nick) && TextRules.IsPassword(password);
            return isAllowed && await accounts.CreateAccount(nick, password, request.SenderAddress) ? Replies.True : Replies.False;
        });
        endpoints.Handle(Endpoints.LogIn, LogIn);
    }

    /// <summary>
    /// Signs a player in with whatever the device has sent: a confirmation from another service, the secret of an earlier sign-in, or a
    /// password. A device that sends none of them is still signed in, or learns why it isn't.
    /// </summary>
    private async Task<EndpointReply> LogIn(EndpointRequest request)
    {
        var fields = new SignInFields(request);
        if (!IsSupportedVersion(fields.GameVersion)) return Replies.VersionTooOld;
        if (fields.Nick == "") return await SignInWithService(fields);
        if (DeviceSecret.Parse(fields.Password) is { } previousSecret) return await SignInWithSecret(request, fields.Nick, previousSecret);
        // A server that was restored from a backup may not know the player's new name. Reply "WRONG PASSWORD" then, so that the device
        // sends its secret, which finds the account.
        if (await accounts.FindByNick(fields.Nick) is not { } account)
            return fields.HasSignInName ? Replies.WrongPassword : Replies.NoSuchNick;
        if (account.Banned) return Replies.Banned;
        return fields.Password is { Length: > 0 } password
            ? await SignInWithPassword(request, account, password)
            : await ContinueSignIn(request, fields, account);
    }

    private static bool IsSupportedVersion(string gameVersion) =>
        int.TryParse(gameVersion, NumberStyles.None, CultureInfo.InvariantCulture, out var version)
        && version >= Accounts.OldestGameVersion;

    /// <summary>Checks that a device is still signed in. The game asks for this at each start.</summary>
    private async Task<EndpointReply> ContinueSignIn(EndpointRequest request, SignInFields fields, Account account)
    {
        var secret = accounts.Logins.GetSecret(account);
        if (secret == null || secret.Cipher.Decrypt(fields.EncryptedNick) != fields.Nick)
            return await ExplainSignOut(account, fields.SignInName);
        // The player was renamed, or typed the name in a different case.
        if (fields.Nick != account.Nick) return CreateInfoReply(account, secret);
        // Another device may have signed in since the account was loaded.
        var changedRows = await limits.RunQueued(account, request.SenderAddress, () => database.Write(transaction => transaction.Execute(
            "UPDATE account SET synced = 0, last_seen = @now WHERE id = @Id AND login = @Login",
            new { now = Timestamps.Now, account.Id, account.Login })));
        return changedRows == 1 ? Replies.Ok : await ExplainSignOut(account, fields.SignInName);
    }

    /// <summary>Tells a device why it is no longer signed in.</summary>
    private async Task<EndpointReply> ExplainSignOut(Account account, string login)
    {
        if (login == "") return Replies.VersionTooOld; // this is an older version of the game, which has no device secrets
        return await database.Read(transaction => EndedLogins.FindReason(transaction, account, login)) switch
        {
            SignOutReason.OtherDevice => Replies.SignedInElsewhere,
            SignOutReason.PasswordChange => Replies.PasswordChanged,
            _ => Replies.WrongPassword,
        };
    }

    /// <summary>
    /// Signs a device in with the secret that it already has, for example when the player returns from another device. If the server was
    /// restored from a backup, it may not know the player's new name. The player then keeps this name if it is still free.
    /// </summary>
    private async Task<EndpointReply> SignInWithSecret(EndpointRequest request, string nick, DeviceSecret secret)
    {
        if (await database.Read(transaction => accounts.Logins.FindOwner(transaction, secret)) is not { } owner)
            return await accounts.FindByNick(nick) == null ? Replies.NoSuchNick : Replies.WrongPassword;
        if (!limits.AllowsRequest(request.Endpoint, owner, request.SenderAddress)) return EndpointReply.TooManyRequests;
        var isNewName = TextRules.IsNewNick(nick) && await accounts.FindByNick(nick) == null;
        return await limits.RunQueued(owner, request.SenderAddress, () => database.Write<EndpointReply>(async transaction =>
        {
            if (isNewName) await transaction.LockGlobally(); // another player may take this name now
            await AccountTable.Reload(transaction, owner); // waits for a running password change, so that the next query sees its result
            if (await accounts.Logins.FindOwner(transaction, secret) is not { } account) return Replies.WrongPassword;
            if (account.Banned) return Replies.Banned;
            var isNameFree = isNewName && await AccountTable.FindByNick(transaction, nick) == null;
            if (isNameFree && limits.AllowsRequest(Endpoints.ChangeNick, account))
                account = await AccountTable.RenameAccount(transaction, account, nick);
            return CreateInfoReply(account, await accounts.Logins.BeginLogin(transaction, account, secret));
        }));
    }

    private async Task<EndpointReply> SignInWithPassword(EndpointRequest request, Account foundAccount, string password)
    {
        var limiterKey = $"password {foundAccount.Id}";
        if (!guessLimiter.TryStartAttempt(limiterKey, request.SenderAddress)) return EndpointReply.TooManyRequests;
        if (password.Length > TextRules.MaxPasswordLength) return Replies.WrongPassword;
        if (await accounts.StoredPasswords.Verify(foundAccount, password, request.SenderAddress) is not { } verifiedHash)
            return Replies.WrongPassword;
        guessLimiter.Reset(limiterKey, request.SenderAddress);
        // Limit the number of new secrets: the previous one stays in the database for an hour, and every sign-in searches all of them.
        if (!limits.AllowsRequest(request.Endpoint, foundAccount, request.SenderAddress)) return EndpointReply.TooManyRequests;
        return await database.Write<EndpointReply>(async transaction =>
        {
            // Another request may have changed the account since the password was checked.
            if (await AccountTable.Reload(transaction, foundAccount) is not { } account) return Replies.WrongPassword;
            var currentHash = await transaction.QueryFirst<string>("SELECT password_print FROM account WHERE id = @Id", account);
            if (currentHash != verifiedHash) return Replies.WrongPassword;
            if (account.Banned) return Replies.Banned;
            return CreateInfoReply(account, await accounts.Logins.BeginLogin(transaction, account));
        });
    }

    /// <summary>
    /// Signs a player in with a confirmation from another service, which can be used once within a few minutes. The player's id at that
    /// service isn't enough, because it is public.
    /// </summary>
    private Task<EndpointReply> SignInWithService(SignInFields fields) => database.Write<EndpointReply>(async transaction =>
    {
        if (await SignInEndpoints.FindConfirmedId(transaction, fields.ServiceSignIn) is not { } id) return Replies.NoSuchSocialId;
        var account = await transaction.QueryFirst(
            $"SELECT {Account.ColumnList} FROM account WHERE social_kind = @kind AND social_id = @id" + transaction.ForUpdateClause,
            new { kind = fields.ServiceKind, id }, Account.ReadRow);
        if (account == null) return Replies.NoSuchSocialId;
        if (account.Banned) return Replies.Banned;
        await SignInEndpoints.DeleteConfirmation(transaction, fields.ServiceSignIn);
        return CreateInfoReply(account, await accounts.Logins.BeginLogin(transaction, account));
    });

    private static EndpointReply CreateInfoReply(Account account, DeviceSecret secret) =>
        $"{Replies.Info} {account.Nick} {secret.Text} {account.Mail}".TrimEnd();

    /// <summary>Names the fields of a request to sign in.</summary>
    private readonly record struct SignInFields(EndpointRequest Request)
    {
        public string GameVersion => Request["ver"];

        /// <summary>The player's name, or an empty string if the player signs in with another service.</summary>
        public string Nick => Request["ni"];

        /// <summary>The password that the player has typed, or the secret that the device got when it signed in before.</summary>
        public string? Password => Request.FindValue("psw");

        /// <summary>The nick, encrypted with the device's secret. This proves that the device is signed in.</summary>
        public string? EncryptedNick => Request.GetRawValue("nickcrypt");

        /// <summary>The name of the device's sign-in, which isn't secret.</summary>
        public string SignInName => Request["sid"];
        public bool HasSignInName => Request.FindValue("sid") is { Length: > 0 };

        /// <summary>The secret text that the game has created for the sign-in at another service.</summary>
        public string ServiceSignIn => Request["sid"];
        public int ServiceKind => Request.GetInteger("acty");
    }
}
