namespace Fenwaith.Game;

/// <summary>Where a vehicle can be. Its owner says where it is, and is believed as far as the best vehicle could have come.</summary>
internal sealed class PlaceJudge
{
    /// <summary>
    /// Metres a second, more than the best vehicle reaches with every booster; and seconds by which news may come too early.
    /// </summary>
    private const float Fastest = 50, Early = 0.15f;

    /// <summary>Metres beside, below and above the ground at which nobody is any more.</summary>
    private const float Border = 2, Depth = 2, Height = 30;

    /// <summary>Metres from a pad and from the place where somebody arrives, and seconds in which the others hear of it.</summary>
    private const float NearPad = 40, NearLanding = 40, LandsWithin = 5;

    /// <summary>
    /// A bad line holds places back and then brings them at once, less than so many seconds apart. Together they have the time since
    /// the one before, up to the second figure.
    /// </summary>
    private const double AtOnce = 0.1, HeldUpFor = 6;

    /// <summary>
    /// When the last place was told, and the last one before those that came at once. In real seconds: others drive on while this game
    /// stands still.
    /// </summary>
    private double _placedAt = double.NegativeInfinity, _silentSince = double.NegativeInfinity;

    /// <summary>Up to when the fastest one would have been on his way there.</summary>
    private double _arrivesAt = double.NegativeInfinity;
    private double _landsBefore;
    private Vector3 _landing;

    /// <summary>Asked once for each place that is told, since the time between two of them counts.</summary>
    /// <param name="last">Where it was told to be before.</param>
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

    /// <summary>It has left by a pad, which puts it anywhere on the map.</summary>
    /// <param name="last">Where it was told to be before.</param>
    /// <returns>Whether one is there.</returns>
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
