namespace Fenwaith.Game;

/// <summary>The main menu's message window. <see cref="WindowManager.ShowWindowSystemMessage"/> opens it for one of its messages.</summary>
public sealed partial class WindowsSystemMessagesuUI : MessageWindow
{
    private const double ConnectingTimeoutSeconds = 30;

    public WindowsSystemMessagesuUI()
    {
        Nick = new(this);
        Mail = new(this);
        Password = new(this);
        PasswordReset = new(this);
        Controller = new(this);
    }

    public NickDialog Nick { get; }
    public MailDialog Mail { get; }
    public PasswordDialog Password { get; }
    public PasswordReset PasswordReset { get; }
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
