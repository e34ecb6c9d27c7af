namespace Fenwaith.Game;

/// <summary>The actions behind the buttons of the main menu's messages.</summary>
public sealed partial class WindowsSystemMessagesuUI
{
    private const double PollIntervalSeconds = 0.1;

    private static void QuitGame()
    {
        UserSettings.Instance.daoManager.SavePreferencNow();
        if (MenuManager.Instance is { } menu) menu.QuitGame();
        else App.Quit();
    }

    private void OnClickFreeNickButton()
    {
        var nick = Field.Entry.Text.Trim();
        if (!VulgarWordList.IsAllowedNick(nick)) SetLabelIncorrectNick();
        else NickForm.ChangeNick(nick);
    }

    private void OnClickSendAccountInfoButton()
    {
        var mail = Field.Entry.Text.Trim();
        if (!RegexUtils.IsValidEmail(mail))
        {
            SetLabelIncorrectMail();
            return;
        }
        BackEndManager.Instance?.SendUserInfo(mail);
    }

    private void OnClickForgotPasswordButton(string nick)
    {
        var mail = Field.Entry.Text.Trim().ToLowerInvariant();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.ForgotPassword(nick, mail);
        else AskAgain(SystemMessages.ForgotPassword, () => SetLabelForgotPassword(nick), SystemMessages.IncorrectEmail);
    }

    private void OnClickResetPassword(string nick, string mail)
    {
        var (code, password) = (Field.Entry.Text.Trim(), Second.Field.Entry.Text);
        if (code == "") SetLabelWrongCode(nick, mail, password);
        else if (RegexUtils.IsValidPassword(password)) BackEndManager.Instance?.ResetPasswordWithCode(nick, mail, code, password);
        else
        {
            SetLabelCodeSent(nick, mail);
            Field.Entry.Text = code;
            Second.Field.ShowError(UiText.InvalidPassword);
        }
    }

    private void OnClickChoosePassword(Action switchAccount)
    {
        if (RegexUtils.IsValidPassword(Field.Entry.Text))
            AccountPanelController.Instance?.SetPasswordAndSwitch(Field.Entry.Text, switchAccount);
        else AskAgain(SystemMessages.NoPasswordYet, () => SetLabelNoPasswordYet(switchAccount), UiText.InvalidPassword);
    }

    /// <summary>Opens the download page and quits, because the new version can't replace a running one.</summary>
    private static void OnClickUpdateButton()
    {
        if (WebLinks.Open(Market.Instance.UpdateAppUrl)) QuitGame();
    }

    private static void OnClickGoShopping(ShoppingEnum shopPage) => ShopPanelController.Instance?.Open(shopPage);

    /// <summary>Opens the list of cannons for the selected vehicle, starting with the one that the vehicle comes with.</summary>
    private static void OnClickChooseCannon()
    {
        var defaultCannon = TankManager.Instance.GetDefaultPrimaryWeapon(UserSettings.Instance.SelectedTankId);
        UpgradeuUI.Instance?.ShowWeapon(defaultCannon);
    }

    private static void OnClickPromotion(CommercialSettings game, Action onAnswered)
    {
        UserSettings.Instance.CommercialTapped = true;
        BackEndManager.Instance?.BackEndAnalytics("Click to " + game.Name);
        App.OpenLink(game.WebAddress);
        onAnswered();
    }

    private void OnClickSetupBlaster()
    {
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) ShowLabelWaitingForBlaster();
        else ShowLabelBlasterPermisions();
    }

    private void OnClickPermissionBlaster() => ExternalServices.Permissions.RequestPermission(IMotionController.Permission, isGranted =>
    {
        if (!isGranted) return;
        ExternalServices.MotionController.Start();
        WindowManager.ShowWindowSystemMessage()?.ShowLabelWaitingForBlaster();
    });

    /// <summary>Waits until the motion controller is connected or the player closes the window.</summary>
    private IEnumerator<Wait> WaitForController()
    {
        while (_shownMessage == SystemMessages.ControllerWaiting)
        {
            if (ExternalServices.MotionController.IsConnected)
            {
                HideThis();
                WindowManager.ShowWindowBlasterSetControls();
                yield break;
            }
            yield return Wait.ForSeconds(PollIntervalSeconds);
        }
    }
}
