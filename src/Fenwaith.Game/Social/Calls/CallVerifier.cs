namespace Fenwaith.Game;

/// <summary>
/// Checks that a lobby call is genuine: the caller's game must have left a notification on the server. Ignores the call if there are too
/// many.
/// </summary>
internal sealed class CallVerifier(Messenger messenger, CallLimiter limiter)
{
    /// <param name="onVerified">Called with the text of the notification.</param>
    public void Verify(string caller, string notificationCode, Action<string> onVerified) => limiter.RunNowOrSkip(
        LimitedRequest.CreateVerification(notificationCode),
        () => messenger.Server?.Players.FetchInvitation(caller, notificationCode, onVerified),
        caller);
}
