namespace Fenwaith.Net;

/// <summary>Estimates the server's clock from the timestamps in its ping replies.</summary>
internal sealed class SharedClock
{
    /// <summary>How much faster or slower than real time the clock may run during a correction, as a fraction.</summary>
    private const double Correction = 0.1;
    private const double JumpSeconds = 1;
    private const int MaxSamples = 8;

    private readonly Queue<(double RoundTrip, double Offset)> _samples = new(MaxSamples);
    private double _offset, _targetOffset, _now, _roundTrip;
    private bool _hasTime, _isNewConnection;

    /// <summary>Converts a local time to seconds on the server's clock.</summary>
    /// <param name="now">Seconds on the caller's clock.</param>
    public double TimeAt(double now) => now + _offset;

    /// <summary>Median of the last round-trip times. Unlike an average, it isn't affected by a short lag.</summary>
    public int PingMilliseconds => (int)Math.Round(_roundTrip * 1000);

    public void Advance(double now)
    {
        var most = Correction * (now - _now);
        _offset += Math.Clamp(_targetOffset - _offset, -most, most);
        _now = now;
    }

    /// <summary>Discards the samples, because the next connection may lead to another server.</summary>
    public void BeginConnection()
    {
        _samples.Clear();
        _isNewConnection = true;
    }

    public void AddSample(double sent, double received, double serverTime)
    {
        var roundTrip = Math.Max(received - sent, 0);
        if (_samples.Count == MaxSamples) _samples.Dequeue();
        _samples.Enqueue((roundTrip, serverTime - (sent + received) / 2));
        _roundTrip = _samples.Select(static sample => sample.RoundTrip).Order().ElementAt(_samples.Count / 2);
        // The sample with the shortest round trip is the most accurate, because its delay can't differ much between the two directions.
        _targetOffset = _samples.MinBy(static sample => sample.RoundTrip).Offset;
        if (!_hasTime || _isNewConnection && Math.Abs(_targetOffset - _offset) > JumpSeconds) _offset = _targetOffset;
        (_hasTime, _isNewConnection) = (true, false);
    }
}
