namespace Fenwaith.Game;

/// <summary>The form in which players sign in to another account, or create it if it doesn't exist yet.</summary>
public sealed class OtherAccountForm
{
    public required IEntryField Nick { get; init; }
    public required IEntryField Password { get; init; }

    /// <summary>Tells the player how they can return to their current account.</summary>
    public required Label HintLabel { get; init; }
    public required Label NewAccountLabel { get; init; }

    private static Phrase Hint
    {
        get
        {
            if (BackEndManager.Session.Login.HasOwnPassword) return UiText.OtherAccountHint;
            if (UserSettings.Instance.ServiceLink.Exists) return UiText.ReturnByLinkedAccount;
            return MailForm.StoredMail != "" && GameServer.CanSendMail ? UiText.ReturnByEmailCode : UiText.AccountLossWarning;
        }
    }

    private string EnteredNick => Nick.Entry.Text.Trim();
    private bool HasValidNick => RegexUtils.IsValidNick(EnteredNick);
    private bool HasValidPassword => RegexUtils.IsValidPassword(Password.Entry.Text);

    /// <summary>Whether an account with the entered name and password may exist.</summary>
    internal bool IsValid => HasValidNick && HasValidPassword;

    /// <summary>Whether players may choose the entered name for a new account.</summary>
    internal bool IsNickAllowed => VulgarWordList.IsAllowedNick(EnteredNick);

    public void ShowHint() => HintLabel.Text = Hint.Format(PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));
    public void ShowNewAccount() => NewAccountLabel.Text = UiText.CreateAccountPrompt.Format(PlayerName.EscapeMarkup(EnteredNick));
    public void ForgetPassword() => Password.Entry.Text = "";

    public void SignIn()
    {
        if (!HasValidNick) Nick.ShowError(SystemMessages.IncorrectNick);
        else if (!HasValidPassword) Password.ShowError(UiText.WrongPassword);
        else BackEndManager.Instance?.Accounts.SignIn(EnteredNick, Password.Entry.Text);
    }

    /// <summary>Asks for the account's email address, to which the server then sends a code.</summary>
    public void RequestCode()
    {
        if (HasValidNick) WindowManager.ShowWindowSystemMessage()?.PasswordReset.AskForMail(EnteredNick);
        else Nick.ShowError(SystemMessages.IncorrectNick);
    }

    public void CreateAccount() => BackEndManager.Instance?.Accounts.Create(EnteredNick, Password.Entry.Text);
}
