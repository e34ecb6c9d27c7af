namespace Fenwaith.Game;

/// <summary>The player's account at another service that the server accepts.</summary>
public sealed class ServiceAccount(SocialId kind) : IPlayerService
{
    public SocialId Kind => kind;

    /// <summary>Random for each sign-in. For some minutes the server knows which account it stands for. Nobody else ever sees it.</summary>
    public string UserId { get; set; } = "";
    public string UserName { get; set; } = "";

    public SocialLink Link => new(kind, SocialLink.EncodeId(kind, UserId), UserName);

    public void Activate() { }
    public void SignIn(Action<bool, string> done) => BackEndManager.Instance?.SignInWithBrowser(this, done);
}
