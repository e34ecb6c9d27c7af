namespace Fenwaith.Game;

/// <summary>Checks whether the vehicle that has taken a flag was near it, as seen by this client. Others can't win with it.</summary>
internal sealed class FlagPickup(float radius)
{
    private const float DistanceTolerance = 30;

    /// <summary>The message that a player has taken the flag may arrive up to this many seconds before the player's position.</summary>
    private const float PositionDelaySeconds = 1;

    private Vector3 _flagPosition;
    private double _deadline;

    public bool IsPlausible { get; private set; }

    public void Begin(VehicleController? carrier, Vector3 flagPosition)
    {
        _flagPosition = flagPosition;
        _deadline = Clock.Now + PositionDelaySeconds;
        IsPlausible = carrier == null || IsNearEnough(carrier, flagPosition);
    }

    public void Update(VehicleController? carrier)
    {
        if (!IsPlausible && carrier != null && Clock.Now < _deadline)
            IsPlausible = IsNearEnough(carrier, _flagPosition);
    }

    public bool IsNearEnough(VehicleController vehicle, Vector3 flagPosition) =>
        CtfPortal.IsNear(vehicle, flagPosition, radius + DistanceTolerance);
}
