namespace Fenwaith.Game;

/// <summary>Outlines the vehicle under the player's crosshair, and lets rockets lock on to it.</summary>
public sealed class SightOutline(VehicleController vehicle) : Component
{
    /// <summary>
    /// Seconds for which outline and health bar stay after the crosshair has left a vehicle. Without this they would flicker at its edges
    /// and between its legs.
    /// </summary>
    private const float Lingers = 0.25f;

    private VehicleController? _outlined;
    private double? _slippedOffAt;

    /// <returns>Whether there is a vehicle under the crosshair. The outline may stay a little longer.</returns>
    public bool Mark(VehicleController? seen)
    {
        if (seen is not { IsCulled: false, IsDestroyed: false })
        {
            if (_outlined != null) vehicle.rocketLocking?.StopLocking(_outlined);
            _slippedOffAt ??= Clock.Now;
            if (Clock.Now > _slippedOffAt + Lingers) Lose();
            return false;
        }
        if (seen == vehicle) return false;
        var isSniper = GameManager.Instance is { IsActiveSniper: true };
        TankOutliner.GetInstance().ActivateTankOutline(seen.Node, seen.IsEnemy, isSniper, seen);
        if (_outlined != seen) _outlined?.SetTankOutlined(isOutlined: false);
        seen.SetTankOutlined(isOutlined: true);
        if (seen.IsEnemy) vehicle.rocketLocking?.StartLocking(seen);
        (_outlined, _slippedOffAt) = (seen, null);
        return true;
    }

    public void Lose()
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
