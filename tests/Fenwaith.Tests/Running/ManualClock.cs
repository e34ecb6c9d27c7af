namespace Fenwaith.Tests;

/// <summary>A server clock that only moves when a test tells it to, so that results don't depend on the machine's speed.</summary>
internal sealed class ManualClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(60);

    /// <summary>Simulates a change to the system clock, which doesn't affect elapsed time.</summary>
    public TimeSpan SystemClockOffset { get; set; }

    public override DateTimeOffset GetUtcNow() => Now + SystemClockOffset;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => Now.Ticks;
}
