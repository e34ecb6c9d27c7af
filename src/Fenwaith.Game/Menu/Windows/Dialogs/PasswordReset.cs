namespace Fenwaith.Game;

/// <summary>
/// Lets a player who has forgotten their password choose a new one. They first enter their email address, and then the code that is sent
/// there.
/// </summary>
public sealed class PasswordReset(MessageWindow window)
{
    public void AskForMail(string nick) => window.Show(SystemMessages.ForgotPassword, () => OnClickForgotPasswordButton(nick));

    private void OnClickForgotPasswordButton(string nick)
    {
        var mail = window.Input.Entry.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.RequestResetCode(nick, mail);
        else window.AskAgain(SystemMessages.ForgotPassword, () => AskForMail(nick), SystemMessages.IncorrectEmail);
    }

    /// <param name="mail">The email address to which the code was sent.</param>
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
