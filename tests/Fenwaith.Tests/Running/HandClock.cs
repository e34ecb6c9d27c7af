namespace Fenwaith.Tests;

/// <summary>The time of a server: it stands still until a test moves it, however slow the machine is.</summary>
internal sealed class HandClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(60);

    /// <summary>By how much somebody has set its calendar forward.</summary>
    public TimeSpan Correction { get; set; }

    public override DateTimeOffset GetUtcNow() => Now + Correction;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => Now.Ticks;
}
