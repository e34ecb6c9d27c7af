namespace Fenwaith.Game;

/// <summary>Asks for the account's password, or for a first one if the player hasn't chosen any.</summary>
public sealed class PasswordDialog(MessageWindow window)
{
    /// <summary>Asks for the new password after it has been changed on another computer.</summary>
    public void Ask() => window.Show(
        SystemMessages.PasswordChanged,
        onYes: () => BackEndManager.Instance?.Accounts.SignInAgain(window.Input.Entry.Text),
        onNo: () => new PasswordReset(window).AskForMail(UserSettings.Instance.PlayerName));

    public void ShowWrongPassword()
    {
        Ask();
        window.Input.ShowError(UiText.WrongPassword);
    }

    /// <param name="switchAccount">Switches to another account. Without a password, the player can't return to the current one.</param>
    public void ChooseBeforeSwitch(Action switchAccount) => window.Show(
        SystemMessages.NoPasswordYet,
        onYes: () => Submit(switchAccount),
        onNo: switchAccount,
        values: PlayerName.EscapeMarkup(UserSettings.Instance.PlayerName));

    private void Submit(Action switchAccount)
    {
        var password = window.Input.Entry.Text;
        if (RegexUtils.IsValidPassword(password)) AccountPanelController.Instance?.SetPasswordAndSwitch(password, switchAccount);
        else window.AskAgain(SystemMessages.NoPasswordYet, () => ChooseBeforeSwitch(switchAccount), UiText.InvalidPassword);
    }
}
