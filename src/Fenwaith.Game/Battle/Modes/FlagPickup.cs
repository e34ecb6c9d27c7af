namespace Fenwaith.Game;

/// <summary>
/// Checks whether the vehicle that has taken a flag was really near it, as seen by this client. A battle looks slightly different on each
/// client, but a vehicle that took the flag from afar can't win with it.
/// </summary>
/// <param name="radius">Metres from a flag within which a vehicle can take it.</param>
internal sealed class FlagPickup(float radius)
{
    /// <summary>Metres by which a vehicle may seem to miss a flag.</summary>
    private const float DistanceTolerance = 30;

    /// <summary>The message that a player has taken the flag may arrive up to this many seconds before the player's position.</summary>
    private const float PositionDelaySeconds = 1;

    private Vector3 _flagPosition;
    private double _deadline;

    public bool IsPlausible { get; private set; }

    /// <param name="carrier">The vehicle that has taken the flag. Null if it hasn't arrived on this client, or if nobody has the
    /// flag.</param>
    public void Begin(VehicleController? carrier, Vector3 flagPosition)
    {
        _flagPosition = flagPosition;
        _deadline = Clock.Now + PositionDelaySeconds;
        IsPlausible = carrier == null || IsNearEnough(carrier, flagPosition);
    }

    /// <summary>Checks the carrier again while its position may still be on the way.</summary>
    public void Update(VehicleController? carrier)
    {
        if (IsPlausible || carrier == null || Clock.Now >= _deadline) return;
        IsPlausible = IsNearEnough(carrier, _flagPosition);
    }

    /// <summary>Whether a vehicle may have reached a flag's position on its own client.</summary>
    public bool IsNearEnough(VehicleController vehicle, Vector3 flagPosition) =>
        CtfPortal.IsNear(vehicle, flagPosition, radius + DistanceTolerance);
}
