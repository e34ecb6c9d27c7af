namespace Fenwaith.Game;

/// <summary>Asks for the email address that the player needs if they forget their password.</summary>
public sealed class MailDialog(MessageWindow window)
{
    public void Ask()
    {
        window.Show(SystemMessages.SendAccountInfo, OnClickSendAccountInfoButton);
        window.Input.Entry.Text = ServerLogin.Mail;
    }

    private void OnClickSendAccountInfoButton()
    {
        var mail = window.Input.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.AddMail(mail);
        else AskAgain();
    }

    public void AskAgain() => window.AskAgain(SystemMessages.SendAccountInfo, Ask, SystemMessages.IncorrectEmail);
}
