namespace Fenwaith.Game;

/// <summary>Tells the player how their requests about accounts have ended.</summary>
/// <param name="openWindow">Opens the message window of the current scene. Returns null during a battle.</param>
/// <param name="findPanel">Finds the account panel of the current scene, whether or not it is open.</param>
internal sealed class AccountMessages(
    ServerSession session, Func<WindowsSystemMessagesuUI?> openWindow, Func<AccountPanelController?> findPanel)
{
    private void Show(SystemMessage message) => openWindow()?.Show(message);

    /// <summary>Shows an error next to what the player has entered: in the panel if it is open, and otherwise in the window.</summary>
    private void ShowError(Action<AccountPanelController> showInPanel, Action<WindowsSystemMessagesuUI> showInWindow)
    {
        if (findPanel() is { IsShown: true } panel) showInPanel(panel);
        else if (openWindow() is { } window) showInWindow(window);
    }

    /// <summary>Tells the player that there is no connection to the server, or that this version of the game is too old.</summary>
    public void ShowNoConnection()
    {
        if (session.State == LoginState.VersionEnd) openWindow()?.SetLabelOutDateVersion();
        else Show(SystemMessages.ConnectionProblem);
    }

    /// <summary>Tells the player why they can't change the account or order anything on this machine.</summary>
    public void ShowNotSignedIn()
    {
        if (!EndedSession.WarnIfCannotPlay()) ShowNoConnection();
    }

    public void ShowNotEnoughCoins() => openWindow()?.ShowNotEnoughCoins();

    /// <summary>Tells the player whether they get a mail with a code for resetting the password.</summary>
    public void ShowResetCode(ChangeResult result, string nick, string mail)
    {
        switch (result)
        {
            case ChangeResult.Accepted: openWindow()?.PasswordReset.AskForCode(nick, mail); break;
            case ChangeResult.Refused: Show(SystemMessages.PasswordNotSent); break;
            case ChangeResult.TooManyTries: openWindow()?.PasswordReset.ShowTooManyEmails(nick, mail); break;
            default: ShowNoConnection(); break;
        }
    }

    public void ShowResetFailed(ChangeResult result, string nick, string mail, string newPassword)
    {
        switch (result)
        {
            case ChangeResult.Refused: openWindow()?.PasswordReset.ShowWrongCode(nick, mail, newPassword); break;
            case ChangeResult.TooManyTries: Show(SystemMessages.TooManyTries); break;
            default: ShowNoConnection(); break;
        }
    }

    public void ShowPasswordNotChanged(ChangeResult result)
    {
        if (result == ChangeResult.NotSignedIn) ShowNotSignedIn();
        else ShowNoConnection();
    }

    public void ShowAddedMail(ChangeResult result)
    {
        switch (result)
        {
            case ChangeResult.Accepted:
                findPanel()?.ShowOverview();
                Show(SystemMessages.EmailSaved);
                break;
            case ChangeResult.Refused:
                ShowError(static panel => panel.SetLabelIncorrectMail(), static window => window.SetLabelIncorrectMail());
                break;
            case ChangeResult.NotSignedIn: ShowNotSignedIn(); break;
            default: ShowNoConnection(); break;
        }
    }

    public void ShowConnecting() => openWindow()?.SetLabelConnectingToServer();

    /// <summary>Tells the player whether they can create an account with this name and the mail address that they have entered.</summary>
    public void ShowNewAccountCheck(AccountCheck result, string nick)
    {
        switch (result)
        {
            case AccountCheck.Free: openWindow()?.SetLabelConfirmNick(nick); break;
            case AccountCheck.MailTaken: Show(SystemMessages.DuplicateAccount); break;
            case AccountCheck.NickTaken: openWindow()?.SetLabelNickExist(); break;
            default: ShowNoConnection(); break;
        }
    }

    /// <param name="showAccountRefused">Shows that the account doesn't exist, that its password is wrong, or that it's banned.</param>
    public void ShowRefusal(SwitchRefusal refusal, Action<SwitchRefusal> showAccountRefused)
    {
        switch (refusal)
        {
            case SwitchRefusal.NoConnection: ShowNoConnection(); break;
            case SwitchRefusal.OrderPending: Show(SystemMessages.ConnectionProblem); break;
            case SwitchRefusal.OutdatedVersion: openWindow()?.SetLabelOutDateVersion(); break;
            case SwitchRefusal.TooManyTries: Show(SystemMessages.TooManyTries); break;
            default: showAccountRefused(refusal); break;
        }
    }

    /// <summary>Tells the player why they couldn't sign in with the name and password that they have entered in the panel.</summary>
    public void ShowSignInRefused(SwitchRefusal refusal) => ShowRefusal(refusal, accountRefusal =>
    {
        var panel = findPanel();
        if (accountRefusal == SwitchRefusal.NoSuchAccount) panel?.OfferNewAccount();
        else if (accountRefusal == SwitchRefusal.WrongPassword) panel?.SetLabelWrongPassword();
        else panel?.SetLabelIsBanned();
    });

    /// <summary>Tells the player why they couldn't sign in to their own account again.</summary>
    public void ShowSignInAgainRefused(SwitchRefusal refusal) =>
        ShowRefusal(refusal, _ => openWindow()?.Password.ShowWrongPassword());

    /// <summary>Tells the player why they couldn't sign in to the account that has their lost name.</summary>
    public void ShowClaimRefused(SwitchRefusal refusal, string nick) =>
        ShowRefusal(refusal, _ => openWindow()?.Nick.ShowWrongPassword(nick));

    public void SuggestPassword(Action switchAccount) => openWindow()?.Password.ChooseBeforeSwitch(switchAccount);
    public void ShowSignInForm() => findPanel()?.SwitchView(AccountPanelController.View.OtherAccount);

    /// <summary>Shows in the panel that the server doesn't allow the name of a new account.</summary>
    public void ShowNameNotAllowed() => findPanel()?.ShowIncorrectNick();

    public void ShowNickTaken() => ShowError(static panel => panel.SetLabelNickExist(), static window => window.SetLabelNickExist());

    public void ShowNickCosts() =>
        ShowError(static panel => panel.ShowNickPrice(), static window => window.Nick.AskAgain(NickForm.PriceText));
}
