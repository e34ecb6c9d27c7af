using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Changes the account's password and mail address. The server only accepts such changes from the machine on which the player is signed in,
/// or with a code that was sent by mail.
/// </summary>
internal sealed class AccountChanges(ServerRequests requests, ServerSession session, PlayerSignIn signIn)
{
    /// <summary>Requests a mail with a code for resetting the password. The player has to enter the account's mail address.</summary>
    public void RequestResetCode(string nick, string mail) =>
        requests.Start(Endpoints.ForgotPassword, new() { { "ni", nick }, { "mail", mail } }, reply =>
        {
            var window = WindowManager.ShowWindowSystemMessage();
            if (reply == Replies.Ok) window?.SetLabelCodeSent(nick, mail);
            else window?.SetLabelErrorSendPassword();
        },
        AccountMessages.ShowNoConnection,
        onRateLimited: () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyEmails(nick, mail));

    /// <summary>Sets a new password with the code from the mail.</summary>
    /// <param name="onReset">Called when the player can sign in with the new password.</param>
    public void ResetPassword(string nick, string mail, string code, string newPassword, Action onReset) => requests.Start(
        Endpoints.ForgotPassword, new() { { "ni", nick }, { "mail", mail }, { "code", code }, { "psw", newPassword } }, reply =>
        {
            if (reply == Replies.Ok) onReset();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelWrongCode(nick, mail, newPassword);
        }, AccountMessages.ShowNoConnection, onRateLimited: static () => WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries());

    /// <summary>Changes the password. This signs out all machines, so this machine signs in again immediately.</summary>
    /// <param name="onAccepted">Called when the server has accepted the new password, before this machine signs in again.</param>
    public void ChangePassword(string newPassword, Action? onAccepted)
    {
        if (requests.IsAccountChanging || !CanChangeAccount()) return;
        requests.IsAccountChanging = true;
        ServerLogin.Password = newPassword; // in case the reply gets lost: the next sign-in then tries the new password
        requests.Start(Endpoints.ChangePassword, new() { { "npsw", newPassword } }, reply =>
        {
            requests.IsAccountChanging = false;
            if (reply == Replies.Ok)
            {
                onAccepted?.Invoke();
                signIn.SignInAfter(Replies.PasswordChanged);
                return;
            }
            ServerLogin.Password = "";
            if (reply == Replies.WrongSender) signIn.AskWhyRefused();
            else AccountMessages.ShowNoConnection();
        }, () =>
        {
            requests.IsAccountChanging = false;
            AccountMessages.ShowNoConnection();
        });
    }

    /// <summary>Whether the player is signed in on this machine and can change the account. If not, tells them why.</summary>
    private bool CanChangeAccount()
    {
        if (!session.IsSignedIn && !EndedSession.WarnIfCannotPlay()) AccountMessages.ShowNoConnection();
        return session.IsSignedIn;
    }

    /// <summary>Changes the account's mail address. The old address isn't notified.</summary>
    public void ChangeMail(string newMail) => requests.Start(Endpoints.ChangeEmail, new() { { "nmail", newMail } }, reply =>
    {
        if (reply == Replies.Ok) ServerLogin.Mail = newMail.ToLowerInvariant();
    });

    /// <summary>Adds a mail address to the account.</summary>
    public void AddMail(string mail)
    {
        if (!CanChangeAccount()) return;
        requests.Start(Endpoints.SendUserInfo, new() { { "crc", Endpoints.ProofText }, { "mail", mail.ToLowerInvariant() } }, reply =>
        {
            if (reply == Replies.False) AccountMessages.ShowIncorrectMail();
            if (reply != "") return; // refused, or no longer signed in, which PlayerSignIn tells the player
            ServerLogin.Mail = mail;
            AccountPanelController.Instance?.SetLoginInfoMenu();
            WindowManager.ShowWindowSystemMessage()?.SetLabelCheckEmailAccountInfo();
        }, AccountMessages.ShowNoConnection);
    }

    /// <summary>Checks whether a name is free before an account with that name is created.</summary>
    /// <param name="onMailTaken">Called if there already is an account with this mail address.</param>
    public void CheckNewAccount(string nick, string mail, Action onFree, Action onMailTaken) =>
        requests.Start(Endpoints.IsExistNick, new()
        {
            { "nick", nick }, { "mail", mail },
            { "acty", session.GetDefaultValue("acty") }, { "ver", session.GetDefaultValue("ver") },
        }, reply =>
        {
            if (reply == Replies.False) onFree();
            else if (reply == Replies.MailTaken) onMailTaken();
            else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
        }, AccountMessages.ShowNoConnection);
}
