namespace Fenwaith.Game;

/// <summary>The form in which players sign in to another account, or create it if it doesn't exist yet.</summary>
public sealed class OtherAccountForm
{
    public required IEntryField NickField { get; init; }
    public required IEntryField PasswordField { get; init; }

    /// <summary>Tells the player how they can return to their current account.</summary>
    public required Label HintLabel { get; init; }
    public required Label NewAccountLabel { get; init; }

    public string EnteredNick => NickField.Entry.Text.Trim();

    /// <summary>Whether an existing account may have the entered name. The rules for new names are stricter.</summary>
    public bool HasValidNick => RegexUtils.IsValidNick(EnteredNick);
    public bool HasValidPassword => RegexUtils.IsValidPassword(PasswordField.Entry.Text);

    /// <summary>Whether a new account may have the entered name. An offensive name counts as an offence.</summary>
    internal bool TryAcceptNewNick() => VulgarWordList.IsAllowedNick(EnteredNick);

    /// <param name="canSendMail">Whether the server can email players a code with which they can sign in.</param>
    public void ShowHint(AccountDetails currentAccount, bool canSendMail) =>
        HintLabel.Text = ChooseHint(currentAccount, canSendMail).Format(PlayerName.EscapeMarkup(currentAccount.Nick));

    private static Phrase ChooseHint(AccountDetails currentAccount, bool canSendMail)
    {
        if (currentAccount.HasPassword) return UiText.OtherAccountHint;
        if (currentAccount.LinkedName != null) return UiText.ReturnByLinkedAccount;
        return currentAccount.Mail != "" && canSendMail ? UiText.ReturnByEmailCode : UiText.AccountLossWarning;
    }

    public void ShowWrongPassword() => PasswordField.ShowError(UiText.WrongPassword);
    public void ShowBanned() => NickField.ShowError(SystemMessages.IsBanned.Title);
    public void ShowNewAccount() =>
        NewAccountLabel.Text = UiText.CreateAccountPrompt.Format(PlayerName.EscapeMarkup(EnteredNick));
    public void ForgetPassword() => PasswordField.Entry.Text = "";
}
