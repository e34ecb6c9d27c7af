namespace Fenwaith.Game;

/// <summary>Sends sign-in requests: first with a password, for which the server issues a secret, and then with that secret.</summary>
internal sealed class SignInRequests(ServerRequests requests, ServerSession session)
{
    /// <summary>Requests a new secret for this machine. If the password is right, the reply is a <see cref="SignInReply"/>.</summary>
    /// <param name="password">The password, or this machine's current secret.</param>
    /// <param name="onRateLimited">Called after too many attempts. If null, the request is repeated instead.</param>
    public void RequestSecret(string nick, string password, Action<string> onReply, Action onFailure, Action? onRateLimited = null) =>
        Send(new() { { AccountFields.Nick, nick }, { AccountFields.Password, password } }, onReply, onFailure, onRateLimited);

    public void RequestSecret(LinkedAccount link, Action<string> onReply, Action onFailure)
    {
        RequestForm form = new()
        {
            { AccountFields.Nick, "" }, { AccountFields.ServiceKind, (int)link.Kind }, { AccountFields.SignInId, link.Id },
        };
        requests.Send(Endpoints.LogIn, form, onReply, onFailure);
    }

    /// <summary>Signs in with this machine's secret, of which only the public id is sent. The reply is OK or a reason.</summary>
    public void UseSecret(Action<string> onReply, Action? onFailure = null) =>
        Send(new() { { AccountFields.Nick, session.AccountName }, { AccountFields.SignInId, session.AccountId } }, onReply, onFailure);

    private void Send(RequestForm form, Action<string> onReply, Action? onFailure, Action? onRateLimited = null)
    {
        form.Add("sys", Environment.OSVersion.VersionString);
        form.Add("gpu", Device.Identity.GraphicsName);
        requests.Send(Endpoints.LogIn, form, onReply, onFailure, onRateLimited: onRateLimited);
    }
}

/// <summary>The reply to a sign-in with a password: the exact name, a new secret for this machine, and the mail address.</summary>
internal sealed record SignInReply(string Nick, string Secret, string EmailAddress)
{
    /// <returns>The reply, or null if it tells why the player couldn't sign in.</returns>
    public static SignInReply? Read(string reply)
    {
        var fields = reply.Split(' ');
        if (fields is not [Replies.Info, var nick, var secret, ..] || DeviceSecret.Parse(secret) == null) return null;
        return new(nick, secret, EmailAddress: fields.Length == 4 ? fields[3] : "");
    }
}
