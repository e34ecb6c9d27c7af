namespace Fenwaith.Net;

/// <summary>Estimates the server's clock, which all clients share, and decides when pings are due.</summary>
internal sealed class SharedClock
{
    private const double PingIntervalSeconds = 1;

    /// <summary>The first pings of a connection follow each other faster, because the clock is needed soon.</summary>
    private const double FirstPingIntervalSeconds = 0.2;
    private const int FirstPingCount = 5;

    /// <summary>How much faster or slower the clock may run during a correction, as a fraction.</summary>
    private const double MaxCorrectionRate = 0.1;

    /// <summary>If a new connection's server differs by more than this, the client's clock jumps.</summary>
    private const double JumpThresholdSeconds = 1;
    private const int MaxSamples = 8; // the estimate is based on this many of the latest pings

    private readonly Queue<(double RoundTrip, double Offset)> _samples = new(MaxSamples);
    private double _offset; // shared time minus local time, as it is in use
    private double _targetOffset; // the latest estimate, which the offset in use approaches gradually
    private double _now, _medianRoundTrip;
    private OffsetSource _offsetSource;
    private double _nextPingTime;
    private int _pingCount;

    private enum OffsetSource { None, EarlierConnection, CurrentConnection }

    /// <summary>Converts a local time, which needn't be the current one, to seconds on the shared clock.</summary>
    public double ToSharedTime(double now) => now + _offset;

    /// <summary>Median of the last round-trip times. Unlike an average, it isn't affected by a short lag.</summary>
    public int PingMilliseconds => (int)Math.Round(_medianRoundTrip * 1000);

    public void Advance(double now)
    {
        var maxCorrection = MaxCorrectionRate * (now - _now);
        _offset += Math.Clamp(_targetOffset - _offset, -maxCorrection, maxCorrection);
        _now = now;
    }

    /// <summary>Discards the samples, because the next connection may lead to another server.</summary>
    public void BeginConnection()
    {
        _samples.Clear();
        _pingCount = 0;
        _nextPingTime = _now;
        if (_offsetSource == OffsetSource.CurrentConnection) _offsetSource = OffsetSource.EarlierConnection;
    }

    /// <summary>Returns whether a ping is due, which the caller then has to send.</summary>
    public bool TryBeginPing()
    {
        if (_now < _nextPingTime) return false;
        _nextPingTime = _now + (_pingCount < FirstPingCount ? FirstPingIntervalSeconds : PingIntervalSeconds);
        _pingCount++;
        return true;
    }

    /// <summary>Improves the estimate with the times of a message to the server and of its reply.</summary>
    public void AddSample(double sentAt, double receivedAt, double serverTime)
    {
        var roundTrip = Math.Max(receivedAt - sentAt, 0);
        var localTimeAtServer = (sentAt + receivedAt) / 2; // if both ways took the same time
        if (_samples.Count == MaxSamples) _samples.Dequeue();
        _samples.Enqueue((roundTrip, serverTime - localTimeAtServer));

        _medianRoundTrip = _samples.Select(static sample => sample.RoundTrip).Order().ElementAt(_samples.Count / 2);
        // The sample with the shortest round trip is the most accurate, because its delay can't differ much between the
        // two directions.
        _targetOffset = _samples.MinBy(static sample => sample.RoundTrip).Offset;

        var mustJump = _offsetSource switch
        {
            OffsetSource.None => true,
            OffsetSource.EarlierConnection => Math.Abs(_targetOffset - _offset) > JumpThresholdSeconds,
            _ => false,
        };
        if (mustJump) _offset = _targetOffset;
        _offsetSource = OffsetSource.CurrentConnection;
    }
}
