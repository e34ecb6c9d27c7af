namespace Fenwaith.Tests;

/// <summary>A server's clock that only a test moves, so that results don't depend on the machine's speed.</summary>
internal sealed class ManualClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(60);

    /// <summary>Simulates a change of the system clock, which doesn't affect measured time.</summary>
    public TimeSpan Correction { get; set; }

    public override DateTimeOffset GetUtcNow() => Now + Correction;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => Now.Ticks;
}
