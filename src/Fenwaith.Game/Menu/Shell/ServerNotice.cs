namespace Fenwaith.Game;

/// <summary>
/// Tells the player if their progress can't be saved or if they aren't signed in. Connection problems are only shown after several seconds,
/// because most of them are over by then.
/// </summary>
public sealed class ServerNotice : Component
{
    private const double ShowDelaySeconds = 8;

    /// <summary>The node that contains the message. Hidden while there is nothing to report.</summary>
    public required Node Line { get; init; }
    public required Label Text { get; init; }

    private double _offlineSince = Clock.Now;

    public override void Frame()
    {
        if (ChatManager.Instance is not { } room || !room.IsOffline && UserAccount.Instance.IsLogin)
            _offlineSince = Clock.Now;
        var isRefused = Files.HasFailedWrites;
        var isOn = isRefused || Clock.Now - _offlineSince > ShowDelaySeconds;
        if (Line.IsOn != isOn) Line.IsOn = isOn;
        if (isOn) Text.Text = isRefused ? Words.NothingIsSaved : Reason;
    }

    private static Phrase Reason => UserAccount.Instance.loginState switch
    {
        LoginState.Elsewhere => SystemMessages.PlaysElsewhere.Title,
        LoginState.NewPassword => SystemMessages.NewPassword.Title,
        LoginState.CheaterEnd => SystemMessages.IsBanned.Title,
        LoginState.VersionEnd => SystemMessages.Outdated.Title,
        _ => BackEndManager.IsServerTrusted ? Words.ServerUnreachable : Words.ServerNotTrusted,
    };
}
