namespace Fenwaith.Game;

/// <summary>Lets a player who has forgotten their password choose a new one, with a code that is sent to their address.</summary>
public sealed class PasswordReset(MessageWindow window)
{
    public void AskForMail(string nick) => window.Show(SystemMessages.ForgotPassword, () => OnClickForgotPasswordButton(nick));

    private void OnClickForgotPasswordButton(string nick)
    {
        var mail = window.Input.Entry.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.RequestResetCode(nick, mail);
        else window.AskAgain(SystemMessages.ForgotPassword, () => AskForMail(nick), SystemMessages.IncorrectEmail);
    }

    public void AskForCode(string nick, string mail) => window.Show(SystemMessages.CodeSent, () => OnClickResetPassword(nick, mail));

    private void OnClickResetPassword(string nick, string mail)
    {
        var (code, password) = (window.Input.Entry.Text.Trim(), window.SecondField.Input.Entry.Text);
        if (code == "") ShowWrongCode(nick, mail, password);
        else if (RegexUtils.IsValidPassword(password)) BackEndManager.Instance?.Accounts.ResetPassword(nick, mail, code, password);
        else
        {
            AskForCode(nick, mail);
            window.Input.Entry.Text = code;
            window.SecondField.Input.ShowError(UiText.InvalidPassword);
        }
    }

    public void ShowWrongCode(string nick, string mail, string password)
    {
        AskForCode(nick, mail);
        window.SecondField.Input.Entry.Text = password;
        window.Input.ShowError(SystemMessages.WrongCode);
    }

    /// <summary>Tells the player that no further code can be sent at the moment. They can still enter an earlier one.</summary>
    public void ShowTooManyEmails(string nick, string mail) => window.Show(SystemMessages.TooManyEmails, () => AskForCode(nick, mail));
}

/// <summary>Asks for the account's password, or for a first one if the player hasn't chosen any.</summary>
public sealed class PasswordDialog(MessageWindow window)
{
    /// <summary>Asks for the new password after it has been changed on another computer.</summary>
    public void Ask() => window.Show(
        SystemMessages.PasswordChanged,
        onYes: () => BackEndManager.Instance?.Accounts.SignInAgain(window.Input.Entry.Text),
        onNo: () => new PasswordReset(window).AskForMail(UserSettings.Instance.PlayerName));

    public void ShowWrongPassword()
    {
        Ask();
        window.Input.ShowError(UiText.WrongPassword);
    }

    /// <param name="switchAccount">Switches to another account. Without a password, the player can't return to the current one.</param>
    public void ChooseBeforeSwitch(Action switchAccount) => window.Show(
        SystemMessages.NoPasswordYet,
        onYes: () => Submit(switchAccount),
        onNo: switchAccount,
        values: PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));

    private void Submit(Action switchAccount)
    {
        var password = window.Input.Entry.Text;
        if (RegexUtils.IsValidPassword(password)) AccountPanelController.Instance?.SetPasswordAndSwitch(password, switchAccount);
        else window.AskAgain(SystemMessages.NoPasswordYet, () => ChooseBeforeSwitch(switchAccount), UiText.InvalidPassword);
    }
}
