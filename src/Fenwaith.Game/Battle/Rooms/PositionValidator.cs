namespace Fenwaith.Game;

/// <summary>Checks the positions that a vehicle's owner reports: the fastest vehicle must have been able to get there.</summary>
internal sealed class PositionValidator
{
    /// <summary>Metres per second, more than any vehicle reaches; and seconds by which an update may arrive early.</summary>
    private const float MaxMetresPerSecond = 50, MaxEarlySeconds = 0.15f;

    /// <summary>Metres by which a vehicle can be outside the map's edge, below the ground and above it.</summary>
    private const float Border = 2, Depth = 2, Height = 30;

    /// <summary>Metres around a teleport pad and the landing place, and seconds within which the landing must be reported.</summary>
    private const float NearPad = 40, NearLanding = 40, LandingSeconds = 5;

    /// <summary>
    /// A poor connection holds updates back and then delivers them in a burst, less than the first figure apart, in seconds. Such a burst
    /// may cover the distance of the whole silence before it, up to the second figure.
    /// </summary>
    private const double BurstSeconds = 0.1, MaxSilenceSeconds = 6;

    /// <summary>
    /// Time of the last position, and of the last one before the current burst. In real seconds, because others drive on while this game
    /// hangs.
    /// </summary>
    private double _lastReportAt = double.NegativeInfinity, _silentSince = double.NegativeInfinity;

    /// <summary>The earliest time at which the fastest vehicle could have reached the last position.</summary>
    private double _earliestArrivalAt = double.NegativeInfinity;
    private double _landingDeadline;
    private Vector3 _landing;

    /// <summary>Whether the vehicle can be there. Call it once per report, because the time between two calls counts.</summary>
    /// <param name="last">The position reported before.</param>
    public bool IsPlausible(Vector3 place, Vector3 last)
    {
        if (!IsOnMap(place)) return false;
        var heldUpFor = Math.Max(MaxSilenceSeconds, Clock.RealDelta);
        _silentSince = Clock.SinceStart < _lastReportAt + BurstSeconds ? Math.Max(_silentSince, _lastReportAt - heldUpFor) : _lastReportAt;
        var arrivesAt = Math.Max(_silentSince, _earliestArrivalAt) + Vector3.Distance(place, last) / MaxMetresPerSecond;
        if (arrivesAt > Clock.SinceStart + MaxEarlySeconds)
        {
            if (Clock.SinceStart > _landingDeadline || Vector3.Distance(place, _landing) > NearLanding) return false;
            arrivesAt = Clock.SinceStart;
            _landingDeadline = 0;
        }
        _lastReportAt = Clock.SinceStart;
        _earliestArrivalAt = arrivesAt;
        return true;
    }

    /// <summary>Accepts a jump to the landing place for a few seconds, because the vehicle has used a teleport pad.</summary>
    /// <param name="last">The position reported before.</param>
    /// <returns>Whether there is a pad at that place, and the vehicle was near it.</returns>
    public bool AllowTeleport(Vector3 landing, Vector3 pad, Vector3 last)
    {
        if (Vector3.Distance(pad, last) > NearPad) return false;
        foreach (var teleport in Registry<Teleport>.All)
        {
            if (Vector3.Distance(teleport.Node.Position, pad) >= NearPad) continue;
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
