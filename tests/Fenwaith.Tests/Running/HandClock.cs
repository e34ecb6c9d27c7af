namespace Fenwaith.Tests;

/// <summary>The time of a server: it stands still until a test moves it, however slow the machine is.</summary>
internal sealed class HandClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = DateTimeOffset.UnixEpoch.AddYears(60);
    public override DateTimeOffset GetUtcNow() => Now;
}
