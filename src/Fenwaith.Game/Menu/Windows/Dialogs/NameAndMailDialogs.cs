namespace Fenwaith.Game;

/// <summary>Lets the player choose a name, or claim back one that another player has taken.</summary>
public sealed class NickDialog(MessageWindow window)
{
    public void Ask() => window.Show(SystemMessages.FreeNick, OnClickFreeNickButton);

    private void OnClickFreeNickButton()
    {
        var nick = window.Input.Entry.Text.Trim();
        if (VulgarWordList.IsAllowedNick(nick)) NickForm.ChangeNick(nick);
        else AskAgain(SystemMessages.IncorrectNick);
    }

    public void AskAgain(Phrase reason) => window.AskAgain(SystemMessages.FreeNick, Ask, reason);

    /// <summary>Asks for the password of the account that has the player's name now.</summary>
    public void ClaimBack(string nick) => window.Show(
        SystemMessages.NameTaken,
        onYes: () => BackEndManager.Instance?.Accounts.ClaimName(nick, window.Input.Entry.Text),
        onNo: LostName.Clear,
        values: [PlayerName.EscapeMarkup(nick), PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName)]);

    public void ShowWrongPassword(string nick)
    {
        ClaimBack(nick);
        window.Input.ShowError(UiText.WrongPassword);
    }
}

/// <summary>Asks for the email address that the player needs if they forget their password.</summary>
public sealed class MailDialog(MessageWindow window)
{
    public void Ask()
    {
        window.Show(SystemMessages.SendAccountInfo, OnClickSendAccountInfoButton);
        window.Input.Entry.Text = BackEndManager.Session.Login.Mail;
    }

    private void OnClickSendAccountInfoButton()
    {
        var mail = window.Input.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.AddMail(mail);
        else AskAgain();
    }

    public void AskAgain() => window.AskAgain(SystemMessages.SendAccountInfo, Ask, SystemMessages.IncorrectEmail);
}
