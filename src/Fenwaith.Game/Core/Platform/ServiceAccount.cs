namespace Fenwaith.Game;

/// <summary>A third-party account that the player uses to sign in.</summary>
public sealed class ServiceAccount(SocialId service) : IPlayerService
{
    public SocialId Kind => service;

    /// <summary>
    /// Random secret that identifies this sign-in. The server remembers for some minutes which account it belongs to. Nobody else ever sees
    /// it.
    /// </summary>
    public string UserId { get; set; } = "";
    public string UserName { get; set; } = "";

    public LinkedAccount LinkedAccount => new(service, LinkedAccount.EncodeAccountId(service, UserId), UserName);

    public void Activate() { }
    public void SignIn(Action<SignInResult> onCompleted) =>
        BackEndManager.Instance?.Browser.Start(this, (isSignedIn, reason) => onCompleted(new(isSignedIn, reason)));
}
