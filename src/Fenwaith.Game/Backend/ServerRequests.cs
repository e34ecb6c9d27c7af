namespace Fenwaith.Game;

/// <summary>Sends the requests of one scene, whose end cancels them, and remembers those that must not get lost.</summary>
internal sealed class ServerRequests(Component scene, ServerSession session)
{
    private const double RateLimitRetrySeconds = 3;
    private const int MaxAttempts = 5;

    private readonly List<PendingRequest> _pendingRequests = [];

    /// <summary>Raised when the server's copy of the profile contains changes that this machine lacks.</summary>
    public event Action? ProfileOutdated;

    /// <summary>Raised when the server no longer accepts requests from this machine.</summary>
    public event Action? SenderRefused;

    /// <summary>Raised when a previously trusted server can no longer prove its identity.</summary>
    public event Action? TrustLost;

    /// <summary>Whether the player is switching accounts or changing the password. Meanwhile, no other such change may start.</summary>
    public bool IsAccountChanging { get; private set; }

    public void BeginAccountChange() => IsAccountChanging = true;
    public void EndAccountChange() => IsAccountChanging = false;

    /// <summary>Sends a request. Does nothing without a server, or if the request needs an account and the player has none.</summary>
    /// <remarks>In these cases, or if the player signs in again before the reply arrives, none of the callbacks is called.</remarks>
    /// <param name="form">Fields that only this request has, or whose values differ from the usual ones.</param>
    /// <param name="retryType">What to send later if this request gets lost.</param>
    /// <param name="onRateLimited">Called if the server's rate limit is exceeded. If null, the request is retried instead.</param>
    /// <returns>A routine that ends after the reply has been handled.</returns>
    public Routine Send(
        Endpoint endpoint, RequestForm form, Action<string>? onReply = null, Action? onFailure = null,
        RetryableRequest retryType = RetryableRequest.None, Action? onRateLimited = null) =>
        Begin(SendWithRetries(endpoint, form, new(onReply, onFailure, onRateLimited, retryType)));

    private IEnumerator<Wait> SendWithRetries(Endpoint endpoint, RequestForm form, ResultHandling handling)
    {
        var needsAccount = endpoint.NeedsSender;
        // Changes made before the first sign-in need no request, because the first upload of the profile includes them.
        var isAccountMissing = needsAccount && !session.HasAccount;
        if (!GameServer.HasBackEnd || isAccountMissing) yield break;

        var pendingRequest = new PendingRequest(endpoint, session.CurrentSignIn);
        _pendingRequests.Add(pendingRequest);

        // The first request starts the server in this process. That has to wait until the first frame has been drawn.
        if (!session.IsSignedIn) yield return Wait.UntilDrawn();
        while (!GameServer.TryPrepareAddress()) yield return Wait.ForFrames(1);

        var deviceNameWhenSent = session.DeviceName;
        var maxAttempts = handling.OnRateLimited == null ? MaxAttempts : 1;
        HttpRequest request;
        for (var attempt = 1; ; attempt++)
        {
            if (HasSignedInAgain()) yield break;
            request = session.RequestSender.Post(endpoint, form);
            yield return Wait.ForOperation(request);
            if (!request.IsRateLimited || attempt == maxAttempts) break;
            yield return Wait.ForSeconds(RateLimitRetrySeconds);
        }
        if (HasSignedInAgain()) yield break;

        _pendingRequests.Remove(pendingRequest);
        CheckServerTrust(request);
        if (request.IsRateLimited && handling.OnRateLimited != null) handling.OnRateLimited();
        else if (request.Error != "") HandleFailure(endpoint, request.Error, handling);
        else HandleReply(request.Text, deviceNameWhenSent, handling);

        // Nothing more is done in that case, because the reply would be about another account.
        bool HasSignedInAgain() => needsAccount && pendingRequest.SignIn != session.CurrentSignIn;
    }

    private void HandleFailure(Endpoint endpoint, string error, ResultHandling handling)
    {
        Log.Error($"{endpoint.FileName} error:{error}");
        session.UnsentData.AddLostRequest(handling.RetryType);
        handling.OnFailure?.Invoke();
    }

    private void HandleReply(string reply, string deviceNameWhenSent, ResultHandling handling)
    {
        // Each comparison of profiles gives the device a new name.
        var hasComparedSince = deviceNameWhenSent != session.DeviceName;
        if (reply == Replies.ProfileOutdated && !hasComparedSince)
        {
            session.UnsentData.MarkProfileUnsent();
            ProfileOutdated?.Invoke();
        }
        if (reply == Replies.WrongSender) ReportRefusedSender();
        handling.OnReply?.Invoke(reply.Trim());
    }

    private void CheckServerTrust(HttpRequest request)
    {
        var hasLostTrust = request.HasUntrustedCertificate && session.IsServerTrusted;
        session.IsServerTrusted = !request.HasUntrustedCertificate;
        if (hasLostTrust) TrustLost?.Invoke();
    }

    public bool IsPending(Endpoint endpoint) => _pendingRequests.Contains(new(endpoint, session.CurrentSignIn));

    public Routine Begin(IEnumerator<Wait> steps) => scene.Begin(steps);
    public Routine RunAfter(double seconds, Action action) => scene.RunAfter(seconds, action);

    public void ReportRefusedSender() => SenderRefused?.Invoke();

    /// <summary>Writes a message to the log. If enabled on this machine, also sends it to the developers.</summary>
    public void WriteLog(string message)
    {
        Log.Info(message);
        var isLogRequested = Preferences.GetInteger("devlog") == 1; // set by the server
        if (DebugOptions.LogsPrices && isLogRequested) SendLog(message);
    }

    /// <summary>Sends a log message to the developers, so that they can diagnose a problem on this machine.</summary>
    public void SendLog(string message) => Send(Endpoints.BackEndLog, new() { { "msg", message } });

    /// <param name="SignIn">The sign-in for which the request was sent. Others don't wait for it.</param>
    private sealed record PendingRequest(Endpoint Endpoint, SignInId SignIn);

    /// <summary>What to do when a request has ended. See <see cref="Send"/>.</summary>
    private sealed record ResultHandling(
        Action<string>? OnReply, Action? OnFailure, Action? OnRateLimited, RetryableRequest RetryType);
}
