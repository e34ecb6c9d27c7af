namespace Fenwaith.Game;

/// <summary>The player's account at a service that the server has named.</summary>
public sealed class ServiceAccount(SocialId kind) : IPlayerService
{
    public SocialId Kind => kind;

    /// <summary>Drawn for each sign-in. The server knows for some minutes who stands behind it, and nobody else ever sees it.</summary>
    public string UserId { get; set; } = "";
    public string UserName { get; set; } = "";

    public SocialLink Link => new(kind, SocialLink.IdOf(kind, UserId), UserName);

    public void Activate() { }
    public void SignIn(Action<bool, string> done) => BackEndManager.Instance?.SignInByBrowser(this, done);
}
