namespace Fenwaith.Game;

/// <summary>Outlines the vehicle in the player's sight; rockets lock on to it.</summary>
public sealed class SightOutline(VehicleController vehicle) : Component
{
    private VehicleController? _outlined;

    /// <returns>Whether a vehicle has the outline. A wreck leaves it where it was.</returns>
    public bool Mark(VehicleController? seen)
    {
        if (seen is not { IsCulled: false })
        {
            Lose();
            return false;
        }
        if (seen.IsDestroyed || seen == vehicle) return false;
        var isSniper = GameManager.Instance is { IsActiveSniper: true };
        TankOutliner.GetInstance().ActivateTankOutline(seen.Node, seen.IsEnemy, isSniper, seen);
        if (_outlined != seen) _outlined?.SetTankOutlined(isOutlined: false);
        seen.SetTankOutlined(isOutlined: true);
        if (seen.IsEnemy) vehicle.rocketLocking?.StartLocking(seen);
        _outlined = seen;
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
