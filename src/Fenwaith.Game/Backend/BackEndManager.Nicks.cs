using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Checks whether a name is free before an account with that name is created.</summary>
public sealed partial class BackEndManager
{
    /// <summary>Asks the player to confirm the name of a new account, if that name is free.</summary>
    public void ShowConfirmNick(string nick, string mail)
    {
        WindowManager.ShowWindowSystemMessage()?.SetLabelConnectingToServer();
        CheckNick(nick, mail,
            free: () => WindowManager.ShowWindowSystemMessage()?.SetLabelConfirmNick(nick),
            mailTaken: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelDuplicateAccount());
    }

    public void CreateNewAccount(string nick, string password, string mail) =>
        CheckNick(nick, mail, free: () => CreateAccount(nick, password), mailTaken: () => CreateAccount(nick, password));

    private void CheckNick(string nick, string mail, Action free, Action mailTaken) =>
        StartRequest(Scripts.IsExistNick, new()
        {
            { "nick", nick }, { "mail", mail }, { "acty", GetDefaultValue("acty") }, { "ver", GetDefaultValue("ver") },
        }, reply =>
        {
            if (reply == Answers.False) free();
            else if (reply == Answers.MailTaken) mailTaken();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
        }, ShowNoConnection);
}
