namespace Fenwaith.Engine;

/// <summary>The date and the time of day. It follows the system clock, but never backwards, which would extend timers.</summary>
/// <param name="localTime">The local time at the given real time.</param>
internal sealed class WallClock(DateTime localTime, double realTime)
{
    private DateTime _localTime = localTime, _utcTime = localTime.ToUniversalTime();
    private double _syncedAt = realTime;

    /// <param name="realTime">Seconds since the game started.</param>
    public DateTime GetLocalTime(double realTime) => _localTime.AddSeconds(realTime - _syncedAt);
    public DateTime GetUtcTime(double realTime) => _utcTime.AddSeconds(realTime - _syncedAt);

    public void SyncWithSystem(double realTime)
    {
        var (systemLocalTime, systemUtcTime) = (DateTime.Now, DateTime.UtcNow);
        var (ownLocalTime, ownUtcTime) = (GetLocalTime(realTime), GetUtcTime(realTime));
        _localTime = systemLocalTime > ownLocalTime ? systemLocalTime : ownLocalTime;
        _utcTime = systemUtcTime > ownUtcTime ? systemUtcTime : ownUtcTime;
        _syncedAt = realTime;
    }
}
