using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Signs the player in to a third-party service. They do this in a browser, and the server asks the service for confirmation.
/// </summary>
internal sealed class BrowserSignIn(ServerRequests requests)
{
    private BrowserRedirectListener? _redirectListener;
    private ServiceAccount? _pendingAccount;

    /// <summary>Maximum time that the player has to sign in with the browser.</summary>
    public TimeSpan Timeout { get; set; } = TimeSpan.FromMinutes(5);

    /// <param name="onFinished">
    /// Called with the result and, if the sign-in failed, with a reason to show to the player. Not called if the player has cancelled it.
    /// </param>
    public void Start(ServiceAccount account, Action<bool, string> onFinished)
    {
        Cancel();
        _pendingAccount = account;
        requests.Start(Endpoints.GetService, new() { { "acty", (int)account.Kind } }, reply =>
        {
            if (_pendingAccount != account) return;
            if (reply.Split(' ') is [var pageAddress, var clientId] && Uri.TryCreate(pageAddress, UriKind.Absolute, out var servicePage))
                requests.Begin(WaitForBrowser(account, servicePage, clientId, Finish));
            else Finish(isSignedIn: false, SystemMessages.ServiceUnavailable);
        }, () => Finish(isSignedIn: false, SystemMessages.ServiceUnavailable));

        void Finish(bool isSignedIn, string reason)
        {
            if (_pendingAccount == account) onFinished(isSignedIn, reason);
        }
    }

    /// <summary>Stops waiting for the player to sign in with the browser.</summary>
    public void Cancel()
    {
        _pendingAccount = null;
        _redirectListener?.Dispose();
    }

    private IEnumerator<Wait> WaitForBrowser(ServiceAccount account, Uri servicePage, string clientId, Action<bool, string> onFinished)
    {
        var (secret, serverName) = (SignInSecret.Generate(), GameServer.VerifiedName);
        var returnPath = SignInSecret.GetRedirectPath(serverName, (int)account.Kind);
        var redirectListener = _redirectListener = new(returnPath, secret.OAuthState, UiText.BackToGame, Timeout);
        if (!App.OpenLink(secret.GetSignInPage(servicePage, clientId, redirectListener.Address, serverName).AbsoluteUri))
        {
            redirectListener.Dispose();
            onFinished(false, SystemMessages.NoBrowser);
            yield break;
        }
        yield return Wait.ForOperation(redirectListener);
        if (redirectListener.Code == "")
        {
            var hasTimedOut = redirectListener.Error == BrowserRedirectListener.TimeoutError;
            onFinished(false, hasTimedOut ? SystemMessages.BrowserTimedOut : SystemMessages.SignInNotConfirmed);
            yield break;
        }
        requests.Start(Endpoints.ConfirmService, new()
        {
            { "acty", (int)account.Kind }, { "sid", LinkedAccount.EncodeAccountId(account.Kind, secret.Text) },
            { "code", redirectListener.Code }, { "secret", secret.Text }, { "port", redirectListener.Port }, { "server", serverName },
        }, reply =>
        {
            var isConfirmed = reply.StartsWith(Replies.True, StringComparison.Ordinal);
            if (isConfirmed)
            {
                account.UserId = secret.Text;
                account.UserName = reply[Replies.True.Length..].Trim();
            }
            onFinished(isConfirmed, SystemMessages.SignInNotConfirmed);
        }, () => onFinished(false, SystemMessages.ServiceUnavailable));
    }
}
