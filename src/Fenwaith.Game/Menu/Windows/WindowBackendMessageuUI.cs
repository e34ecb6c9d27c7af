namespace Fenwaith.Game;

/// <summary>Shows the server's message to all players, with a button that opens its link.</summary>
public sealed class WindowBackendMessageuUI : Component
{
    public required Label InfoLabel { get; init; }
    public required Node MoreButton { get; init; }

    private BackendMessageDto? _message;

    public void Setup(BackendMessageDto message)
    {
        _message = message;
        InfoLabel.Text = RichText.Escape(message.info);
        MoreButton.IsOn = message.url != "";
    }

    public void OnClickMoreButton()
    {
        OnClickCloseButton();
        MenuManager.OpenLink(_message!.url);
    }

    /// <summary>
    /// Marks the message as read. Not done earlier, because the window disappears if a battle starts before the player has read it.
    /// </summary>
    public void OnClickCloseButton()
    {
        if (_message != null) BackendMessage.SetAsRead(_message);
        Fade.Hide(Node);
    }
}
