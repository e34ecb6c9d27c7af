namespace Fenwaith.Game;

/// <summary>Lets a player who has forgotten their password choose a new one, with a code from an email.</summary>
/// <param name="accounts">Sends the requests. Null in a menu without a server, where the buttons do nothing.</param>
internal sealed class PasswordReset(MessageWindow window, AccountActions? accounts)
{
    public void AskForMail(string nick) => window.Show(SystemMessages.ForgotPassword, () => RequestCode(nick));

    private void RequestCode(string nick)
    {
        var mail = window.FirstField.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) accounts?.RequestResetCode(nick, mail);
        else
            window.AskAgain(
                SystemMessages.ForgotPassword, showAgain: () => AskForMail(nick), SystemMessages.IncorrectEmail);
    }

    /// <summary>Asks for the code, and for the new password in the second field.</summary>
    public void AskForCode(string nick, string mail) =>
        window.Show(SystemMessages.CodeSent, () => ResetPassword(nick, mail));

    private void ResetPassword(string nick, string mail)
    {
        var code = window.FirstField.Text.Trim();
        var newPassword = window.SecondField.Text;
        if (code == "") ShowWrongCode(nick, mail, newPassword);
        else if (RegexUtils.IsValidPassword(newPassword)) accounts?.ResetPassword(nick, mail, code, newPassword);
        else ShowInvalidPassword(nick, mail, code);
    }

    /// <summary>Asks for the code again. The player doesn't have to enter the new password once more.</summary>
    public void ShowWrongCode(string nick, string mail, string newPassword)
    {
        AskForCode(nick, mail);
        window.SecondField.Text = newPassword;
        window.FirstField.ShowError(SystemMessages.WrongCode);
    }

    private void ShowInvalidPassword(string nick, string mail, string code)
    {
        AskForCode(nick, mail);
        window.FirstField.Text = code;
        window.SecondField.ShowError(UiText.InvalidPassword);
    }

    /// <summary>Tells the player that no code can be sent at the moment. They can still enter an earlier one.</summary>
    public void ShowTooManyEmails(string nick, string mail) =>
        window.Show(SystemMessages.TooManyEmails, () => AskForCode(nick, mail));
}

/// <summary>Asks for the account's password, or for a first one if the player hasn't chosen any.</summary>
internal sealed class PasswordDialog(
    MessageWindow window, AccountActions? accounts, PasswordReset passwordReset, UserSettings profile)
{
    /// <summary>Asks for the new password after it has been changed on another computer.</summary>
    public void AskForNewPassword() => window.Show(
        SystemMessages.PasswordChanged,
        onYes: () => accounts?.SignInAgain(window.FirstField.Text),
        onNo: () => passwordReset.AskForMail(profile.PlayerName)); // the player has forgotten it

    public void ShowWrongPassword()
    {
        AskForNewPassword();
        window.FirstField.ShowError(UiText.WrongPassword);
    }

    /// <summary>Suggests a first password before the player switches accounts. They need it to return.</summary>
    /// <param name="setPassword">Sets the password that the player has entered, and then switches.</param>
    /// <param name="switchAccount">Switches at once, if the player doesn't want a password.</param>
    public void ChooseBeforeSwitch(Action<string> setPassword, Action switchAccount)
    {
        Show();

        void Show() => window.Show(
            SystemMessages.NoPasswordYet, onYes: Submit, onNo: switchAccount, PlayerName.EscapeMarkup(profile.PlayerName));

        void Submit()
        {
            var password = window.FirstField.Text;
            if (RegexUtils.IsValidPassword(password)) setPassword(password);
            else window.AskAgain(SystemMessages.NoPasswordYet, showAgain: Show, UiText.InvalidPassword);
        }
    }
}
