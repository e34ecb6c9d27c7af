namespace Fenwaith.Game;

/// <summary>Window with the server's message to all players, and a button that opens the link in it.</summary>
public class DeveloperMessageWindow : Component
{
    private BackendMessageDto? _message;

    public required Label InfoLabel { get; init; }
    public required Node MoreButton { get; init; }

    public void Setup(BackendMessageDto message)
    {
        _message = message;
        InfoLabel.Text = RichText.Escape(message.info);
        MoreButton.IsOn = message.url != "";
    }

    public void OnClickMoreButton()
    {
        OnClickCloseButton();
        WebLinks.Open(_message!.url);
    }

    /// <summary>Marks the message as read. Being shown isn't enough, because the window disappears when a battle starts.</summary>
    public void OnClickCloseButton()
    {
        if (_message != null)
        {
            BackEndManager.Session.HasReadDevelopersMessage = true;
            UserSettings.Instance.LastBackendMessageId = _message.id; // the server then stops sending this message
        }
        Fade.Hide(Node);
    }
}
