namespace Fenwaith.Game;

/// <summary>Says in one line what does not work while the player isn't signed in, and why. Most troubles are over before anybody would have read of them.</summary>
public sealed class ServerNotice : Component
{
    private const double SecondsOfPatience = 8;

    /// <summary>The node with the line.</summary>
    public required Node Line { get; init; }
    public required Label Text { get; init; }

    private double _since;

    public override void Frame()
    {
        if (ChatManager.Instance is not { } room || !room.IsAlone && UserAccount.Instance.IsLogin) _since = Clock.Now;
        var isOn = Clock.Now - _since > SecondsOfPatience;
        if (Line.IsOn != isOn) Line.IsOn = isOn;
        if (isOn) Text.Text = Reason;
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
