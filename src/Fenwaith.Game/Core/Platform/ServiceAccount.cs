namespace Fenwaith.Game;

/// <summary>A third-party account with which the player signs in.</summary>
public sealed class ServiceAccount(SocialId kind) : IPlayerService
{
    public SocialId Kind => kind;

    /// <summary>
    /// Random secret of this sign-in. For some minutes, the server remembers to which account it belongs. Nobody else ever sees it.
    /// </summary>
    public string UserId { get; set; } = "";
    public string UserName { get; set; } = "";

    public SocialLink Link => new(kind, SocialLink.EncodeId(kind, UserId), UserName);

    public void Activate() { }
    public void SignIn(Action<bool, string> done) => BackEndManager.Instance?.SignInWithBrowser(this, done);
}
