namespace Fenwaith.Game;

/// <summary>Shows players how their requests about accounts have ended, and what they can do next.</summary>
/// <param name="openWindow">Opens the message window of the current scene. Returns null during a battle.</param>
/// <param name="findPage">Finds the account page of the current scene, whether or not it is open.</param>
internal sealed class AccountMessages(ServerSession session, Func<MenuMessageWindow?> openWindow, Func<AccountPage?> findPage)
{
    // The connection to the server

    public void ShowConnecting() => openWindow()?.ShowConnecting();

    /// <summary>Tells the player that there is no connection to the server, or that this version of the game is too old.</summary>
    public void ShowNoConnection()
    {
        if (session.State == LoginState.VersionTooOld) openWindow()?.ShowOutdatedVersion();
        else Show(SystemMessages.ConnectionProblem);
    }

    /// <summary>Tells the player why they can't change the account or order anything on this machine.</summary>
    public void ShowNotSignedIn()
    {
        var isReasonShown = EndedSession.WarnIfCannotPlay();
        if (!isReasonShown) ShowNoConnection();
    }

    // Signing in to an account

    /// <summary>Tells the player why they couldn't sign in with the name and password that they have entered on the account page.</summary>
    public void ShowSignInRefused(SwitchRefusal refusal) => ShowRefusal(refusal, accountRefusal =>
    {
        if (findPage() is not { } page) return;
        if (accountRefusal == SwitchRefusal.NoSuchAccount) page.OfferNewAccount();
        else if (accountRefusal == SwitchRefusal.WrongPassword) page.OtherAccount.ShowWrongPassword();
        else page.OtherAccount.ShowBanned(); // the only other refusal that has to do with the account
    });

    /// <summary>Tells the player why they couldn't sign in to their own account again.</summary>
    public void ShowSignInAgainRefused(SwitchRefusal refusal) =>
        ShowRefusal(refusal, _ => openWindow()?.Password.ShowWrongPassword());

    /// <summary>Tells players who have lost their name why they couldn't sign in to the account that has it now.</summary>
    public void ShowClaimRefused(SwitchRefusal refusal, string nick) =>
        ShowRefusal(refusal, _ => openWindow()?.Nick.ShowWrongPassword(nick));

    /// <param name="showAccountRefused">Shows that the account doesn't exist, that its password is wrong, or that it's banned.</param>
    public void ShowRefusal(SwitchRefusal refusal, Action<SwitchRefusal> showAccountRefused)
    {
        switch (refusal)
        {
            case SwitchRefusal.NoConnection: ShowNoConnection(); break;
            case SwitchRefusal.OrderPending: Show(SystemMessages.ConnectionProblem); break; // the server's reply to the order is overdue
            case SwitchRefusal.OutdatedVersion: openWindow()?.ShowOutdatedVersion(); break;
            case SwitchRefusal.TooManyTries: Show(SystemMessages.TooManyTries); break;
            default: showAccountRefused(refusal); break;
        }
    }

    public void SuggestPassword(Action openOtherAccount) => openWindow()?.Password.ChooseBeforeSwitch(
        password => findPage()?.SetPassword(password, next: openOtherAccount), openOtherAccount);

    public void ShowSignInForm() => findPage()?.SwitchView(AccountPage.View.OtherAccount);

    // Creating an account

    /// <summary>Tells the player whether they can create an account with this name and the mail address that they have entered.</summary>
    public void ShowNewAccountCheck(AccountCheck result, string nick)
    {
        switch (result)
        {
            case AccountCheck.Free: openWindow()?.Show(SystemMessages.ConfirmNick, values: PlayerName.EscapeMarkup(nick)); break;
            case AccountCheck.MailTaken: Show(SystemMessages.DuplicateAccount); break;
            case AccountCheck.NickTaken: openWindow()?.Nick.AskAgain(SystemMessages.NickExists); break;
            default: ShowNoConnection(); break;
        }
    }

    public void ShowNameNotAllowed() => findPage()?.ShowIncorrectNick();

    // Changing the name, the password or the mail address

    public void ShowNickTaken() => ShowInputError(
        static page => page.ShowNickTaken(), static window => window.Nick.AskAgain(SystemMessages.NickExists));

    /// <summary>Tells players who expected a free change of their name what it costs.</summary>
    public void ShowNickPrice() =>
        ShowInputError(static page => page.ShowNickPrice(), static window => window.Nick.AskAgain(NickPrice.Text));

    public void ShowNotEnoughCoins() => openWindow()?.OfferShop(SystemMessages.NotEnoughCoins, ShopTab.Coins);

    public void ShowPasswordNotChanged(ChangeResult result)
    {
        if (result == ChangeResult.NotSignedIn) ShowNotSignedIn();
        else ShowNoConnection();
    }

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

    public void ShowAddedMail(ChangeResult result)
    {
        switch (result)
        {
            case ChangeResult.Accepted:
                findPage()?.ShowOverview();
                Show(SystemMessages.EmailSaved);
                break;
            case ChangeResult.Refused:
                ShowInputError(static page => page.Mail.ShowIncorrectMail(), static window => window.Mail.AskAgain());
                break;
            case ChangeResult.NotSignedIn: ShowNotSignedIn(); break;
            default: ShowNoConnection(); break;
        }
    }

    // Where messages appear

    private void Show(SystemMessage message) => openWindow()?.Show(message);

    /// <summary>Shows an error next to what the player has entered: on the account page if it is open, and otherwise in the window.</summary>
    private void ShowInputError(Action<AccountPage> showOnPage, Action<MenuMessageWindow> showInWindow)
    {
        if (findPage() is { IsShown: true } page) showOnPage(page);
        else if (openWindow() is { } window) showInWindow(window);
    }
}
