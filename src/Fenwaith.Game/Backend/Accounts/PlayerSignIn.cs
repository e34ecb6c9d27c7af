namespace Fenwaith.Game;

/// <summary>Signs the player in to their own account. At the first start, it's created while the player can already play.</summary>
/// <remarks>
/// If this machine has a secret, one request is enough. Otherwise, a first request exchanges the password for a secret. The server's replies
/// lead to <see cref="SignedIn"/>, to <see cref="Refused"/>, to another request or to a new attempt.
/// </remarks>
internal sealed class PlayerSignIn(
    ServerRequests requests, SignInRequests signInRequests, ServerSession session, Registration registration, UserSettings profile)
{
    private const double RetrySeconds = 5;

    /// <summary>Whether this scene has started to sign in. A change of scene cancels that, and the next scene starts again.</summary>
    private bool _hasStarted;

    /// <summary>Raised before each attempt.</summary>
    public event Action? SigningIn;

    /// <summary>Raised when the server has accepted the sign-in, before the session counts as signed in.</summary>
    public event Action? SignedIn;

    /// <summary>Raised when the server accepts this machine again. In the meantime, the player may have continued on another one.</summary>
    public event Action? Resumed;

    /// <summary>Raised when the player can't continue on this machine, with the state that tells why.</summary>
    public event Action<LoginState>? Refused;

    /// <summary>Signs in, or creates an account at the first start. Does nothing if this scene has already started to do so.</summary>
    public void Start()
    {
        if (!GameServer.HasBackEnd || _hasStarted) return;
        if (session.IsSignedIn || session.IsSignedOutByServer) return;
        _hasStarted = true;
        if (session.State == LoginState.NotSignedIn) session.State = LoginState.SigningIn;

        var login = session.Login;
        if (login.Nick != "") session.SetAccountName(login.Nick, profile); // players may have a different name on each server

        var hasAccount = !session.NeedsAccount && session.AccountName != "" && login.HasCredentials;
        if (hasAccount) SignIn();
        else registration.CreateGuestAccount();
    }

    /// <summary>Starts again after a few seconds. Called when there was no usable reply.</summary>
    public void Retry()
    {
        _hasStarted = false;
        requests.RunAfter(RetrySeconds, Start);
    }

    /// <summary>Signs in with this machine's secret, or with the stored password if there is no secret yet.</summary>
    public void SignIn()
    {
        if (session.IsSignedIn) return;
        SigningIn?.Invoke();
        requests.WriteLog("Login:" + session.AccountName);
        var login = session.Login;
        if (login.Secret == null && login.Password != "") RequestSecret(login.Password, HandleReply);
        else signInRequests.UseSecret(HandleReply, Retry);
    }

    /// <param name="passwordOrSecret">The player's password, or the secret that this machine had until now.</param>
    private void RequestSecret(string passwordOrSecret, Action<string> onReply) =>
        signInRequests.RequestSecret(session.AccountName, passwordOrSecret, onReply, Retry);

    /// <summary>Completes the sign-in, or does what is necessary before the next attempt.</summary>
    /// <param name="reply">The reply to a sign-in, or the server's reason for signing this machine out.</param>
    private void HandleReply(string reply)
    {
        var login = session.Login;
        if (SignInReply.Read(reply) is { } newLogin)
        {
            var hasOwnPassword = login.HasOwnPassword || login.IsUnconfirmedPasswordOwn;
            SignInWithNewSecret(newLogin, hasOwnPassword);
            return;
        }
        switch (reply)
        {
            case Replies.Ok: SignedIn?.Invoke(); break;
            case Replies.Banned: Refused?.Invoke(LoginState.Banned); break;
            case Replies.VersionTooOld: Refused?.Invoke(LoginState.VersionTooOld); break;
            case Replies.NoSuchNick: RegisterAgain(); break;
            case Replies.SignedInElsewhere or Replies.WrongPassword when login.Secret != null: RenewSecret(login.Secret); break;
            case Replies.WrongPassword: registration.ReplaceTakenName(); break; // another player has this name on this server
            case Replies.PasswordChanged when login.Password != "": TryNewPassword(login.Password); break;
            case Replies.PasswordChanged: Refused?.Invoke(LoginState.PasswordChanged); break;
            default: Retry(); break; // probably a proxy's error page, because the server is down
        }
    }

    /// <summary>Registers the player's name, because the server is new or the first registration never reached it.</summary>
    private void RegisterAgain()
    {
        session.Login.ForgetAccount(); // keeps the password, because the server may still be creating the account
        registration.Register(session.AccountName);
    }

    /// <summary>Exchanges this machine's secret for a new one, which signs out any other machine.</summary>
    /// <remarks>
    /// Needed if the player was last signed in on another machine, or if the server has lost its key. The old secret still identifies them.
    /// </remarks>
    private void RenewSecret(DeviceSecret oldSecret) => RequestSecret(oldSecret.Text, reply =>
    {
        if (SignInReply.Read(reply) is { } newLogin) SignInWithNewSecret(newLogin, session.Login.HasOwnPassword);
        else if (reply == Replies.WrongPassword) registration.ReplaceTakenName();
        else HandleReply(reply);
    });

    /// <summary>Signs in with the password that was last chosen on this machine. The server may have accepted it without a reply.</summary>
    private void TryNewPassword(string newPassword) => RequestSecret(newPassword, reply =>
    {
        if (SignInReply.Read(reply) is { } newLogin) SignInWithNewSecret(newLogin, hasOwnPassword: true);
        else if (reply == Replies.WrongPassword)
        {
            session.Login.Password = "";
            Refused?.Invoke(LoginState.PasswordChanged);
        }
        else Retry();
    });

    /// <summary>Stores the secret that the server has issued for this machine, and signs in with it. Ends a change of accounts.</summary>
    public void SignInWithNewSecret(SignInReply newLogin, bool hasOwnPassword)
    {
        session.Login.Store(newLogin, hasOwnPassword);
        session.SetAccountName(newLogin.Nick, profile);
        session.Renew();
        requests.EndAccountChange();
        SignIn();
    }

    /// <summary>Asks the server why it refuses this machine. Players can only be signed in on one machine at a time.</summary>
    public void AskWhyRefused()
    {
        if (!session.IsSignedIn || requests.IsAccountChanging || requests.IsPending(Endpoints.LogIn)) return;
        signInRequests.UseSecret(reply =>
        {
            if (requests.IsAccountChanging) return; // ignore the reply, because the player has started to switch accounts
            if (reply == Replies.Ok) Resumed?.Invoke();
            else if (reply == Replies.SignedInElsewhere) Refused?.Invoke(LoginState.SignedInElsewhere);
            else SignInAfterSignOut(reason: reply);
        });
    }

    /// <summary>Signs in again after the server has signed this machine out. Until then, it sends no results and no profile.</summary>
    /// <param name="reason">The server's reply that tells why it has signed this machine out.</param>
    public void SignInAfterSignOut(string reason)
    {
        session.State = LoginState.SigningIn;
        HandleReply(reason);
    }

    /// <summary>Lets the player continue on this machine. The server then signs out the other machine.</summary>
    public void ContinueHere()
    {
        if (session.IsSignedIn) return; // the player has since signed in some other way
        session.State = LoginState.SigningIn;
        SignIn();
    }
}
