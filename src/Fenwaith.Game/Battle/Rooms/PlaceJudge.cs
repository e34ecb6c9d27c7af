namespace Fenwaith.Game;

/// <summary>Checks the positions that a vehicle's owner reports: the fastest vehicle must have been able to get there.</summary>
internal sealed class PlaceJudge
{
    /// <summary>Metres per second, more than any vehicle reaches; and seconds by which an update may arrive early.</summary>
    private const float Fastest = 50, Early = 0.15f;

    /// <summary>Metres by which a vehicle can be outside the map's edge, below the ground and above it.</summary>
    private const float Border = 2, Depth = 2, Height = 30;

    /// <summary>Metres around a teleport pad and the landing place, and seconds within which the landing must be reported.</summary>
    private const float NearPad = 40, NearLanding = 40, LandsWithin = 5;

    /// <summary>
    /// A poor connection holds updates back and then delivers them in a burst, less than the first figure apart, in seconds. Such a burst
    /// may cover the distance of the whole silence before it, up to the second figure.
    /// </summary>
    private const double AtOnce = 0.1, HeldUpFor = 6;

    /// <summary>
    /// Time of the last position, and of the last one before the current burst. In real seconds, because others drive on while this game
    /// hangs.
    /// </summary>
    private double _placedAt = double.NegativeInfinity, _silentSince = double.NegativeInfinity;

    /// <summary>The earliest time at which the fastest vehicle could have reached the last position.</summary>
    private double _arrivesAt = double.NegativeInfinity;
    private double _landsBefore;
    private Vector3 _landing;

    /// <summary>Whether the vehicle can be there. Call it once per report, because the time between two calls counts.</summary>
    /// <param name="last">The position reported before.</param>
    public bool CanBeAt(Vector3 place, Vector3 last)
    {
        if (!IsOnMap(place)) return false;
        var heldUpFor = Math.Max(HeldUpFor, Clock.RealDelta);
        _silentSince = Clock.SinceStart < _placedAt + AtOnce ? Math.Max(_silentSince, _placedAt - heldUpFor) : _placedAt;
        var arrivesAt = Math.Max(_silentSince, _arrivesAt) + Vector3.Distance(place, last) / Fastest;
        if (arrivesAt > Clock.SinceStart + Early)
        {
            if (Clock.SinceStart > _landsBefore || Vector3.Distance(place, _landing) > NearLanding) return false;
            arrivesAt = Clock.SinceStart;
            _landsBefore = 0;
        }
        _placedAt = Clock.SinceStart;
        _arrivesAt = arrivesAt;
        return true;
    }

    /// <summary>Accepts a jump to the landing place for a few seconds, because the vehicle has used a teleport pad.</summary>
    /// <param name="last">The position reported before.</param>
    /// <returns>Whether there is a pad at that place, and the vehicle was near it.</returns>
    public bool ExpectAt(Vector3 landing, Vector3 pad, Vector3 last)
    {
        if (Vector3.Distance(pad, last) > NearPad) return false;
        foreach (var teleport in Known<Teleport>.All)
        {
            if (Vector3.Distance(teleport.Node.Position, pad) >= NearPad) continue;
            _landing = landing;
            _landsBefore = Clock.SinceStart + LandsWithin;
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
