namespace Fenwaith.Game;

/// <summary>Lets the player choose a name, or claim back one that another player has taken.</summary>
/// <param name="accounts">Sends the requests. Null in a menu without a server, where the buttons do nothing.</param>
internal sealed class NickDialog(MessageWindow window, AccountActions? accounts, UserSettings profile)
{
    public void Ask() => window.Show(SystemMessages.FreeNick, ChangeNick);

    private void ChangeNick()
    {
        var nick = window.FirstField.Text.Trim();
        if (VulgarWordList.IsAllowedNick(nick)) accounts?.ChangeNick(nick);
        else AskAgain(SystemMessages.IncorrectNick);
    }

    public void AskAgain(Phrase reason) => window.AskAgain(SystemMessages.FreeNick, showAgain: Ask, reason);

    /// <summary>Asks for the password of the account that has the player's name now.</summary>
    public void ClaimBack(string nick) => window.Show(
        SystemMessages.NameTaken,
        onYes: () => accounts?.ClaimName(nick, password: window.FirstField.Text),
        onNo: LostName.Clear,
        values: [PlayerName.EscapeMarkup(nick), PlayerName.EscapeMarkup(profile.PlayerName)]);

    public void ShowWrongPassword(string nick)
    {
        ClaimBack(nick);
        window.FirstField.ShowError(UiText.WrongPassword);
    }
}

/// <summary>Asks for the email address that the player needs if they forget their password.</summary>
internal sealed class MailDialog(MessageWindow window, AccountActions? accounts, ServerLogin login)
{
    public void Ask()
    {
        window.Show(SystemMessages.SendAccountInfo, SaveMail);
        window.FirstField.Text = login.Mail;
    }

    private void SaveMail()
    {
        var mail = window.FirstField.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) accounts?.AddMail(mail);
        else AskAgain();
    }

    public void AskAgain() => window.AskAgain(SystemMessages.SendAccountInfo, showAgain: Ask, SystemMessages.IncorrectEmail);
}
