namespace Fenwaith.Game;

/// <summary>Checks that a lobby call is genuine: the caller must have left a notification on the server.</summary>
internal sealed class CallVerifier(Messenger messenger, CallLimiter limiter)
{
    /// <param name="onVerified">Called with the text of the notification.</param>
    public void Verify(string caller, string notificationCode, Action<string> onVerified) => limiter.RunNowOrSkip(
        LimitedRequest.CreateVerification(notificationCode),
        () => messenger.Server?.Inbox.FetchInvitation(caller, notificationCode, onVerified),
        caller);
}
