namespace Fenwaith.Game;

/// <summary>A dot whose colour shows the ping. After three very high pings, the lobby may look for other slow players.</summary>
public sealed partial class PingController : Component
{
    private const double MeasureIntervalSeconds = 1;
    private const int MaxVerySlowCount = 3;

    // Pings in milliseconds
    private const int MaxGoodPing = 80, MinBadPing = 150, MinVerySlowPing = 300;

    private static readonly Color _goodColor = 0x5FD9A4, _mediocreColor = 0xFFB938, _badColor = 0xFF5F52;

    private readonly NetworkSession _network = GameNetwork.Session;
    private double _lastMeasureTime;
    private int _verySlowCount;

    public required Widget Dot { get; init; }

    /// <summary>Tells the player that they will meet others with a slow connection.</summary>
    public required Node SlowPlayersText { get; init; }

    /// <summary>Called once if the connection is slow. Returns whether the lobby now looks for others like that.</summary>
    public required Func<bool> FindSlowPlayers { get; init; }

    public override void OnStarted()
    {
        SlowPlayersText.IsOn = false;
        MeasurePing();
    }

    public override void OnFrame()
    {
        if (Clock.Now - _lastMeasureTime > MeasureIntervalSeconds) MeasurePing();
    }

    private void MeasurePing()
    {
        _lastMeasureTime = Clock.Now;
        var isInRoom = _network.Room != null;
        Dot.Node.IsOn = isInRoom;
        if (!isInRoom) return;
        var ping = _network.Client.PingMilliseconds;
        Dot.Color = GetColor(ping);
        if (ping < MinVerySlowPing) return;
        _verySlowCount++;
        if (_verySlowCount == MaxVerySlowCount && FindSlowPlayers()) SlowPlayersText.IsOn = true;
    }

    private static Color GetColor(int ping)
    {
        if (ping <= MaxGoodPing) return _goodColor;
        return ping < MinBadPing ? _mediocreColor : _badColor;
    }
}
