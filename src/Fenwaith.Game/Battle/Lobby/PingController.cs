namespace Fenwaith.Game;

/// <summary>
/// A dot whose colour shows the ping. After three very high values, the lobby is asked to look for other players with a slow connection.
/// </summary>
public sealed class PingController : Component
{
    private const int BadPingsBeforeReport = 3;

    private double time_;
    private int countBadPing;

    public required Widget imageDot { get; init; }
    public required Node textBadPing { get; init; }

    /// <summary>Called once if the connection is slow. Returns whether <see cref="textBadPing"/> applies.</summary>
    public required Func<bool> SlowConnectionHandler { get; init; }

    /// <summary>Seconds between two measurements.</summary>
    public int PingDelayInSec { get; init; } = 1;

    public Color colorGoodPing { get; init; } = 0x5FD9A4;
    public Color colorNormalPing { get; init; } = 0xFFB938;
    public Color colorBadPing { get; init; } = 0xFF5F52;

    // Ping thresholds in milliseconds
    public int goodPinkTo { get; init; } = 80;
    public int badPingFrom { get; init; } = 150;
    public int stopPing { get; init; } = 300;

    public override void OnStarted()
    {
        textBadPing.IsOn = false;
        MeasurePing();
    }

    public override void OnFrame()
    {
        if (Clock.Now - time_ > PingDelayInSec) MeasurePing();
    }

    private void MeasurePing()
    {
        time_ = Clock.Now;
        imageDot.Node.IsOn = GameNetwork.Client.Room != null;
        if (imageDot.Node.IsOn) Show(GameNetwork.GetNetworkPing());
    }

    private void Show(int ping)
    {
        imageDot.Color = GetPingColor(ping);
        if (ping >= badPingFrom && ping >= stopPing && ++countBadPing == BadPingsBeforeReport && SlowConnectionHandler())
            textBadPing.IsOn = true;
    }

    private Color GetPingColor(int ping)
    {
        if (ping <= goodPinkTo) return colorGoodPing;
        return ping < badPingFrom ? colorNormalPing : colorBadPing;
    }
}
