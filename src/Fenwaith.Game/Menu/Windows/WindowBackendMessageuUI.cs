namespace Fenwaith.Game;

/// <summary>The server's word to the players. OK leads to its address, if it has one.</summary>
public sealed class WindowBackendMessageuUI : Component
{
    public required Label InfoLabel { get; init; }

    private string _clickUrl = "";

    public void Setup(BackendMessageDto message) => (InfoLabel.Text, _clickUrl) = (RichText.Escape(message.info), message.url);

    public void OnClickOkButton()
    {
        if (_clickUrl != "") App.OpenLink(_clickUrl);
        OnClickCloseButton();
    }

    public void OnClickCloseButton() => Fade.Hide(Node);
}
