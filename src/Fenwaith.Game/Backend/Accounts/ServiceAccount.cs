namespace Fenwaith.Game;

/// <summary>The player's account at an external service, with which they sign in through the browser.</summary>
public sealed class ServiceAccount(SocialId service) : IPlayerService
{
    public SocialId Kind => service;

    /// <summary>Random secret, by which the server remembers for some minutes whose sign-in it has confirmed.</summary>
    public string UserId { get; set; } = "";
    public string UserName { get; set; } = "";

    public LinkedAccount LinkedAccount => new(service, LinkedAccount.EncodeAccountId(service, UserId), UserName);

    public void Activate() { } // nothing to do before the sign-in
    public void SignIn(Action<SignInResult> onCompleted) => BackEndManager.Instance?.Browser.Start(this, onCompleted);
}
