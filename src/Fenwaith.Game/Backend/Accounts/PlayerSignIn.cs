using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signs the player in to their own account. At the first start, this creates the account in the background, so that the player can play
/// immediately. Anything they earn in the meantime is added to it.
/// </summary>
internal sealed class PlayerSignIn
{
    private const double RetrySeconds = 5;

    private readonly ServerRequests _requests;
    private readonly SignInRequests _signInRequests;
    private readonly ServerSession _session;
    private readonly Registration _registration;
    private readonly UserSettings _profile;

    /// <summary>Whether this scene has started to sign in. A change of scene cancels that, and the next scene starts again.</summary>
    private bool _hasStarted;

    public PlayerSignIn(
        ServerRequests requests, SignInRequests signInRequests, ServerSession session, Registration registration, UserSettings profile)
    {
        (_requests, _signInRequests, _session, _registration, _profile) = (requests, signInRequests, session, registration, profile);
        registration.Registered += SignIn;
        registration.Failed += Retry;
    }

    public event Action? Starting;
    public event Action? SignedIn;

    /// <summary>Raised when the server accepts this machine again. In the meantime, the player may have continued on another one.</summary>
    public event Action? Resumed;

    /// <summary>Raised when the player can't continue on this machine, with the state that tells why.</summary>
    public event Action<LoginState>? Refused;

    /// <summary>Signs in, or creates an account at the first start. Does nothing if one of these is under way or done.</summary>
    public void Start()
    {
        if (!GameServer.HasBackEnd || _session.IsSignedIn || _hasStarted || !_session.State.CanSend(UploadKind.SingleChange)) return;
        if (_session.State == LoginState.LogOut) _session.State = LoginState.SigningIn;
        _hasStarted = true;
        var login = _session.Login;
        if (login.Nick != "") _session.SetAccountName(login.Nick, _profile); // players may have a different name on each server
        if (_session.NeedsAccount || _session.AccountName == "" || !login.HasCredentials) _registration.CreateGuestAccount();
        else SignIn();
    }

    private void Retry()
    {
        _hasStarted = false;
        _requests.RunAfter(RetrySeconds, Start);
    }

    /// <summary>Signs in with this machine's secret, or with the stored password if there is no secret yet.</summary>
    public void SignIn()
    {
        if (_session.IsSignedIn) return;
        Starting?.Invoke();
        _requests.Log("Login:" + _session.AccountName);
        var login = _session.Login;
        if (login.Secret == null && login.Password != "") RequestSecret(login.Password, HandleReply);
        else _signInRequests.UseSecret(HandleReply, Retry);
    }

    private void RequestSecret(string password, Action<string> onReply) =>
        _signInRequests.RequestSecret(_session.AccountName, password, onReply, Retry);

    private void HandleReply(string reply)
    {
        var login = _session.Login;
        switch (reply)
        {
            case Replies.Ok:
                SignedIn?.Invoke();
                break;
            case Replies.NoSuchNick: // the server is new, or the registration never reached it
                login.DeleteSecret(); // keeps the password, because the server may still be creating the account
                _registration.Register(_session.AccountName);
                break;
            case Replies.SignedInElsewhere when login.Secret != null: // the player has just started the game here, so this machine takes over
            case Replies.WrongPassword when login.Secret != null: // the server may have lost its key, but the secret still identifies the player
                RequestSecret(login.Secret.Text, HandleRenewedSecret);
                break;
            case Replies.WrongPassword:
                _registration.ReplaceTakenName();
                break;
            case Replies.PasswordChanged when login.Password != "": // the player changed the password here, but the reply got lost
                RequestSecret(login.Password, HandleNewPassword);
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
                if (SignInReply.Read(reply) is { } newLogin) Accept(newLogin, login.HasOwnPassword || login.IsPasswordChosen);
                else Retry(); // probably a proxy's error page, because the server is down
                break;
        }
    }

    private void HandleRenewedSecret(string reply)
    {
        if (SignInReply.Read(reply) is { } newLogin) Accept(newLogin, _session.Login.HasOwnPassword);
        else if (reply == Replies.WrongPassword) _registration.ReplaceTakenName();
        else HandleReply(reply);
    }

    private void HandleNewPassword(string reply)
    {
        if (SignInReply.Read(reply) is { } newLogin) Accept(newLogin, hasOwnPassword: true);
        else if (reply == Replies.WrongPassword)
        {
            _session.Login.Password = "";
            Refused?.Invoke(LoginState.PasswordChanged);
        }
        else Retry();
    }

    /// <summary>Stores the secret that the server has issued for this machine, and signs in with it.</summary>
    public void Accept(SignInReply newLogin, bool hasOwnPassword)
    {
        _session.Login.Store(newLogin, hasOwnPassword);
        _session.SetAccountName(newLogin.Nick, _profile);
        _session.Renew();
        _requests.IsAccountChanging = false;
        SignIn();
    }

    /// <summary>Asks the server why it refuses this machine. Players can only be signed in on one machine at a time.</summary>
    public void AskWhyRefused()
    {
        if (!_session.IsSignedIn || _requests.IsAccountChanging || _requests.IsPending(Endpoints.LogIn)) return;
        _signInRequests.UseSecret(reply =>
        {
            if (_requests.IsAccountChanging) return; // ignore the reply, because the player has started to switch accounts
            if (reply == Replies.Ok) Resumed?.Invoke();
            else if (reply == Replies.SignedInElsewhere) Refused?.Invoke(LoginState.SignedInElsewhere);
            else SignInAfter(reply);
        });
    }

    /// <summary>Signs in again after the server has signed this machine out. Until then, it sends no results and no profile.</summary>
    /// <param name="reply">The server's reply that tells why it has signed this machine out.</param>
    public void SignInAfter(string reply)
    {
        _session.State = LoginState.SigningIn;
        HandleReply(reply);
    }

    /// <summary>Lets the player continue on this machine. The server then signs out the other machine.</summary>
    public void ContinueHere()
    {
        if (_session.IsSignedIn) return; // the player has since signed in some other way
        _session.State = LoginState.SigningIn;
        SignIn();
    }
}
