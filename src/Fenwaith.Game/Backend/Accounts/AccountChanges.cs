using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>How a change to the player's account has ended.</summary>
internal enum ChangeResult { Accepted, Refused, TooManyTries, NotSignedIn, NoConnection }

/// <summary>Whether an account can be created with a certain name and mail address.</summary>
internal enum AccountCheck { Free, MailTaken, NickTaken, NoConnection }

/// <summary>
/// Changes the account's password and mail address. The server only accepts such changes from the machine on which the player is signed in,
/// or with a code that was sent by mail.
/// </summary>
internal sealed class AccountChanges(ServerRequests requests, ServerSession session, PlayerSignIn signIn)
{
    /// <summary>Requests a mail with a code for resetting the password. The player has to enter the account's mail address.</summary>
    public void RequestResetCode(string nick, string mail, Action<ChangeResult> onFinished) =>
        StartReset(new() { { "ni", nick }, { "mail", mail } }, onFinished);

    /// <summary>Sets a new password with the code from the mail.</summary>
    public void ResetPassword(string nick, string mail, string code, string newPassword, Action<ChangeResult> onFinished) =>
        StartReset(new() { { "ni", nick }, { "mail", mail }, { "code", code }, { "psw", newPassword } }, onFinished);

    private void StartReset(PostParams form, Action<ChangeResult> onFinished) => requests.Start(Endpoints.ForgotPassword, form,
        onReply: reply => onFinished(reply == Replies.Ok ? ChangeResult.Accepted : ChangeResult.Refused),
        onFailure: () => onFinished(ChangeResult.NoConnection),
        onRateLimited: () => onFinished(ChangeResult.TooManyTries));

    /// <summary>Changes the password. This signs out all machines, so this machine signs in again immediately.</summary>
    /// <param name="onFinished">
    /// Called with the result, before this machine signs in again. Not called if another machine has signed this one out in the meantime.
    /// </param>
    public void ChangePassword(string newPassword, Action<ChangeResult> onFinished)
    {
        if (requests.IsAccountChanging) return;
        if (!session.IsSignedIn)
        {
            onFinished(ChangeResult.NotSignedIn);
            return;
        }
        requests.IsAccountChanging = true;
        ServerLogin.Password = newPassword; // in case the reply gets lost: the next sign-in then tries the new password
        requests.Start(Endpoints.ChangePassword, new() { { "npsw", newPassword } }, reply =>
        {
            requests.IsAccountChanging = false;
            if (reply == Replies.Ok)
            {
                onFinished(ChangeResult.Accepted);
                signIn.SignInAfter(Replies.PasswordChanged);
                return;
            }
            ServerLogin.Password = "";
            if (reply == Replies.WrongSender) signIn.AskWhyRefused();
            else onFinished(ChangeResult.NoConnection);
        }, () =>
        {
            requests.IsAccountChanging = false;
            onFinished(ChangeResult.NoConnection);
        });
    }

    /// <summary>Changes the account's mail address. The old address isn't notified.</summary>
    public void ChangeMail(string newMail) => requests.Start(Endpoints.ChangeEmail, new() { { "nmail", newMail } }, reply =>
    {
        if (reply == Replies.Ok) ServerLogin.Mail = newMail.ToLowerInvariant();
    });

    /// <summary>Adds a mail address to the account.</summary>
    /// <param name="onFinished">Called with the result, unless another machine has signed this one out in the meantime.</param>
    public void AddMail(string mail, Action<ChangeResult> onFinished)
    {
        if (!session.IsSignedIn)
        {
            onFinished(ChangeResult.NotSignedIn);
            return;
        }
        requests.Start(Endpoints.SendUserInfo, new() { { "crc", Endpoints.ProofText }, { "mail", mail.ToLowerInvariant() } }, reply =>
        {
            if (reply == Replies.False) onFinished(ChangeResult.Refused);
            if (reply != "") return;
            ServerLogin.Mail = mail;
            onFinished(ChangeResult.Accepted);
        }, () => onFinished(ChangeResult.NoConnection));
    }

    /// <summary>Checks whether a name is free before an account with that name is created.</summary>
    public void CheckNewAccount(string nick, string mail, Action<AccountCheck> onFinished)
    {
        PostParams form = new() { { "nick", nick }, { "mail", mail }, { "acty", 0 }, { "ver", AppConstant.VersionCode } };
        requests.Start(Endpoints.IsExistNick, form, reply => onFinished(reply switch
        {
            Replies.False => AccountCheck.Free,
            Replies.MailTaken => AccountCheck.MailTaken,
            _ => AccountCheck.NickTaken,
        }), () => onFinished(AccountCheck.NoConnection));
    }
}
