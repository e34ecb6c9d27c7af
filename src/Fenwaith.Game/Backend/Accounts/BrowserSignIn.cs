namespace Fenwaith.Game;

/// <summary>Signs the player in to a third-party service with the browser, which the service then sends back to this machine.</summary>
internal sealed class BrowserSignIn(ServerRequests requests)
{
    private Routine? _attempt;
    private BrowserRedirectListener? _redirectListener;

    /// <summary>Maximum time that the player has to sign in with the browser.</summary>
    public TimeSpan Timeout { get; set; } = TimeSpan.FromMinutes(5);

    /// <param name="onFinished">Called with the result, unless the player has cancelled the sign-in.</param>
    public void Start(ServiceAccount account, Action<SignInResult> onFinished)
    {
        Cancel();
        _attempt = requests.Begin(SignIn(account, onFinished));
    }

    public void Cancel()
    {
        _attempt?.Stop();
        _redirectListener?.Dispose();
    }

    private IEnumerator<Wait> SignIn(ServiceAccount account, Action<SignInResult> onFinished)
    {
        // Ask the game's server where the service's page is
        var serviceKind = (int)account.Kind;
        var pageReply = ""; // stays empty if there is no reply
        yield return Wait.ForOperation(requests.Send(Endpoints.GetService, new() { { "acty", serviceKind } }, reply => pageReply = reply));
        if (pageReply.Split(' ') is not [var pageAddress, var clientId]
            || !Uri.TryCreate(pageAddress, UriKind.Absolute, out var servicePage))
        {
            Fail(SystemMessages.ServiceUnavailable);
            yield break;
        }

        // Let the player sign in there
        var secret = SignInSecret.Generate();
        var serverName = GameServer.VerifiedName;
        var returnPath = SignInSecret.GetRedirectPath(serverName, serviceKind);
        var listener = _redirectListener = new(returnPath, secret.OAuthState, UiText.BackToGame, Timeout);
        if (!App.OpenLink(secret.GetSignInPage(servicePage, clientId, listener.Address, serverName).AbsoluteUri))
        {
            listener.Dispose();
            Fail(SystemMessages.NoBrowser);
            yield break;
        }
        yield return Wait.ForOperation(listener);
        var isSignInConfirmed = listener.Code != "";
        if (!isSignInConfirmed)
        {
            var hasTimedOut = listener.Error == BrowserRedirectListener.TimeoutError;
            Fail(hasTimedOut ? SystemMessages.BrowserTimedOut : SystemMessages.SignInNotConfirmed);
            yield break;
        }

        // Let the game's server ask the service for confirmation
        string? confirmation = null; // stays null if there is no reply
        yield return Wait.ForOperation(requests.Send(Endpoints.ConfirmService, new()
        {
            { "acty", serviceKind },
            { "sid", LinkedAccount.EncodeAccountId(account.Kind, secret.Text) },
            { "code", listener.Code },
            { "secret", secret.Text },
            { "port", listener.Port },
            { "server", serverName },
        }, reply => confirmation = reply));
        if (confirmation == null) Fail(SystemMessages.ServiceUnavailable);
        else if (!confirmation.StartsWith(Replies.True, StringComparison.Ordinal)) Fail(SystemMessages.SignInNotConfirmed);
        else
        {
            account.UserId = secret.Text;
            account.UserName = confirmation[Replies.True.Length..].Trim();
            onFinished(new(IsSignedIn: true));
        }

        void Fail(Phrase reason) => onFinished(new(IsSignedIn: false, reason));
    }
}

/// <summary>A third-party account that the player uses to sign in.</summary>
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
