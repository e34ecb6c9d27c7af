namespace Fenwaith.Game;

/// <summary>Tells the player how their requests about accounts have ended.</summary>
internal static class AccountMessages
{
    /// <summary>
    /// Whether the account panel is open. If so, errors are shown there, next to the name or mail address that was entered.
    /// </summary>
    private static bool IsPanelOpen => MenuManager.Instance?.IsPanelShowNow(PanelState.AccountPanelName) == true;

    /// <summary>Tells the player that there is no connection to the server, or that this version of the game is too old.</summary>
    public static void ShowNoConnection()
    {
        var window = WindowManager.ShowWindowSystemMessage();
        if (UserAccount.Instance.loginState == LoginState.VersionEnd) window?.SetLabelOutDateVersion();
        else window?.SetLabelCheckConnection();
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
            case SwitchRefusal.OrderPending: WindowManager.ShowWindowSystemMessage()?.SetLabelCheckConnection(); break;
            case SwitchRefusal.OutdatedVersion: WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion(); break;
            case SwitchRefusal.TooManyTries: WindowManager.ShowWindowSystemMessage()?.SetLabelTooManyTries(); break;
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
        else WindowManager.ShowWindowSystemMessage()?.SetLabelNickExist();
    }

    public static void ShowNickCosts()
    {
        if (IsPanelOpen) AccountPanelController.Instance?.SetLabelNickCosts();
        else WindowManager.ShowWindowSystemMessage()?.SetLabelNickCosts();
    }

    public static void ShowIncorrectMail()
    {
        if (IsPanelOpen) AccountPanelController.Instance?.SetLabelIncorrectMail();
        else WindowManager.ShowWindowSystemMessage()?.SetLabelIncorrectMail();
    }
}
