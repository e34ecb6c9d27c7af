namespace Fenwaith.Game;

/// <summary>
/// Says in one line that nothing is saved, or else what does not work while the player isn't signed in, and why.
/// Most troubles with a server are over before anybody would have read of them.
/// </summary>
public sealed class ServerNotice : Component
{
    private const double SecondsOfPatience = 8;

    /// <summary>The node with the line.</summary>
    public required Node Line { get; init; }
    public required Label Text { get; init; }

    private double _since = Clock.Now;

    public override void Frame()
    {
        if (ChatManager.Instance is not { } room || !room.IsAlone && UserAccount.Instance.IsLogin) _since = Clock.Now;
        var isRefused = Files.AreRefused;
        var isOn = isRefused || Clock.Now - _since > SecondsOfPatience;
        if (Line.IsOn != isOn) Line.IsOn = isOn;
        if (isOn) Text.Text = isRefused ? Words.NothingIsSaved : Reason;
    }

    private static Phrase Reason => UserAccount.Instance.loginState switch
    {
        LoginState.Elsewhere => SystemMessages.PlaysElsewhere.Title,
        LoginState.NewPassword => SystemMessages.NewPassword.Title,
        LoginState.CheaterEnd => SystemMessages.IsBanned.Title,
        LoginState.VersionEnd => SystemMessages.Outdated.Title,
        _ => BackEndManager.IsServerTrusted ? Words.ServerIsAway : Words.ServerIsUnknown,
    };
}
