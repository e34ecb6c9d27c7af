namespace Fenwaith.Game;

/// <summary>Lets a player who has forgotten their password choose a new one, with a code that is sent to their address.</summary>
/// <param name="accounts">Sends the requests. Null in a menu without a server.</param>
internal sealed class PasswordReset(MessageWindow window, AccountActions? accounts)
{
    public void AskForMail(string nick) => window.Show(SystemMessages.ForgotPassword, () => RequestCode(nick));

    private void RequestCode(string nick)
    {
        var mail = window.Input.Entry.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) accounts?.RequestResetCode(nick, mail);
        else window.AskAgain(SystemMessages.ForgotPassword, () => AskForMail(nick), SystemMessages.IncorrectEmail);
    }

    /// <summary>Asks for the code, and for the new password in the second field.</summary>
    public void AskForCode(string nick, string mail) => window.Show(SystemMessages.CodeSent, () => ResetPassword(nick, mail));

    private void ResetPassword(string nick, string mail)
    {
        var code = window.Input.Entry.Text.Trim();
        var newPassword = window.SecondField.Input.Entry.Text;
        if (code == "") ShowWrongCode(nick, mail, newPassword);
        else if (RegexUtils.IsValidPassword(newPassword)) accounts?.ResetPassword(nick, mail, code, newPassword);
        else
        {
            AskForCode(nick, mail);
            window.Input.Entry.Text = code;
            window.SecondField.Input.ShowError(UiText.InvalidPassword);
        }
    }

    public void ShowWrongCode(string nick, string mail, string newPassword)
    {
        AskForCode(nick, mail);
        window.SecondField.Input.Entry.Text = newPassword;
        window.Input.ShowError(SystemMessages.WrongCode);
    }

    /// <summary>Tells the player that no further code can be sent at the moment. They can still enter an earlier one.</summary>
    public void ShowTooManyEmails(string nick, string mail) => window.Show(SystemMessages.TooManyEmails, () => AskForCode(nick, mail));
}

/// <summary>Asks for the account's password, or for a first one if the player hasn't chosen any.</summary>
/// <param name="accounts">Sends the requests. Null in a menu without a server.</param>
internal sealed class PasswordDialog(MessageWindow window, AccountActions? accounts, PasswordReset passwordReset, UserSettings profile)
{
    /// <summary>Asks for the new password after it has been changed on another computer.</summary>
    public void Ask() => window.Show(
        SystemMessages.PasswordChanged,
        onYes: () => accounts?.SignInAgain(window.Input.Entry.Text),
        onNo: () => passwordReset.AskForMail(profile.PlayerName));

    public void ShowWrongPassword()
    {
        Ask();
        window.Input.ShowError(UiText.WrongPassword);
    }

    /// <summary>Suggests a first password, without which the player can't return to their account after switching to another one.</summary>
    /// <param name="setPassword">Sets the password that the player has entered, and then switches.</param>
    /// <param name="switchAccount">Switches at once, if the player doesn't want a password.</param>
    public void ChooseBeforeSwitch(Action<string> setPassword, Action switchAccount)
    {
        window.Show(SystemMessages.NoPasswordYet, Submit, switchAccount, PlayerName.EscapeMarkup(profile.PlayerName));

        void Submit()
        {
            var password = window.Input.Entry.Text;
            if (RegexUtils.IsValidPassword(password)) setPassword(password);
            else window.AskAgain(SystemMessages.NoPasswordYet, () => ChooseBeforeSwitch(setPassword, switchAccount), UiText.InvalidPassword);
        }
    }
}
