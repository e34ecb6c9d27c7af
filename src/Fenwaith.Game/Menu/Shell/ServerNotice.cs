namespace Fenwaith.Game;

/// <summary>Tells the player if nothing can be saved, or if they have been offline for several seconds.</summary>
public sealed class ServerNotice : Component
{
    private const double ShowDelaySeconds = 8;

    private double _lastOnlineTime = Clock.Now;

    public required Node MessageNode { get; init; }
    public required Label Text { get; init; }

    public override void OnFrame()
    {
        if (ChatManager.Instance is not { } chatManager || !chatManager.IsOffline && UserAccount.Instance.IsLogin)
            _lastOnlineTime = Clock.Now;
        var hasFailedWrites = Files.HasFailedWrites;
        var isVisible = hasFailedWrites || Clock.Now - _lastOnlineTime > ShowDelaySeconds;
        if (MessageNode.IsOn != isVisible) MessageNode.IsOn = isVisible;
        if (isVisible) Text.Text = hasFailedWrites ? UiText.NothingIsSaved : Reason;
    }

    private static Phrase Reason => UserAccount.Instance.loginState switch
    {
        LoginState.SignedInElsewhere => SystemMessages.PlayingElsewhere.Title,
        LoginState.PasswordChanged => SystemMessages.PasswordChanged.Title,
        LoginState.Banned => SystemMessages.IsBanned.Title,
        LoginState.VersionTooOld => SystemMessages.GameOutdated.Title,
        _ => BackEndManager.Session.IsServerTrusted ? UiText.ServerUnreachable : UiText.ServerNotTrusted,
    };
}
