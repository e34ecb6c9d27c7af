namespace Fenwaith.Game;

/// <summary>
/// Checks whether the positions that a vehicle's owner reports are plausible, given the speed of the fastest vehicle. A poor connection
/// holds reports back and then delivers several at once. The vehicle may then have been driving ever since the last earlier report.
/// </summary>
internal sealed class PositionValidator
{
    /// <summary>Speed in metres per second that no vehicle reaches, not even with all boosters.</summary>
    private const float MaxMetresPerSecond = 50;

    /// <summary>Seconds by which a report may arrive earlier than expected.</summary>
    private const float MaxEarlySeconds = 0.15f;

    /// <summary>Reports less than this many seconds apart were held back, and arrive in a burst.</summary>
    private const double BurstSeconds = 0.1;

    /// <summary>Longest silence before a burst, in seconds, during which the vehicle may have kept driving.</summary>
    private const double MaxSilenceSeconds = 6;

    // Metres by which a vehicle may seem to miss the teleport pad or the landing position, and seconds until it has to land
    private const float MaxMetresFromPad = 40, LandingRadius = 40, LandingSeconds = 5;

    // Real times, because other players keep driving while this game hangs
    private double _lastReportTime = double.NegativeInfinity;

    /// <summary>When the last report before the current burst arrived.</summary>
    private double _silenceStartTime = double.NegativeInfinity;

    /// <summary>The earliest time at which the fastest vehicle could have reached the last position.</summary>
    private double _earliestArrivalTime = double.NegativeInfinity;
    private ExpectedLanding? _expectedLanding;

    /// <summary>Where a vehicle that has used a teleport pad may appear next.</summary>
    private readonly record struct ExpectedLanding(Vector3 Position, double Deadline)
    {
        public bool Allows(Vector3 position) =>
            Clock.RealTime <= Deadline && Vector3.Distance(position, Position) <= LandingRadius;
    }

    /// <summary>Accepts a position that the vehicle can have reached. Call this once per report, because it measures the time.</summary>
    public bool TryAcceptReport(Vector3 position, Vector3 previousPosition)
    {
        if (!MapLimits.IsOnMap(position)) return false;
        _silenceStartTime = GetSilenceStartTime();
        var arrivalTime = Math.Max(_silenceStartTime, _earliestArrivalTime)
            + Vector3.Distance(position, previousPosition) / MaxMetresPerSecond;
        if (arrivalTime > Clock.RealTime + MaxEarlySeconds)
        {
            if (_expectedLanding is not { } landing || !landing.Allows(position)) return false;
            arrivalTime = Clock.RealTime;
            _expectedLanding = null;
        }
        _lastReportTime = Clock.RealTime;
        _earliestArrivalTime = arrivalTime;
        return true;
    }

    /// <summary>
    /// From when the vehicle may have been driving without being seen here. For example, if the connection freezes for 3 seconds and then
    /// delivers 15 updates at once, the vehicle may have driven for 3 seconds before each of them.
    /// </summary>
    private double GetSilenceStartTime()
    {
        var isBurst = Clock.RealTime < _lastReportTime + BurstSeconds;
        if (!isBurst) return _lastReportTime;
        var maxSilence = Math.Max(MaxSilenceSeconds, Clock.RealDelta); // this game may have hung for longer
        return Math.Max(_silenceStartTime, _lastReportTime - maxSilence);
    }

    /// <summary>Accepts a jump to the landing position for the next few seconds, because the vehicle has used a teleport pad.</summary>
    /// <returns>Whether the map has a pad at that position and the vehicle was near it.</returns>
    public bool AllowTeleport(Vector3 landingPosition, Vector3 padPosition, Vector3 previousPosition)
    {
        if (Vector3.Distance(padPosition, previousPosition) > MaxMetresFromPad) return false;
        foreach (var teleport in Registry<Teleport>.All)
        {
            if (Vector3.Distance(teleport.Node.Position, padPosition) >= MaxMetresFromPad) continue;
            _expectedLanding = new(landingPosition, Clock.RealTime + LandingSeconds);
            return true;
        }
        return false;
    }
}
