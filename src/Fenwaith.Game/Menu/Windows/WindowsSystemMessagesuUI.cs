namespace Fenwaith.Game;

/// <summary>The main menu's message window. <see cref="WindowManager.ShowWindowSystemMessage"/> opens it for one of its messages.</summary>
public sealed partial class WindowsSystemMessagesuUI : MessageWindow
{
    private const double ConnectingTimeoutSeconds = 30;

    public WindowsSystemMessagesuUI()
    {
        var (profile, accounts) = (UserSettings.Instance, Registry<BackEndManager>.NewestComponent?.Accounts);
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

    public void SetLabelConnectingToServer()
    {
        Show(SystemMessages.Connecting);
        RunIfStillShown(ConnectingTimeoutSeconds, SystemMessages.Connecting, SetLabelNotConnectingToServer);
    }

    /// <param name="address">The address of the link. It is shown in the text field, so that the player can copy it.</param>
    public void ShowLinkNotOpened(string address)
    {
        Show(SystemMessages.LinkNotOpened);
        Input.Entry.Text = address;
        Input.Entry.Focus();
    }
}
