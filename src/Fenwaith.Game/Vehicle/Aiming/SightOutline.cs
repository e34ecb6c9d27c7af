namespace Fenwaith.Game;

/// <summary>Outlines the vehicle under the player's crosshair, and lets rockets lock on to it.</summary>
public sealed class SightOutline(VehicleController vehicle) : Component
{
    /// <summary>
    /// How long the outline and the health bar of a vehicle stay after the crosshair has left it, in seconds. Without this delay they would
    /// flicker at the vehicle's edges and between its legs.
    /// </summary>
    private const float LingerSeconds = 0.25f;

    private VehicleController? _outlined;
    private double? _targetLostAt;

    /// <returns>Whether there is a vehicle under the crosshair. The outline may stay a little longer.</returns>
    public bool OutlineVehicle(VehicleController? seen)
    {
        if (seen is not { IsCulled: false, IsDestroyed: false })
        {
            if (_outlined != null) vehicle.rocketLocking?.StopLocking(_outlined);
            _targetLostAt ??= Clock.Now;
            if (Clock.Now > _targetLostAt + LingerSeconds) Clear();
            return false;
        }
        if (seen == vehicle) return false;
        var isSniper = GameManager.Instance is { IsActiveSniper: true };
        TankOutliner.GetInstance().ActivateTankOutline(seen.Node, seen.IsEnemy, isSniper, seen);
        if (_outlined != seen) _outlined?.SetTankOutlined(isOutlined: false);
        seen.SetTankOutlined(isOutlined: true);
        if (seen.IsEnemy) vehicle.rocketLocking?.StartLocking(seen);
        (_outlined, _targetLostAt) = (seen, null);
        return true;
    }

    public void Clear()
    {
        if (_outlined != null)
        {
            _outlined.SetTankOutlined(isOutlined: false);
            vehicle.rocketLocking?.StopLocking(_outlined);
            _outlined = null;
        }
        TankOutliner.GetInstance().DeactivateTankOutline();
    }
}
