using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A player may have several machines, of which one plays. The others fall silent and say why, until he goes on there.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>
    /// Another machine plays, or the password is a new one.
    /// Nothing more is sent in this account's name until the player has signed in again.
    /// </summary>
    private static bool _isOut;
    private bool _isAskingWhy;

    /// <summary>The server does not know this machine any more. Over HTTPS nobody else can say so.</summary>
    public void AskWhyRefused()
    {
        if (_isAskingWhy || _isOut || !_isReady || IsChangeUser) return;
        _isAskingWhy = true;
        AskToLogIn(AccountName, password: "", reply =>
        {
            _isAskingWhy = false;
            if (reply == Answers.Ok) CompareAgain(); // it has signed this machine in anew
            else if (reply == Answers.Elsewhere) LeaveTo(reply);
            else SignInAnew(reply);
        }, () => _isAskingWhy = false);
    }

    /// <summary>This machine's sign-in has ended. Nothing is sent until there is another one.</summary>
    private void SignInAnew(string reply)
    {
        _isReady = false;
        UserAccount.Instance.IsLogin = false;
        _isSigningIn = true;
        SignedIn(reply);
    }

    /// <summary>The player has signed in at another machine, or has another password: this one falls silent and says so.</summary>
    private void LeaveTo(string reason)
    {
        _isOut = true;
        _isReady = false;
        _isSigningIn = false;
        IsBestBackupUploaded = false;
        UserAccount.Instance.IsLogin = false;
        UserAccount.Instance.loginState = reason == Answers.Elsewhere ? LoginState.Elsewhere : LoginState.NewPassword;
        var battle = Known<GameManager>.One;
        if (GameNetwork.IsOfflineGame && battle != null) return; // nobody else is in the training; the menu tells him afterwards
        if (battle != null) battle.UserQuitTheGame();
        else if (LobbyManageruUI.Instance is { } lobby) lobby.OnClickBackButton();
        else
        {
            GameNetwork.DisconnectFromServer();
            TellWhyNotHere();
        }
    }

    /// <summary>Says why the player can't fight here, if he can't.</summary>
    /// <returns>Whether it said something.</returns>
    public static bool TellWhyNotHere()
    {
        Action<WindowsSystemMessagesuUI>? tell = UserAccount.Instance.loginState switch
        {
            LoginState.Elsewhere => static window => window.SetLabelPlaysElsewhere(),
            LoginState.NewPassword => static window => window.SetLabelNewPassword(),
            LoginState.CheaterEnd => static window => window.SetLabelIsBanned(),
            _ => null,
        };
        if (tell != null && WindowManager.ShowWindowSystemMessage() is { } window) tell(window);
        return tell != null;
    }

    /// <summary>The player goes on here. The other machine falls silent.</summary>
    public void PlayHere()
    {
        _isOut = false;
        _isSigningIn = true;
        UserAccount.Instance.loginState = LoginState.LogOut;
        PostLogIn();
    }

    private void ReturnWithSecret() => AskToLogIn(AccountName, ServerLogin.Secret?.Text ?? "", reply =>
    {
        if (Login.Read(reply) is { } login) Enter(login, ServerLogin.HasOwnPassword);
        else if (reply == Answers.WrongPassword) LoseName();
        else SignedIn(reply);
    }, TryAgain);

    private void ReturnWithNewPassword(string password) => AskToLogIn(AccountName, password, reply =>
    {
        if (Login.Read(reply) is { } login) Enter(login, hasOwnPassword: true);
        else
        {
            ServerLogin.Password = "";
            LeaveTo(Answers.NewPassword);
        }
    }, TryAgain);
}
