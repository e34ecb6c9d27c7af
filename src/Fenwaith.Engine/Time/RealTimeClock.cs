using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Measures real time and the time of day. In tests, both only advance with the frames.</summary>
internal sealed class RealTimeClock
{
    private WallClock _wallClock = new(DateTime.Now, now: 0);
    private long? _lastTimestamp; // system timestamp of the last measurement, or null while a test controls the clock

    public double Now { get; private set; }
    public double Delta { get; private set; }

    public DateTime Local { get => _wallClock.GetLocalTime(Now); set => _wallClock = new(value, Now); }

    public DateTime Utc => _wallClock.GetUtcTime(Now);
    public bool FollowsSystem => _lastTimestamp != null;

    public void FollowSystem() => _lastTimestamp = Stopwatch.GetTimestamp();

    /// <param name="testSeconds">Seconds that pass in this frame if the clock doesn't follow the system.</param>
    public void BeginFrame(double testSeconds)
    {
        Delta = FollowsSystem ? MeasureElapsedSeconds() : testSeconds;
        Now += Delta;
        if (FollowsSystem) _wallClock.SyncWithSystem(Now);
    }

    /// <summary>Counts the time spent loading a scene in <see cref="Now"/>, but not in the next frame's <see cref="Delta"/>.</summary>
    public void SkipLoadingTime() => Now += MeasureElapsedSeconds();

    private double MeasureElapsedSeconds()
    {
        if (_lastTimestamp is not { } previousTimestamp) return 0;
        var timestamp = Stopwatch.GetTimestamp();
        _lastTimestamp = timestamp;
        return Stopwatch.GetElapsedTime(previousTimestamp, timestamp).TotalSeconds;
    }
}

/// <summary>The date and the time of day. It follows the system clock, but never backwards, which would extend timers.</summary>
/// <remarks>All real times are in seconds since the game started.</remarks>
/// <param name="localTime">The local time now.</param>
/// <param name="now">The real time now.</param>
internal sealed class WallClock(DateTime localTime, double now)
{
    private DateTime _localTime = localTime, _utcTime = localTime.ToUniversalTime();
    private double _syncedAt = now; // the real time to which the two fields above belong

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
