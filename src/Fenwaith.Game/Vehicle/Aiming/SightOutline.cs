namespace Fenwaith.Game;

/// <summary>Outlines the vehicle in the player's sight; rockets lock on to it.</summary>
public sealed class SightOutline(VehicleController vehicle) : Component
{
    /// <summary>
    /// Seconds for which the outline and the hit points stay when the sight slips off: at a vehicle's edges, and between its legs,
    /// they would blink.
    /// </summary>
    private const float Lingers = 0.25f;

    private VehicleController? _outlined;
    private double? _slippedOffAt;

    /// <returns>Whether a vehicle is in the sight. The outline may stay a little longer.</returns>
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
