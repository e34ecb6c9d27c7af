namespace Fenwaith.Game;

/// <summary>
/// Sends sign-in requests. Signing in for the first time takes two: one with a password, after which the server issues a secret for this
/// machine, and one with that secret. Later, the second one is enough.
/// </summary>
internal sealed class SignInRequests(ServerRequests requests, ServerSession session)
{
    /// <summary>Requests a new secret for this machine. If the password is right, the reply is a <see cref="SignInReply"/>.</summary>
    /// <param name="password">The password, or this machine's current secret.</param>
    /// <param name="onRateLimited">Called after too many attempts. If null, the request is repeated instead.</param>
    public void RequestSecret(string nick, string password, Action<string> onReply, Action onFailure, Action? onRateLimited = null) =>
        Send(new() { { "ni", nick }, { "psw", password } }, onReply, onFailure, onRateLimited);

    /// <summary>Requests a new secret for the account that a third-party account is linked to.</summary>
    public void RequestSecret(LinkedAccount link, Action<string> onReply, Action onFailure) =>
        requests.Send(Endpoints.LogIn, new() { { "ni", "" }, { "acty", (int)link.Kind }, { "sid", link.Id } }, onReply, onFailure);

    /// <summary>Signs in with this machine's secret, of which only the public id is sent. The reply is OK or a reason.</summary>
    public void UseSecret(Action<string> onReply, Action? onFailure = null) =>
        Send(new() { { "ni", session.AccountName }, { "sid", session.AccountId } }, onReply, onFailure);

    private void Send(RequestForm form, Action<string> onReply, Action? onFailure, Action? onRateLimited = null)
    {
        form.Add("sys", Environment.OSVersion.VersionString);
        form.Add("gpu", Device.GraphicsName);
        requests.Send(Endpoints.LogIn, form, onReply, onFailure, onRateLimited: onRateLimited);
    }
}

/// <summary>The reply to a sign-in with a password: the exact name, a new secret for this machine, and the mail address.</summary>
internal sealed record SignInReply(string Nick, string Secret, string EmailAddress)
{
    public static SignInReply? Read(string reply)
    {
        if (reply.Split(' ') is not [Replies.Info, var nick, var secret, .. var optionalFields]) return null;
        return DeviceSecret.Parse(secret) == null ? null : new(nick, secret, optionalFields is [var mail] ? mail : "");
    }
}
