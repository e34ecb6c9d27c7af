namespace Fenwaith.Game;

/// <summary>Measures how long a weapon has been firing, and for how long it can continue until it has to reload.</summary>
public sealed class BurstTimer
{
    private double? _startTime; // when the current burst started, or null between bursts
    private float _secondsLeft; // for which the weapon can still fire. Slightly negative after the last shot

    /// <summary>Whether the weapon fires continuously until it has to reload. Other weapons reload after each shot.</summary>
    public bool IsContinuous { get; set; }

    public float MaxSeconds { get; set; } = 5; // until the weapon has to reload

    /// <summary>Shortest time between the starts of two bursts, in seconds. Doesn't apply to rotating barrels.</summary>
    public float MinSeconds { get; set; } = 1;

    public bool IsRunning => _startTime != null;
    public float SecondsLeft => Math.Clamp(_secondsLeft, 0, MaxSeconds);

    /// <summary>Whether the current burst has lasted long enough to end.</summary>
    public bool CanEnd => Clock.Now >= _startTime + MinSeconds;

    public void Refill() => _secondsLeft = MaxSeconds;
    public void Start(double time) => _startTime = time;

    /// <summary>Subtracts the time that a shot takes.</summary>
    /// <returns>Whether the weapon now has to reload.</returns>
    public bool TakeShot(float seconds)
    {
        _secondsLeft -= seconds;
        return _secondsLeft <= 0;
    }

    public void Reload()
    {
        Refill();
        _startTime = null;
    }

    /// <summary>Ends the burst, and rounds the remaining firing time to whole bursts.</summary>
    /// <param name="nextShotTime">Time at which the next shot would have been due.</param>
    public void End(double nextShotTime)
    {
        _startTime = null;
        if (MinSeconds <= 0) return;
        // The last shot has already subtracted the time until the next one, so the unused part of it is added back.
        var remainingSeconds = _secondsLeft + (float)Math.Max(nextShotTime - Clock.Now, 0);
        var burstCount = MathF.Ceiling(remainingSeconds / MinSeconds - 0.5f);
        _secondsLeft = burstCount * MinSeconds;
    }
}
