namespace Fenwaith.Game;

/// <summary>Messages about the player's account, and what happens when they answer them.</summary>
public sealed partial class WindowsSystemMessagesuUI
{
    // ---- name ----

    public void SetLabelFreeNick() => Show(SystemMessages.FreeNick, OnClickFreeNickButton);

    private void OnClickFreeNickButton()
    {
        var nick = Field.Entry.Text.Trim();
        if (VulgarWordList.IsAllowedNick(nick)) NickForm.ChangeNick(nick);
        else SetLabelIncorrectNick();
    }

    public void SetLabelIncorrectNick() => AskNickAgain(SystemMessages.IncorrectNick);
    public void SetLabelNickExist() => AskNickAgain(SystemMessages.NickExists);
    public void SetLabelNickCosts() => AskNickAgain(NickForm.PriceText);
    private void AskNickAgain(Phrase reason) => AskAgain(SystemMessages.FreeNick, SetLabelFreeNick, reason);

    public void SetLabelNameTaken(string nick) => Show(
        SystemMessages.NameTaken,
        onYes: () => BackEndManager.Instance?.Accounts.ClaimName(nick, Field.Entry.Text),
        onNo: LostName.Clear,
        values: [PlayerName.EscapeMarkup(nick), PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName)]);

    public void SetLabelWrongNamePassword(string nick)
    {
        SetLabelNameTaken(nick);
        Field.ShowError(UiText.WrongPassword);
    }

    public void SetLabelConfirmNick(string nick) => Show(SystemMessages.ConfirmNick, values: PlayerName.EscapeMarkup(nick));

    // ---- email address ----

    public void SetLabelSendAccountInfo()
    {
        Show(SystemMessages.SendAccountInfo, OnClickSendAccountInfoButton);
        Field.Entry.Text = ServerLogin.Mail;
    }

    private void OnClickSendAccountInfoButton()
    {
        var mail = Field.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.AddMail(mail);
        else SetLabelIncorrectMail();
    }

    public void SetLabelIncorrectMail() => AskAgain(SystemMessages.SendAccountInfo, SetLabelSendAccountInfo, SystemMessages.IncorrectEmail);
    public void SetLabelDuplicateAccount() => Show(SystemMessages.DuplicateAccount);
    public void SetLabelCheckEmailAccountInfo() => Show(SystemMessages.EmailSaved);

    // ---- forgotten password ----

    /// <param name="nick">Name of the account whose password was forgotten.</param>
    public void SetLabelForgotPassword(string nick) => Show(SystemMessages.ForgotPassword, () => OnClickForgotPasswordButton(nick));

    private void OnClickForgotPasswordButton(string nick)
    {
        var mail = Field.Entry.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.RequestResetCode(nick, mail);
        else AskAgain(SystemMessages.ForgotPassword, () => SetLabelForgotPassword(nick), SystemMessages.IncorrectEmail);
    }

    public void SetLabelErrorSendPassword() => Show(SystemMessages.PasswordNotSent);
    public void SetLabelTooManyEmails(string nick, string mail) => Show(SystemMessages.TooManyEmails, () => SetLabelCodeSent(nick, mail));

    /// <param name="mail">The email address to which the code was sent.</param>
    public void SetLabelCodeSent(string nick, string mail) => Show(SystemMessages.CodeSent, () => OnClickResetPassword(nick, mail));

    private void OnClickResetPassword(string nick, string mail)
    {
        var (code, password) = (Field.Entry.Text.Trim(), Second.Field.Entry.Text);
        if (code == "") SetLabelWrongCode(nick, mail, password);
        else if (RegexUtils.IsValidPassword(password)) BackEndManager.Instance?.Accounts.ResetPassword(nick, mail, code, password);
        else
        {
            SetLabelCodeSent(nick, mail);
            Field.Entry.Text = code;
            Second.Field.ShowError(UiText.InvalidPassword);
        }
    }

    public void SetLabelWrongCode(string nick, string mail, string password)
    {
        SetLabelCodeSent(nick, mail);
        Second.Field.Entry.Text = password;
        Field.ShowError(SystemMessages.WrongCode);
    }

    // ---- signing in ----

    public void SetLabelTooManyTries() => Show(SystemMessages.TooManyTries);
    public void SetLabelIsBanned() => Show(SystemMessages.IsBanned, App.Quit, App.Quit);

    public void SetLabelPlaysElsewhere() =>
        Show(SystemMessages.PlayingElsewhere, static () => BackEndManager.Instance?.SignIn.ContinueHere());

    public void SetLabelNewPassword() => Show(
        SystemMessages.PasswordChanged,
        onYes: () => BackEndManager.Instance?.Accounts.SignInAgain(Field.Entry.Text),
        onNo: () => SetLabelForgotPassword(UserSettings.Instance.PlayerName));

    public void SetLabelNewPasswordIsWrong()
    {
        SetLabelNewPassword();
        Field.ShowError(UiText.WrongPassword);
    }

    /// <param name="switchAccount">Switches to another account. Without a password, the player can't return to the current one.</param>
    public void SetLabelNoPasswordYet(Action switchAccount) => Show(
        SystemMessages.NoPasswordYet,
        onYes: () => OnClickChoosePassword(switchAccount),
        onNo: switchAccount,
        values: PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));

    private void OnClickChoosePassword(Action switchAccount)
    {
        if (RegexUtils.IsValidPassword(Field.Entry.Text))
            AccountPanelController.Instance?.SetPasswordAndSwitch(Field.Entry.Text, switchAccount);
        else AskAgain(SystemMessages.NoPasswordYet, () => SetLabelNoPasswordYet(switchAccount), UiText.InvalidPassword);
    }

    // ---- accounts at external services ----

    /// <summary>Asks before signing in, because players don't expect a game to open their browser.</summary>
    public void AutomaticLoginToSocialAccount(SocialId service) => Show(
        SystemMessages.SocialOffer,
        onYes: () => BackEndManager.Instance?.Services.AskForSignIn(service, BackEndManager.Instance.Services.AcceptOffer));

    public void ShowLabelConnectingToSocial() =>
        Show(SystemMessages.SocialConnecting, onNo: static () => BackEndManager.Instance?.Browser.Cancel());

    public void HideLabelConnectingToSocial()
    {
        if (IsLatest(SystemMessages.SocialConnecting)) HideThis();
    }

    public void SetLabelGplusInactive(string error) => Show(SystemMessages.SignInFailed, values: error);

    /// <param name="linkAccount">Links the external account to the current player.</param>
    public void SetLabelNotGoogleAccount(Action linkAccount) => Show(SystemMessages.NoSuchAccount, linkAccount);

    /// <param name="linkAccount">Lets the player sign in to another external account, which replaces the linked one.</param>
    public void ShowLabelSocialReplace(Action linkAccount) => Show(SystemMessages.SocialReplacement, linkAccount);

    /// <param name="switchAccount">Signs in as the player to whom the external account is linked.</param>
    public void ShowLabelSocialOwnerFound(string nick, Action switchAccount) =>
        Show(SystemMessages.SocialOwnerFound, switchAccount, values: PlayerName.EscapeMarkup(nick));

    public void ShowLabelConnectedToSocial() => Show(SystemMessages.SocialAccountConnected);
    public void ShowLabelNotConnectedToSocial() => Show(SystemMessages.SocialConnectionFailed);
    public void ShowLabelSocialAlreadyConnected() => Show(SystemMessages.SocialAccountTaken);
}
