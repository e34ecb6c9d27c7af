namespace Fenwaith.Game;

/// <summary>A stopwatch that uses the system clock, so it keeps running while the game is paused.</summary>
public sealed class Timer
{
    private long _startTicks;

    public bool IsStarted { get; set; }

    /// <summary>Seconds since the timer was started, or between start and stop if it has been stopped.</summary>
    public float Elapsed { get => IsStarted ? ToSeconds(Clock.Local.Ticks) : field; set; }

    public void Start()
    {
        _startTicks = Clock.Local.Ticks;
        IsStarted = true;
    }

    public void Stop()
    {
        Elapsed = IsStarted ? ToSeconds(Clock.Local.Ticks) : 0;
        IsStarted = false;
    }

    public void Reset()
    {
        _startTicks = 0;
        IsStarted = false;
        Elapsed = 0;
    }

    private float ToSeconds(long ticks) => (float)((double)(ticks - _startTicks) / TimeSpan.TicksPerSecond);
}
