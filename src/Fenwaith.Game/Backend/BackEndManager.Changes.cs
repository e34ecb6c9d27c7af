using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Changes of the account. The server accepts them only from the machine that plays, or with a code from a letter.</summary>
public sealed partial class BackEndManager
{
    /// <summary>A letter brings a code, to whoever knows the address that the account has.</summary>
    public void ForgotPassword(string nick, string mail) => Ask(Scripts.ForgotPassword, new() { { "ni", nick }, { "mail", mail } }, reply =>
    {
        var window = WindowManager.ShowWindowSystemMessage();
        if (reply == Answers.Ok) window?.SetLabelCodeSent(nick, mail);
        else window?.SetLabelErrorSendPassword();
    }, TellNoConnection, tooOften: () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyLetters(nick, mail));

    /// <summary>With the code comes a new password, and with that the player is signed in.</summary>
    public void OpenWithCode(string nick, string mail, string code, string newPassword) =>
        Ask(Scripts.ForgotPassword, new() { { "ni", nick }, { "mail", mail }, { "code", code }, { "psw", newPassword } }, reply =>
        {
            if (reply != Answers.Ok) WindowManager.ShowWindowSystemMessage()?.SetLabelWrongCode(nick, mail, newPassword);
            else if (nick == AccountName) SignInAgain(newPassword);
            else ChangeUser(nick, newPassword);
        }, TellNoConnection, tooOften: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries());

    /// <summary>A game that is too old has a line, but no way in.</summary>
    private static void TellNoConnection()
    {
        var window = WindowManager.ShowWindowSystemMessage();
        if (State == LoginState.VersionEnd) window?.SetLabelOutDateVersion();
        else window?.SetLabelCheckConnection();
    }

    /// <summary>Only from the machine that is signed in. On any other the player reads why it isn't.</summary>
    private static bool MayChange()
    {
        if (!IsReady && !TellWhyNotHere()) TellNoConnection();
        return IsReady;
    }

    /// <summary>A new password ends all sign-ins, this machine's too, so it signs in with it at once.</summary>
    /// <param name="accepted">Called before that sign-in.</param>
    public void ChangePassword(string newPassword, Action? accepted = null)
    {
        if (IsChangeUser || !MayChange()) return;
        IsChangeUser = true;
        ServerLogin.Password = newPassword; // if an answer gets lost, it is tried when the server speaks of a new one
        Ask(Scripts.ChangePassword, new() { { "npsw", newPassword } }, reply =>
        {
            IsChangeUser = false;
            if (reply == Answers.Ok)
            {
                accepted?.Invoke();
                SignInAnew(Answers.NewPassword);
            }
            else
            {
                ServerLogin.Password = "";
                if (reply == Answers.NotThisNick) AskWhyRefused();
                else TellNoConnection();
            }
        }, StayOffline);
    }

    public void ChangeNick(string newNick) => PostChangeNick(newNick, isFree: false);
    public void ChangeNickFirst(string newNick) => PostChangeNick(newNick, isFree: true);

    /// <summary>What is wrong with a name or an address then stands where he typed it.</summary>
    private static bool IsAccountOpen => MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true;

    /// <summary>Another spelling is no other name, and costs nothing.</summary>
    private static bool IsOwnName(string nick) => nick.Equals(AccountName, StringComparison.OrdinalIgnoreCase);

    private void PostChangeNick(string newNick, bool isFree)
    {
        if (!GameNetwork.IsConnected) GameNetwork.DisconnectFromServer(); // he would arrive under a name that is no longer his
        var price = isFree || IsOwnName(newNick) ? 0 : Scripts.NickPrice;
        PostParams form = new() { { "nnick", newNick }, { "coins", UserSettings.Instance.Coins }, { "free", isFree ? 1 : 0 } };
        Place(OrderNick(newNick, price), form);
    }

    private static Order OrderNick(string newNick, int price) => new(Scripts.ChangeNick, newNick, price)
    {
        Answered = reply => TakeNewNick(reply, newNick, isFree: price == 0),
        Unanswered = TellNoConnection,
        LookUp = AskForProfile,
        IsGrantedIn = reply => UserSettings.NameIn(ServerLogin.Cipher.Decipher(reply) ?? "") == newNick,
    };

    private static void TakeNewNick(string reply, string newNick, bool isFree)
    {
        if (reply == Answers.NotThisNick) return; // he reads why
        if (reply == Answers.NickCosts)
        {
            UserSettings.Instance.IsFreeNickChange = true; // this machine's profile didn't know it
            if (IsAccountOpen) AccountPanelController.Instance?.SetLabelNickCosts();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickCosts();
            return;
        }
        if (reply != Answers.Ok)
        {
            if (IsAccountOpen) AccountPanelController.Instance?.SetLabelNickExist();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
            return;
        }
        if (ServerLogin.Secret is { } secret) ServerLogin.Store(newNick, secret.Text, ServerLogin.HasOwnPassword);
        if (!IsOwnName(newNick)) UserSettings.Instance.IsFreeNickChange = true;
        Nicks.Learn([(AccountName, newNick)]); // his mate may still call him by the old one
        TakeName(newNick);
        ChatManager.Instance?.Setup(); // the others know the old name
        if (!isFree) AccountPanelController.PlayCashRegen();
        AccountPanelController.Instance?.SendEmail();
    }

    /// <summary>Another address, without a letter to the old one.</summary>
    public void ChangeEmail(string newEmail) => Ask(Scripts.ChangeEmail, new() { { "nmail", newEmail } }, reply =>
    {
        if (reply == Answers.Ok) ServerLogin.Mail = newEmail.ToLowerInvariant();
    });

    /// <summary>Gives the account an address.</summary>
    public void SendUserInfo(string mail)
    {
        if (!MayChange()) return;
        Ask(Scripts.SendUserInfo, new() { { "crc", Scripts.Mark }, { "mail", mail.ToLowerInvariant() } }, reply =>
        {
            if (reply == Answers.False)
            {
                if (IsAccountOpen) AccountPanelController.Instance?.SetLabelIncorrectMail();
                else WindowManager.ShowWindowSystemMessage()?.SetLabelIncorrectMail();
            }
            if (reply != "") return; // or the server doesn't know him any more, and he reads why
            ServerLogin.Mail = mail;
            AccountPanelController.Instance?.SetLoginInfoMenu();
            WindowManager.ShowWindowSystemMessage()?.SetLabelCheckEmailAccountInfo();
        }, TellNoConnection);
    }
}
