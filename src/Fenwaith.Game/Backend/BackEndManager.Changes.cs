using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Changes of the account. The server accepts them only with the right password.</summary>
public sealed partial class BackEndManager
{
    public void ForgotPassword(string nick, string mail) => Ask(Scripts.ForgotPassword, new() { { "ni", nick }, { "mail", mail } }, static reply =>
    {
        var window = WindowManager.ShowWindowSystemMessage();
        if (reply == Answers.Ok) window?.SetLabelOkSendPassword();
        else window?.SetLabelErrorSendPassword();
    }, static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection());

    public void ChangePassword(string newPassword) => Ask(Scripts.ChangePassword, new() { { "npsw", newPassword } }, reply =>
    {
        if (reply != Answers.Ok) return;
        // It has ended all sign-ins, this machine's too. If the next answer gets lost, the next start signs in with it.
        Password = newPassword;
        AskToLogIn(Preferences.Text(ProfileKeys.AccountName), newPassword, static reply =>
        {
            if (Login.Read(reply) is not { } login) return;
            Store(login, hasOwnPassword: true);
            AccountPanelController.Instance?.SendEmail();
        }, static () => { });
    }, static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection());

    public void ChangeNick(string newNick) => PostChangeNick(newNick, isFree: false);
    public void ChangeNickFirst(string newNick) => PostChangeNick(newNick, isFree: true);

    private void PostChangeNick(string newNick, bool isFree) => Place(new(Scripts.ChangeNick, isFree ? 0 : Scripts.NickPrice)
    {
        Answered = reply =>
        {
            if (reply != Answers.Ok)
            {
                if (MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true) AccountPanelController.Instance?.SetLabelNickExist();
                else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
                return;
            }
            if (ServerLogin.Secret is { } secret) ServerLogin.Store(newNick, secret.Text, ServerLogin.HasOwnPassword);
            TakeName(newNick);
            UserSettings.Instance.IsFreeNickChange = true;
            ChatManager.Instance?.Setup(); // the others know the old name
            if (!isFree) AccountPanelController.PlayCashRegen();
            AccountPanelController.Instance?.SendEmail();
        },
        Unanswered = static () => WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection(),
        LookUp = AskForProfile,
        IsGrantedIn = reply => UserSettings.NameIn(ServerLogin.Cipher.Decipher(reply) ?? "") == newNick,
    }, new() { { "nnick", newNick }, { "coins", UserSettings.Instance.Coins }, { "free", isFree ? 1 : 0 } });

    /// <summary>Has name and password sent to the stored address.</summary>
    public void SendUserInfo() => Ask(Scripts.SendUserInfo, new() { { "crc", Scripts.Mark } });
}
