namespace Fenwaith.Game;

/// <summary>A chat message as shown to moderators.</summary>
public sealed class BanMessageController : Component
{
    public required Label UserName { get; init; }
    public required Label Content { get; init; }

    /// <summary>The sender's name as the server knows it.</summary>
    public string OnlyLogin { get; private set; } = "";

    /// <param name="nick">The sender's name as shown to players.</param>
    public void SetInfo(string nick, string login, string content)
    {
        UserName.Text = nick;
        OnlyLogin = login;
        Content.Text = content;
    }

    public void BanUser() => ReallyBanWindow.AskToBanInChat(OnlyLogin);
}
