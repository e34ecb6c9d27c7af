namespace Fenwaith.Game;

/// <summary>The server's word to the players, with a button for the page where there is more.</summary>
public sealed class WindowBackendMessageuUI : Component
{
    public required Label InfoLabel { get; init; }
    public required Node More { get; init; }

    private BackendMessageDto? _message;

    public void Setup(BackendMessageDto message)
    {
        _message = message;
        InfoLabel.Text = RichText.Escape(message.info);
        More.IsOn = message.url != "";
    }

    public void OnClickMoreButton()
    {
        OnClickCloseButton();
        MenuManager.Open(_message!.url);
    }

    /// <summary>Only now has the player seen it: a battle that begins meanwhile takes the window away.</summary>
    public void OnClickCloseButton()
    {
        if (_message != null) BackendMessage.SetAsRead(_message);
        Fade.Hide(Node);
    }
}
