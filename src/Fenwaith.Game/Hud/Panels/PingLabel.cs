namespace Fenwaith.Game;

/// <summary>Shows the round-trip time to the server.</summary>
public sealed class PingLabel : Component
{
    private const int MaxGoodPing = 80, MinBadPing = 150; // in milliseconds
    private const int Unknown = 0; // the ping without a connection

    private int? _shownPing;

    public required Label Label { get; init; }
    public required Color GoodColor { get; init; }
    public required Color MediumColor { get; init; }
    public required Color BadColor { get; init; }

    public override void OnStarted() => Begin(ShowRepeatedly());

    private IEnumerator<Wait> ShowRepeatedly()
    {
        while (true)
        {
            var ping = GameNetwork.Session.Client.PingMilliseconds;
            if (ping != _shownPing) Show(ping);
            yield return Wait.ForSeconds(1);
        }
    }

    private void Show(int ping)
    {
        _shownPing = ping;
        Label.Text = ping == Unknown ? "" : UiText.Milliseconds.Format(ping);
        Label.Color = ping switch
        {
            <= MaxGoodPing => GoodColor,
            < MinBadPing => MediumColor,
            _ => BadColor,
        };
    }
}
