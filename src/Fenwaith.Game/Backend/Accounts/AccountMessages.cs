namespace Fenwaith.Game;

/// <summary>Tells the player how their requests about accounts have ended.</summary>
internal static class AccountMessages
{
    /// <summary>
    /// Whether the account panel is open. If so, errors are shown there, next to the name or mail address that was entered.
    /// </summary>
    private static bool IsPanelOpen => MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true;

    private static WindowsSystemMessagesuUI? OpenWindow() => WindowManager.ShowWindowSystemMessage();

    /// <summary>Tells the player that there is no connection to the server, or that this version of the game is too old.</summary>
    public static void ShowNoConnection()
    {
        var window = OpenWindow();
        if (BackEndManager.Session.State == LoginState.VersionEnd) window?.SetLabelOutDateVersion();
        else window?.SetLabelCheckConnection();
    }

    /// <summary>Tells the player why they can't change the account on this machine.</summary>
    private static void ShowNotSignedIn()
    {
        if (!EndedSession.WarnIfCannotPlay()) ShowNoConnection();
    }

    /// <summary>Tells the player whether they get a mail with a code for resetting the password.</summary>
    public static void ShowResetCode(ChangeResult result, string nick, string mail)
    {
        switch (result)
        {
            case ChangeResult.Accepted: OpenWindow()?.PasswordReset.AskForCode(nick, mail); break;
            case ChangeResult.Refused: OpenWindow()?.SetLabelErrorSendPassword(); break;
            case ChangeResult.TooManyTries: OpenWindow()?.PasswordReset.ShowTooManyEmails(nick, mail); break;
            default: ShowNoConnection(); break;
        }
    }

    /// <summary>Tells the player why the password wasn't reset.</summary>
    public static void ShowResetFailed(ChangeResult result, string nick, string mail, string newPassword)
    {
        switch (result)
        {
            case ChangeResult.Refused: OpenWindow()?.PasswordReset.ShowWrongCode(nick, mail, newPassword); break;
            case ChangeResult.TooManyTries: OpenWindow()?.SetLabelTooManyTries(); break;
            default: ShowNoConnection(); break;
        }
    }

    /// <summary>Tells the player why the password wasn't changed.</summary>
    public static void ShowPasswordNotChanged(ChangeResult result)
    {
        if (result == ChangeResult.NotSignedIn) ShowNotSignedIn();
        else ShowNoConnection();
    }

    /// <summary>Tells the player whether the account now has a mail address.</summary>
    public static void ShowAddedMail(ChangeResult result)
    {
        switch (result)
        {
            case ChangeResult.Accepted:
                AccountPanelController.Instance?.ShowOverview();
                OpenWindow()?.SetLabelCheckEmailAccountInfo();
                break;
            case ChangeResult.Refused when IsPanelOpen: AccountPanelController.Instance?.SetLabelIncorrectMail(); break;
            case ChangeResult.Refused: OpenWindow()?.SetLabelIncorrectMail(); break;
            case ChangeResult.NotSignedIn: ShowNotSignedIn(); break;
            default: ShowNoConnection(); break;
        }
    }

    /// <summary>Tells the player why they couldn't switch to another account.</summary>
    /// <param name="showAccountRefused">
    /// Shows that there is no such account, that the password is wrong or that the player is banned.
    /// </param>
    public static void ShowRefusal(SwitchRefusal refusal, Action<SwitchRefusal> showAccountRefused)
    {
        switch (refusal)
        {
            case SwitchRefusal.NoConnection: ShowNoConnection(); break;
            case SwitchRefusal.OrderPending: OpenWindow()?.SetLabelCheckConnection(); break;
            case SwitchRefusal.OutdatedVersion: OpenWindow()?.SetLabelOutDateVersion(); break;
            case SwitchRefusal.TooManyTries: OpenWindow()?.SetLabelTooManyTries(); break;
            default: showAccountRefused(refusal); break;
        }
    }

    /// <summary>Shows next to the name or the password that the player can't sign in with it.</summary>
    public static void ShowInPanel(SwitchRefusal refusal)
    {
        var panel = AccountPanelController.Instance;
        if (refusal == SwitchRefusal.NoSuchAccount) panel?.SetLabelCreateAccount();
        else if (refusal == SwitchRefusal.WrongPassword) panel?.SetLabelWrongPassword();
        else panel?.SetLabelIsBanned();
    }

    public static void ShowNickTaken()
    {
        if (IsPanelOpen) AccountPanelController.Instance?.SetLabelNickExist();
        else OpenWindow()?.SetLabelNickExist();
    }

    public static void ShowNickCosts()
    {
        if (IsPanelOpen) AccountPanelController.Instance?.ShowNickPrice();
        else OpenWindow()?.Nick.AskAgain(NickForm.PriceText);
    }
}
