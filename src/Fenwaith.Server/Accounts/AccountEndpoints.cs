namespace Fenwaith.Server;

/// <summary>
/// Creates accounts and signs players in. After a sign-in with a password or with another service, the player's device
/// gets its own secret, which identifies it from then on. <see cref="AccountChanges"/> handles changes to an account.
/// </summary>
internal sealed class AccountEndpoints(Accounts accounts, Database database, GuessLimiter guessLimiter, ClientLimits limits)
{
    private readonly DeviceLogin _deviceLogin = new(accounts, database, limits);
    private readonly PasswordLogin _passwordLogin = new(accounts, database, guessLimiter, limits);
    private readonly ServiceLogin _serviceLogin = new(accounts, database);

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleRead(Endpoints.CheckNick, ReplyWhetherNickIsTaken);
        endpoints.Handle(Endpoints.CreateAccount, CreateAccount);
        endpoints.Handle(Endpoints.LogIn, LogIn);
    }

    private static async Task<EndpointReply> ReplyWhetherNickIsTaken(Transaction transaction, EndpointRequest request) =>
        await AccountTable.FindByNick(transaction, request["nick"]) == null ? Replies.False : Replies.True;

    private async Task<EndpointReply> CreateAccount(EndpointRequest request)
    {
        var (nick, password) = (request["ni"], request["psw"]);
        if (!TextRules.IsAllowedNewNick(nick) || !TextRules.IsPassword(password)) return Replies.False;
        return await accounts.CreateAccount(nick, password, request.SenderAddress) ? Replies.True : Replies.False;
    }

    /// <summary>
    /// Signs a player in with whatever the device has sent: a confirmation from another service, the secret of an
    /// earlier sign-in, or a password. A device that sends none of them is still signed in, or learns why it isn't.
    /// </summary>
    private async Task<EndpointReply> LogIn(EndpointRequest request)
    {
        var login = new LoginRequest(request);
        if (!IsSupportedVersion(login.GameVersion)) return Replies.VersionTooOld;
        if (login.Nick == "") return await _serviceLogin.SignIn(login);
        if (DeviceSecret.Parse(login.Password) is { } secret) return await _deviceLogin.SignInAgain(login, secret);

        // A device that has signed in before knows that the account exists. If the server doesn't find it, it was
        // restored from a backup that has the player's former name. Reply "WRONG PASSWORD" then, so that the device
        // sends its secret, which finds the account.
        var account = await accounts.FindByNick(login.Nick);
        if (account == null) return login.HasDeviceName ? Replies.WrongPassword : Replies.NoSuchNick;
        if (account.Banned) return Replies.Banned;

        return login.Password is { Length: > 0 } password
            ? await _passwordLogin.SignIn(login, account, password)
            : await _deviceLogin.CheckStillSignedIn(login, account);
    }

    private static bool IsSupportedVersion(string gameVersion) =>
        int.TryParse(gameVersion, NumberStyles.None, CultureInfo.InvariantCulture, out var version)
        && version >= Accounts.OldestGameVersion;
}

/// <summary>A request to sign in, with names for its fields.</summary>
internal readonly record struct LoginRequest(EndpointRequest Request)
{
    public string GameVersion => Request["ver"];
    public string Nick => Request["ni"]; // empty for a sign-in with another service
    public string? Password => Request.FindValue("psw"); // typed by the player, or the secret that the device already has
    public string? EncryptedNick => Request.GetRawValue("nickcrypt"); // proves that the device is signed in

    /// <summary>The name that the device got when it signed in before; see <see cref="DeviceSecret.Name"/>. It isn't secret.</summary>
    public string DeviceName => Request["sid"];
    public bool HasDeviceName => Request.FindValue("sid") is { Length: > 0 };

    /// <summary>For a sign-in with another service, the same field contains the secret text that the game has created for it.</summary>
    public string ServiceSecret => Request["sid"];
    public int ServiceKind => Request.GetInteger("acty");

    /// <summary>Tells a device the player's current name and the secret that it needs from now on.</summary>
    public static EndpointReply CreateSuccessReply(Account account, DeviceSecret secret) =>
        $"{Replies.Info} {account.Nick} {secret.Text} {account.Mail}".TrimEnd();
}
