namespace Fenwaith.Game;

/// <summary>Outlines the vehicle under the player's crosshair, and lets rockets lock on to it.</summary>
public sealed class CrosshairOutline(VehicleController ownVehicle) : Component
{
    /// <summary>
    /// How long the outline and the health bar of a vehicle stay after the crosshair has left it, in seconds. Without this delay they would
    /// flicker at the vehicle's edges and between its legs.
    /// </summary>
    private const float LingerSeconds = 0.25f;

    private VehicleController? _outlinedVehicle;
    private double? _targetLostTime;

    /// <returns>Whether there is a vehicle under the crosshair. The outline may stay a little longer.</returns>
    public bool OutlineVehicle(VehicleController? target)
    {
        if (target is not { IsCulled: false, IsDestroyed: false })
        {
            if (_outlinedVehicle != null) ownVehicle.rocketLocking?.StopLocking(_outlinedVehicle);
            _targetLostTime ??= Clock.Now;
            if (Clock.Now > _targetLostTime + LingerSeconds) Clear();
            return false;
        }
        if (target == ownVehicle) return false;
        var isSniper = ownVehicle.gameManager is { View.IsSniperActive: true };
        TankOutliner.GetInstance().ActivateTankOutline(target.Node, target.IsEnemy, isSniper, target);
        if (_outlinedVehicle != target) _outlinedVehicle?.IsOutlined = false;
        target.IsOutlined = true;
        if (target.IsEnemy) ownVehicle.rocketLocking?.StartLocking(target);
        (_outlinedVehicle, _targetLostTime) = (target, null);
        return true;
    }

    public void Clear()
    {
        if (_outlinedVehicle != null)
        {
            _outlinedVehicle.IsOutlined = false;
            ownVehicle.rocketLocking?.StopLocking(_outlinedVehicle);
            _outlinedVehicle = null;
        }
        TankOutliner.GetInstance().DeactivateTankOutline();
    }
}
