namespace Fenwaith.Game;

/// <summary>Signs the player in on an external service's web page, which redirects the browser to this machine with a code.</summary>
internal sealed class BrowserSignIn(ServerRequests requests)
{
    private Routine? _attempt;
    private BrowserRedirectListener? _redirectListener;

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
        string? pageReply = null; // stays null if the server doesn't answer
        yield return Wait.ForOperation(RequestPage(account.Kind, reply => pageReply = reply));
        if (SignInPage.Read(pageReply ?? "") is not { } page)
        {
            Fail(SystemMessages.ServiceUnavailable);
            yield break;
        }

        var secret = SignInSecret.Generate();
        var serverName = GameServer.VerifiedName;
        var returnPath = SignInSecret.GetRedirectPath(serverName, (int)account.Kind);
        var listener = _redirectListener = new(returnPath, secret.OAuthState, UiText.BackToGame, Timeout);
        var pageAddress = secret.GetSignInPage(page.Address, page.ClientId, listener.Address, serverName);
        if (!App.OpenLink(pageAddress.AbsoluteUri))
        {
            listener.Dispose();
            Fail(SystemMessages.NoBrowser);
            yield break;
        }

        yield return Wait.ForOperation(listener);
        if (listener.Code == "")
        {
            var hasTimedOut = listener.Error == BrowserRedirectListener.TimeoutError;
            Fail(hasTimedOut ? SystemMessages.BrowserTimedOut : SystemMessages.SignInNotConfirmed);
            yield break;
        }

        string? confirmation = null; // stays null if the server doesn't answer
        yield return Wait.ForOperation(RequestConfirmation(account.Kind, secret, serverName, listener, reply => confirmation = reply));
        if (confirmation == null) Fail(SystemMessages.ServiceUnavailable);
        else if (!confirmation.StartsWith(Replies.True, StringComparison.Ordinal)) Fail(SystemMessages.SignInNotConfirmed);
        else
        {
            account.UserId = secret.Text; // the server recognises the confirmed sign-in by this secret
            account.UserName = confirmation[Replies.True.Length..].Trim();
            onFinished(new(IsSignedIn: true));
        }

        void Fail(Phrase reason) => onFinished(new(IsSignedIn: false, reason));
    }

    /// <summary>Asks the game's server for the address of the service's page.</summary>
    private Routine RequestPage(SocialId service, Action<string> onReply) =>
        requests.Send(Endpoints.GetService, new() { { AccountFields.ServiceKind, (int)service } }, onReply);

    /// <summary>Asks the game's server to check the code with the service.</summary>
    private Routine RequestConfirmation(
        SocialId service, SignInSecret secret, string serverName, BrowserRedirectListener listener, Action<string> onReply) =>
        requests.Send(Endpoints.ConfirmService, new()
        {
            { AccountFields.ServiceKind, (int)service },
            { AccountFields.SignInId, LinkedAccount.EncodeAccountId(service, secret.Text) },
            { "code", listener.Code },
            { "secret", secret.Text },
            { "port", listener.Port },
            { "server", serverName },
        }, onReply);

    /// <param name="ClientId">Id under which the game's server is registered with the service.</param>
    private sealed record SignInPage(Uri Address, string ClientId)
    {
        /// <returns>The service's page, or null if the game's server hasn't sent a valid one.</returns>
        public static SignInPage? Read(string reply)
        {
            var fields = reply.Split(' ');
            if (fields.Length != 2 || !Uri.TryCreate(fields[0], UriKind.Absolute, out var address)) return null;
            return new(address, ClientId: fields[1]);
        }
    }
}
