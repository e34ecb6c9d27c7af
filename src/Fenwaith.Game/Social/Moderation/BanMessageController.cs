namespace Fenwaith.Game;

/// <summary>A line of the chat as moderators see it.</summary>
public sealed class BanMessageController : Component
{
    public required Label UserName { get; init; }
    public required Label Content { get; init; }

    /// <summary>As the server knows the writer.</summary>
    public string OnlyLogin { get; private set; } = "";

    /// <param name="nick">The writer's name for the eye.</param>
    public void SetInfo(string nick, string only_login, string content)
    {
        UserName.Text = nick;
        OnlyLogin = only_login;
        Content.Text = content;
    }

    public void BanUser() => WindowManager.ShowReallyBanWindow()?.ShowWindow(OnlyLogin);
}
