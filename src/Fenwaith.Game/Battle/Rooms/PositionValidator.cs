namespace Fenwaith.Game;

/// <summary>Checks whether the positions that a vehicle's owner reports are plausible, given the speed of the fastest vehicle.</summary>
internal sealed class PositionValidator
{
    /// <summary>Metres per second, faster than any vehicle with all boosters, and how many seconds early an update may arrive.</summary>
    private const float MaxMetresPerSecond = 50, MaxEarlySeconds = 0.15f;

    /// <summary>How many metres a vehicle may be beyond the map's edge, below the ground and above it.</summary>
    private const float Border = 2, Depth = 2, Height = 30;

    /// <summary>
    /// Tolerances for teleporting: metres from the pad and from the landing position, and seconds until the landing is reported.
    /// </summary>
    private const float PadRadius = 40, LandingRadius = 40, LandingSeconds = 5;

    /// <summary>
    /// A poor connection holds updates back and then delivers them in a burst, less than BurstSeconds apart. Such a burst may cover the
    /// distance driven during the silence before it, of which at most MaxSilenceSeconds count, or more if this game was hanging for longer.
    /// </summary>
    private const double BurstSeconds = 0.1, MaxSilenceSeconds = 6;

    /// <summary>
    /// Time of the last report, and of the last one before the current burst. Measured in real time, because other players keep driving
    /// while this game hangs.
    /// </summary>
    private double _lastReportAt = double.NegativeInfinity, _silentSince = double.NegativeInfinity;

    /// <summary>The earliest time at which the fastest vehicle could have reached the last position.</summary>
    private double _earliestArrivalAt = double.NegativeInfinity;
    private double _landingDeadline;
    private Vector3 _landing;

    /// <summary>
    /// Whether the vehicle can have reached a position. Call this exactly once per report, because it measures the time between calls.
    /// </summary>
    /// <param name="last">The previously reported position.</param>
    public bool IsPlausible(Vector3 place, Vector3 last)
    {
        if (!IsOnMap(place)) return false;
        var heldUpFor = Math.Max(MaxSilenceSeconds, Clock.RealDelta);
        _silentSince = Clock.SinceStart < _lastReportAt + BurstSeconds ? Math.Max(_silentSince, _lastReportAt - heldUpFor) : _lastReportAt;
        var arrivesAt = Math.Max(_silentSince, _earliestArrivalAt) + Vector3.Distance(place, last) / MaxMetresPerSecond;
        if (arrivesAt > Clock.SinceStart + MaxEarlySeconds)
        {
            if (Clock.SinceStart > _landingDeadline || Vector3.Distance(place, _landing) > LandingRadius) return false;
            arrivesAt = Clock.SinceStart;
            _landingDeadline = 0;
        }
        _lastReportAt = Clock.SinceStart;
        _earliestArrivalAt = arrivesAt;
        return true;
    }

    /// <summary>Accepts a jump to the landing position for the next few seconds, because the vehicle has used a teleport pad.</summary>
    /// <param name="last">The previously reported position.</param>
    /// <returns>Whether the map has a pad at that position and the vehicle was near it.</returns>
    public bool AllowTeleport(Vector3 landing, Vector3 pad, Vector3 last)
    {
        if (Vector3.Distance(pad, last) > PadRadius) return false;
        foreach (var teleport in Registry<Teleport>.All)
        {
            if (Vector3.Distance(teleport.Node.Position, pad) >= PadRadius) continue;
            _landing = landing;
            _landingDeadline = Clock.SinceStart + LandingSeconds;
            return true;
        }
        return false;
    }

    public static bool IsOnMap(Vector3 place)
    {
        if (Terrain.Active is not { Width: > 0 } land) return true;
        var isInWidth = place.X > -Border && place.X < land.Width + Border;
        var isInLength = place.Z > -Border && place.Z < land.Length + Border;
        var height = place.Y - land.HeightAt(place);
        return isInWidth && isInLength && height > -Depth && height < Height;
    }
}
