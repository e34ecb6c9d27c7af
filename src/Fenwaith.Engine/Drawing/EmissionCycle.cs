namespace Fenwaith.Engine;

/// <summary>Determines when an <see cref="Emitter"/> emits how many particles. Times are in seconds.</summary>
/// <remarks>After the delay, there is one cycle, or an endless number of them if it loops.</remarks>
internal struct EmissionCycle()
{
    private double _elapsedSeconds; // seconds since the start of the current cycle, including the delay
    private double _particlesDue; // fraction of the next particle that is already due

    public float Delay;
    public float Duration = 1;
    public bool Loops;
    public float ParticlesPerSecond;

    /// <summary>Whether the cycles have begun and haven't ended.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Begins the first cycle.</summary>
    /// <returns>Whether a burst is due immediately.</returns>
    public bool Start()
    {
        IsRunning = true;
        _elapsedSeconds = _particlesDue = 0;
        return Delay <= 0;
    }

    public void Stop() => IsRunning = false;

    /// <returns>How many bursts are due, and how many single particles after them.</returns>
    public (int Bursts, int Particles) Advance(float seconds)
    {
        if (!IsRunning) return (0, 0);
        var wasDelayed = _elapsedSeconds < Delay;
        _elapsedSeconds += seconds;
        if (_elapsedSeconds < Delay) return (0, 0);
        var bursts = wasDelayed ? 1 : 0;
        var particles = TakeDueParticles(seconds);
        var hasCycleEnded = _elapsedSeconds >= Delay + Duration;
        if (hasCycleEnded && Loops)
        {
            _elapsedSeconds -= Duration; // without another delay
            if (ParticlesPerSecond == 0) bursts++;
        }
        else if (hasCycleEnded) IsRunning = false;
        return (bursts, particles);
    }

    private int TakeDueParticles(float seconds)
    {
        if (ParticlesPerSecond <= 0) return 0;
        _particlesDue += ParticlesPerSecond * Math.Min(seconds, _elapsedSeconds - Delay);
        var particles = (int)_particlesDue;
        _particlesDue -= particles;
        return particles;
    }
}
