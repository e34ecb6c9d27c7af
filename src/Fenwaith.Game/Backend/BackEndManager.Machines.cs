using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A player may have several machines, of which one plays. The others fall silent and say why, until he goes on there.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>The server does not know this machine any more. Over HTTPS nobody else can say so.</summary>
    public void AskWhyRefused()
    {
        if (!UserAccount.Instance.IsLogin || IsChangeUser || IsAsking(Scripts.LogIn)) return;
        AskToLogIn(AccountName, password: "", reply =>
        {
            if (IsChangeUser) return; // he is leaving meanwhile, which asks once more
            if (reply == Answers.Ok) CompareAgain(); // it has signed this machine in anew
            else if (reply == Answers.Elsewhere) LeaveTo(reply);
            else SignInAnew(reply);
        });
    }

    /// <summary>This machine's sign-in has ended. Nothing is sent until there is another one.</summary>
    private void SignInAnew(string reply)
    {
        State = LoginState.SigningIn;
        SignedIn(reply);
    }

    /// <summary>The player has signed in at another machine, or has another password: this one falls silent and says so.</summary>
    private void LeaveTo(string reason)
    {
        State = reason == Answers.Elsewhere ? LoginState.Elsewhere : LoginState.NewPassword;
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
        Action<WindowsSystemMessagesuUI>? tell = State switch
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
        if (UserAccount.Instance.IsLogin) return; // he has found another way here meanwhile
        State = LoginState.SigningIn;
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
        else if (reply == Answers.WrongPassword)
        {
            ServerLogin.Password = "";
            LeaveTo(Answers.NewPassword);
        }
        else TryAgain();
    }, TryAgain);
}
