namespace Fenwaith.Game;

/// <summary>Checks whether the positions that a vehicle's driver reports are plausible, given the speed of the fastest vehicle.</summary>
/// <remarks>
/// A poor connection holds reports back, and then delivers them in a burst. If it freezes for 3 seconds and then delivers 15 reports at
/// once, the vehicle may have driven for 3 seconds before each of them. So its time begins with the silence before the burst.
/// </remarks>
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

    /// <summary>Metres by which positions near a teleport pad may differ between clients.</summary>
    private const float PadTolerance = 40;

    // All times are real times, because other players keep driving while this game hangs.
    private double _lastReportTime = double.NegativeInfinity;

    /// <summary>When the last report before the current burst arrived.</summary>
    private double _silenceStartTime = double.NegativeInfinity;

    /// <summary>The earliest time at which the fastest vehicle could have reached the last position.</summary>
    private double _earliestArrivalTime = double.NegativeInfinity;

    private ExpectedLanding? _expectedLanding;

    /// <summary>Accepts a position that the vehicle can have reached. Call this once per report, because it measures the time.</summary>
    public bool TryAcceptReport(Vector3 position, Vector3 previousPosition)
    {
        if (!MapLimits.IsOnMap(position)) return false;
        UpdateSilenceStart();

        // The fastest vehicle may have driven on since the silence began, but not before it reached the previous position.
        var departureTime = Math.Max(_silenceStartTime, _earliestArrivalTime);
        var arrivalTime = departureTime + Vector3.Distance(position, previousPosition) / MaxMetresPerSecond;
        var isTooFast = arrivalTime > Clock.RealTime + MaxEarlySeconds;
        if (isTooFast)
        {
            var hasTeleported = _expectedLanding is { } landing && landing.Allows(position);
            if (!hasTeleported) return false;
            _expectedLanding = null;
            arrivalTime = Clock.RealTime;
        }

        _lastReportTime = Clock.RealTime;
        _earliestArrivalTime = arrivalTime;
        return true;
    }

    private void UpdateSilenceStart()
    {
        var isBurst = Clock.RealTime < _lastReportTime + BurstSeconds;
        if (!isBurst)
        {
            _silenceStartTime = _lastReportTime;
            return;
        }
        var maxSilence = Math.Max(MaxSilenceSeconds, Clock.RealDelta); // this game may have hung for longer
        _silenceStartTime = Math.Max(_silenceStartTime, _lastReportTime - maxSilence);
    }

    /// <summary>For the next few seconds, accepts a jump to the landing position, because the vehicle has used a teleport pad.</summary>
    /// <returns>Whether the map has a pad at that position and the vehicle was near it.</returns>
    public bool TryExpectTeleport(Vector3 landingPosition, Vector3 padPosition, Vector3 vehiclePosition)
    {
        if (Vector3.Distance(padPosition, vehiclePosition) > PadTolerance) return false;
        foreach (var teleport in Registry<Teleport>.All)
        {
            if (Vector3.Distance(teleport.Node.Position, padPosition) >= PadTolerance) continue;
            _expectedLanding = new(landingPosition);
            return true;
        }
        return false;
    }

    /// <summary>Where a vehicle that has used a teleport pad may appear next.</summary>
    private readonly struct ExpectedLanding(Vector3 position)
    {
        private const float MaxSeconds = 5, RadiusInMetres = 40;
        private readonly double _deadline = Clock.RealTime + MaxSeconds;
        public bool Allows(Vector3 reportedPosition) =>
            Clock.RealTime <= _deadline && Vector3.Distance(reportedPosition, position) <= RadiusInMetres;
    }
}
