using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Signs the player in. At the first start, this creates an account in the background, so that the player can play immediately. Anything
/// they earn in the meantime is added to the new account. The password is only stored until the server has issued a secret for this
/// machine, see <see cref="ServerLogin"/>.
/// </summary>
internal sealed class PlayerSignIn(
    ServerRequests requests, ServerSession session, ProfileSync profiles, UserSettings profile)
{
    private const double RetrySeconds = 5;

    /// <summary>
    /// Whether this scene has started to sign in. A change of scene cancels the attempt, and the next scene starts a new one.
    /// </summary>
    private bool _hasStarted;

    public Registration Registration => field ??= new(requests, session, profile) { OnRegistered = SignIn, OnFailed = Retry };

    public event Action? Starting;
    public event Action? SignedIn;

    /// <summary>Raised when the player can't continue on this machine, with the state that tells why.</summary>
    public event Action<LoginState>? Refused;

    /// <summary>
    /// Signs in, or creates an account at the first start. Does nothing if the player is already signed in or signing in.
    /// </summary>
    public void Start()
    {
        if (!GameServer.HasBackEnd || session.IsSignedIn || _hasStarted || !session.State.CanSend(UploadKind.SingleChange)) return;
        if (session.State == LoginState.LogOut) session.State = LoginState.SigningIn;
        _hasStarted = true;
        if (ServerLogin.Nick is { Length: > 0 } nick) session.SetAccountName(nick); // players may have a different name on each server
        if (session.NeedsAccount || session.AccountName == "" || !ServerLogin.HasCredentials) Registration.CreateGuestAccount();
        else SignIn();
    }

    private void Retry()
    {
        _hasStarted = false;
        requests.RunAfter(RetrySeconds, Start);
    }

    /// <summary>Signs in with this machine's secret, or with the stored password if there is no secret yet.</summary>
    public void SignIn()
    {
        if (session.IsSignedIn) return;
        Starting?.Invoke();
        requests.Log("Login:" + session.AccountName);
        RequestSignIn(session.AccountName, ServerLogin.Secret == null ? ServerLogin.Password : "", HandleReply, Retry);
    }

    /// <param name="password">The password, or an empty string to sign in with this machine's secret. Then only the secret's public id is
    /// sent.</param>
    public void RequestSignIn(
        string nick, string password, Action<string> onReply, Action? onFailure = null, Action? onRateLimited = null)
    {
        PostParams form = new()
        {
            { "ni", nick },
            { "sys", Environment.OSVersion.VersionString }, { "gpu", Device.GraphicsName },
        };
        if (password != "") form.Add("psw", password);
        else form.Add("sid", session.AccountId);
        requests.Start(Endpoints.LogIn, form, onReply, onFailure, onRateLimited: onRateLimited);
    }

    private void HandleReply(string reply)
    {
        var password = ServerLogin.Password;
        switch (reply)
        {
            case Replies.Ok:
                UserAccount.Instance.SignInAsGuest();
                SignedIn?.Invoke();
                break;
            case Replies.NoSuchNick: // the server is new, or the registration never reached it
                ServerLogin.DeleteSecret(); // keeps the password, because the server may still be creating the account
                Registration.Register(session.AccountName);
                break;
            case Replies.SignedInElsewhere: // the player has just started the game here, so this machine takes over
                SignInWithSecret();
                break;
            case Replies.WrongPassword when ServerLogin.Secret != null:
                SignInWithSecret(); // the server may have lost its encryption key, but the secret itself still identifies the player
                break;
            case Replies.WrongPassword:
                Registration.ReplaceTakenName();
                break;
            case Replies.PasswordChanged when password != "": // the player changed the password here, but the reply got lost
                SignInWithNewPassword(password);
                break;
            case Replies.PasswordChanged:
                Refused?.Invoke(LoginState.PasswordChanged);
                break;
            case Replies.Banned:
                Refused?.Invoke(LoginState.CheaterEnd);
                break;
            case Replies.VersionTooOld:
                Refused?.Invoke(LoginState.VersionEnd);
                break;
            default:
                var isTypedPassword = password != "" && !ServerLogin.IsGeneratedPassword(password);
                if (SignInReply.Read(reply) is { } signIn) Accept(signIn, hasOwnPassword: ServerLogin.HasOwnPassword || isTypedPassword);
                else Retry(); // probably a proxy's error page, because the server is down
                break;
        }
    }

    /// <summary>Stores the secret that the server has issued for this machine, and signs in with it.</summary>
    public void Accept(SignInReply reply, bool hasOwnPassword)
    {
        ServerLogin.Store(reply.Nick, reply.Secret, hasOwnPassword);
        ServerLogin.DeletePassword();
        ServerLogin.Mail = reply.EmailAddress;
        session.SetAccountName(reply.Nick);
        session.Renew();
        requests.IsAccountChanging = false;
        session.State = LoginState.SigningIn;
        SignIn();
    }

    private void SignInWithSecret() => RequestSignIn(session.AccountName, ServerLogin.Secret?.Text ?? "", reply =>
    {
        if (SignInReply.Read(reply) is { } signIn) Accept(signIn, ServerLogin.HasOwnPassword);
        else if (reply == Replies.WrongPassword) Registration.ReplaceTakenName();
        else HandleReply(reply);
    }, Retry);

    private void SignInWithNewPassword(string password) => RequestSignIn(session.AccountName, password, reply =>
    {
        if (SignInReply.Read(reply) is { } signIn) Accept(signIn, hasOwnPassword: true);
        else if (reply == Replies.WrongPassword)
        {
            ServerLogin.Password = "";
            Refused?.Invoke(LoginState.PasswordChanged);
        }
        else Retry();
    }, Retry);

    /// <summary>
    /// Asks the server why it no longer accepts requests from this machine, and reacts to the reply. A player can only be signed in on one
    /// machine at a time.
    /// </summary>
    public void AskWhyRefused()
    {
        if (!session.IsSignedIn || requests.IsAccountChanging || requests.IsPending(Endpoints.LogIn)) return;
        RequestSignIn(session.AccountName, password: "", reply =>
        {
            if (requests.IsAccountChanging) return; // ignore the reply, because the player has started to switch accounts
            if (reply == Replies.Ok) profiles.CompareAgain(); // the server has signed this machine in again
            else if (reply == Replies.SignedInElsewhere) Refused?.Invoke(LoginState.SignedInElsewhere);
            else SignInAfter(reply);
        });
    }

    /// <summary>
    /// Signs in again after the server has signed this machine out. Until then, neither battle results nor the profile are sent.
    /// </summary>
    /// <param name="reply">The server's reply that tells why it has signed this machine out.</param>
    public void SignInAfter(string reply)
    {
        session.State = LoginState.SigningIn;
        HandleReply(reply);
    }

    /// <summary>Lets the player continue on this machine. The server then signs out the other machine.</summary>
    public void ContinueHere()
    {
        if (session.IsSignedIn) return; // the player has since signed in some other way
        session.State = LoginState.SigningIn;
        SignIn();
    }
}
