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
            onFree: () => WindowManager.ShowWindowSystemMessage()?.SetLabelConfirmNick(nick),
            onMailTaken: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelDuplicateAccount());
    }

    public void CreateNewAccount(string nick, string password, string mail) =>
        CheckNick(nick, mail, onFree: () => CreateAccount(nick, password), onMailTaken: () => CreateAccount(nick, password));

    private void CheckNick(string nick, string mail, Action onFree, Action onMailTaken) =>
        StartRequest(Endpoints.IsExistNick, new()
        {
            { "nick", nick }, { "mail", mail }, { "acty", GetDefaultValue("acty") }, { "ver", GetDefaultValue("ver") },
        }, reply =>
        {
            if (reply == Replies.False) onFree();
            else if (reply == Replies.MailTaken) onMailTaken();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
        }, ShowNoConnection);
}
