namespace Fenwaith.Game;

/// <summary>The message window of the main menu and the results page.</summary>
public class MenuMessageWindow : MessageWindow
{
    private const double ConnectingTimeoutSeconds = 30;

    public MenuMessageWindow()
    {
        var profile = UserSettings.Instance;
        var accounts = Registry<BackEndManager>.NewestComponent?.Accounts;
        Nick = new(this, accounts, profile);
        Mail = new(this, accounts, BackEndManager.Session.Login);
        PasswordReset = new(this, accounts);
        Password = new(this, accounts, PasswordReset, profile);
        Controller = new(this);
    }

    internal NickDialog Nick { get; }
    internal MailDialog Mail { get; }
    internal PasswordDialog Password { get; }
    internal PasswordReset PasswordReset { get; }
    public ControllerDialog Controller { get; }

    /// <summary>Opens the window, in which the caller then shows a message.</summary>
    /// <returns>The window, or null while a battle is loading or running.</returns>
    public static MenuMessageWindow? Open() =>
        ShopPanelController.Instance == null ? null : GameWindow.Message.Show<MenuMessageWindow>();

    public void ShowConnecting()
    {
        Show(SystemMessages.Connecting);
        RunIfStillShown(ConnectingTimeoutSeconds, SystemMessages.Connecting, () => Show(SystemMessages.ConnectionFailed));
    }

    public void ShowOutdatedVersion() => Show(SystemMessages.GameOutdated, GameExit.QuitToUpdate);
    public void ShowBanned() => Show(SystemMessages.IsBanned, App.Quit, App.Quit);
    public void ShowPlayingElsewhere() =>
        Show(SystemMessages.PlayingElsewhere, static () => BackEndManager.Instance?.SignIn.ContinueHere());

    /// <param name="message">A message whose Yes button opens the shop.</param>
    public void OfferShop(SystemMessage message, ShoppingEnum page) =>
        Show(message, () => ShopPanelController.Instance?.Open(page));

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        FirstField.Text = address;
        FirstField.Input.Entry.Focus();
    }
}
