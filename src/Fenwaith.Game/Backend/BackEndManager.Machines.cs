using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Makes sure that a player is signed in on only one machine at a time. The game on the other machines stops sending requests and explains
/// why, until the player chooses to continue there.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Asks the server why it no longer accepts requests from this machine, and reacts to the reply.</summary>
    public void RequestRefusalReason()
    {
        if (!UserAccount.Instance.IsLogin || IsChangeUser || IsRequestPending(Endpoints.LogIn)) return;
        RequestLogIn(AccountName, password: "", reply =>
        {
            if (IsChangeUser) return; // ignore the reply, because the player has started to switch accounts
            if (reply == Replies.Ok) CompareProfileAgain(); // the server has signed this machine in again
            else if (reply == Replies.SignedInElsewhere) SuspendSession(reply);
            else RestartSignIn(reply);
        });
    }

    /// <summary>
    /// Signs in again after the server has signed this machine out. Until then, neither battle results nor the profile are sent.
    /// </summary>
    private void RestartSignIn(string reply)
    {
        State = LoginState.SigningIn;
        HandleSignInReply(reply);
    }

    /// <summary>
    /// Stops sending requests and explains why. Called when the player has signed in on another machine or has a new password.
    /// </summary>
    private void SuspendSession(string reason)
    {
        State = reason == Replies.SignedInElsewhere ? LoginState.SignedInElsewhere : LoginState.PasswordChanged;
        var battle = Registry<GameManager>.NewestComponent;
        if (GameNetwork.IsOfflineGame && battle != null) return; // the tutorial needs no server, so the player is told later in the menu
        if (battle != null) battle.UserQuitTheGame();
        else if (LobbyManageruUI.Instance is { } lobby) lobby.OnClickBackButton();
        else
        {
            GameNetwork.DisconnectFromServer();
            WarnIfCannotPlay();
        }
    }

    /// <summary>If the player can't play on this machine, tells them why.</summary>
    /// <returns>Whether the player can't play.</returns>
    public static bool WarnIfCannotPlay()
    {
        Action<WindowsSystemMessagesuUI>? showMessage = State switch
        {
            LoginState.SignedInElsewhere => static window => window.SetLabelPlaysElsewhere(),
            LoginState.PasswordChanged => static window => window.SetLabelNewPassword(),
            LoginState.CheaterEnd => static window => window.SetLabelIsBanned(),
            _ => null,
        };
        if (showMessage != null && WindowManager.ShowWindowSystemMessage() is { } window) showMessage(window);
        return showMessage != null;
    }

    /// <summary>Lets the player continue on this machine. The server then signs out the other machine.</summary>
    public void ContinueOnThisMachine()
    {
        if (UserAccount.Instance.IsLogin) return; // the player has since signed in some other way
        State = LoginState.SigningIn;
        PostLogIn();
    }

    private void SignInWithSecret() => RequestLogIn(AccountName, ServerLogin.Secret?.Text ?? "", reply =>
    {
        if (Login.Read(reply) is { } login) SignInWithNewSecret(login, ServerLogin.HasOwnPassword);
        else if (reply == Replies.WrongPassword) ReplaceTakenName();
        else HandleSignInReply(reply);
    }, RetrySignIn);

    private void SignInWithNewPassword(string password) => RequestLogIn(AccountName, password, reply =>
    {
        if (Login.Read(reply) is { } login) SignInWithNewSecret(login, hasOwnPassword: true);
        else if (reply == Replies.WrongPassword)
        {
            ServerLogin.Password = "";
            SuspendSession(Replies.PasswordChanged);
        }
        else RetrySignIn();
    }, RetrySignIn);
}
