namespace Fenwaith.Game;

/// <summary>How a change to the player's account has ended.</summary>
internal enum ChangeResult { Accepted, Refused, TooManyTries, NotSignedIn, NoConnection }

/// <summary>Whether an account can be created with a certain name and mail address.</summary>
internal enum AccountCheck { Free, MailTaken, NickTaken, NoConnection }

/// <summary>Changes the account's password and mail address: on the player's current machine, or with a code sent by mail.</summary>
internal sealed class AccountChanges(ServerRequests requests, ServerSession session, PlayerSignIn signIn)
{
    public void RequestResetCode(string nick, string mail, Action<ChangeResult> onFinished) =>
        SendResetForm(new() { { AccountFields.Nick, nick }, { AccountFields.Mail, mail } }, onFinished);

    /// <summary>Sets a new password for an account with the code from the mail. The player doesn't need to be signed in to it.</summary>
    public void ResetPassword(string nick, string mail, string code, string newPassword, Action<ChangeResult> onFinished)
    {
        RequestForm form = new()
        {
            { AccountFields.Nick, nick },
            { AccountFields.Mail, mail },
            { AccountFields.ResetCode, code },
            { AccountFields.Password, newPassword },
        };
        SendResetForm(form, onFinished);
    }

    private void SendResetForm(RequestForm form, Action<ChangeResult> onFinished) => requests.Send(
        Endpoints.ForgotPassword, form,
        onReply: reply => onFinished(reply == Replies.Ok ? ChangeResult.Accepted : ChangeResult.Refused),
        onFailure: () => onFinished(ChangeResult.NoConnection),
        onRateLimited: () => onFinished(ChangeResult.TooManyTries));

    /// <summary>Changes the password, which signs out all machines. This one then signs in again.</summary>
    /// <param name="onFinished">Called with the result, unless another machine has signed this one out in the meantime.</param>
    public void ChangePassword(string newPassword, Action<ChangeResult> onFinished)
    {
        if (requests.IsAccountChanging) return;
        if (!session.IsSignedIn)
        {
            onFinished(ChangeResult.NotSignedIn);
            return;
        }
        requests.BeginAccountChange();
        session.Login.Password = newPassword; // in case the reply gets lost: the next sign-in then tries the new password
        requests.Send(Endpoints.ChangePassword, new() { { AccountFields.NewPassword, newPassword } },
            onReply: reply => HandlePasswordReply(reply, onFinished),
            onFailure: () =>
            {
                requests.EndAccountChange();
                onFinished(ChangeResult.NoConnection);
            });
    }

    private void HandlePasswordReply(string reply, Action<ChangeResult> onFinished)
    {
        requests.EndAccountChange();
        if (reply == Replies.Ok)
        {
            onFinished(ChangeResult.Accepted);
            signIn.SignInAfterSignOut(reason: Replies.PasswordChanged);
            return;
        }
        session.Login.Password = ""; // forget the refused password, because this machine signs in with its secret
        if (reply == Replies.WrongSender) signIn.AskWhyRefused();
        else onFinished(ChangeResult.NoConnection); // not a reply of the game's server
    }

    /// <summary>Replaces the account's mail address. The old address isn't notified, and the player isn't told the result.</summary>
    public void ChangeMail(string newMail) =>
        requests.Send(Endpoints.ChangeEmail, new() { { AccountFields.NewMail, newMail } }, onReply: reply =>
        {
            if (reply == Replies.Ok) session.Login.Mail = newMail.ToLowerInvariant();
        });

    /// <summary>Stores the player's mail address. The server sends a message to it about how to sign in.</summary>
    /// <param name="onFinished">Called with the result, unless another machine has signed this one out in the meantime.</param>
    public void AddMail(string mail, Action<ChangeResult> onFinished)
    {
        if (!session.IsSignedIn)
        {
            onFinished(ChangeResult.NotSignedIn);
            return;
        }
        RequestForm form = new() { { "crc", Endpoints.ProofText }, { AccountFields.Mail, mail.ToLowerInvariant() } };
        requests.Send(Endpoints.SendUserInfo, form, onFailure: () => onFinished(ChangeResult.NoConnection), onReply: reply =>
        {
            var isAccepted = reply == ""; // the server only replies with a text if it refuses the address
            if (isAccepted)
            {
                session.Login.Mail = mail;
                onFinished(ChangeResult.Accepted);
            }
            else if (reply == Replies.False) onFinished(ChangeResult.Refused);
        });
    }

    public void CheckNewAccount(string nick, string mail, Action<AccountCheck> onFinished)
    {
        RequestForm form = new()
        {
            { "nick", nick }, { AccountFields.Mail, mail },
            { AccountFields.ServiceKind, 0 }, { "ver", AppConstant.VersionCode },
        };
        requests.Send(Endpoints.CheckNick, form, HandleReply, onFailure: () => onFinished(AccountCheck.NoConnection));

        void HandleReply(string reply) => onFinished(reply switch
        {
            Replies.False => AccountCheck.Free, // no account has this name
            Replies.MailTaken => AccountCheck.MailTaken,
            _ => AccountCheck.NickTaken,
        });
    }
}
