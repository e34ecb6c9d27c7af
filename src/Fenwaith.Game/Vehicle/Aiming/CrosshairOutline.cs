namespace Fenwaith.Game;

/// <summary>Outlines the vehicle under the player's crosshair, and lets rockets lock on to it.</summary>
public sealed class CrosshairOutline(VehicleController ownVehicle)
{
    private const float LingerSeconds = 0.25f; // keeps the outline from flickering at a vehicle's edges

    private VehicleController? _outlinedVehicle;

    private double? _targetLostTime; // when the crosshair left the outlined vehicle. Null while it is on one

    /// <returns>Whether there is another vehicle under the crosshair. The outline may stay a little longer.</returns>
    public bool OutlineVehicle(VehicleController? target)
    {
        if (target is not { IsCulled: false, IsDestroyed: false })
        {
            if (_outlinedVehicle != null) ownVehicle.RocketLocking?.OnCrosshairLeft(_outlinedVehicle);
            _targetLostTime ??= Clock.Now;
            if (Clock.Now > _targetLostTime + LingerSeconds) Clear();
            return false;
        }
        if (target == ownVehicle) return false;
        var isSniper = ownVehicle.Battle is { View.IsSniperActive: true };
        TankOutliner.GetInstance().ActivateTankOutline(target.Node, target.IsEnemy, isSniper, target);
        if (_outlinedVehicle != target) _outlinedVehicle?.IsOutlined = false;
        target.IsOutlined = true;
        if (target.IsEnemy) ownVehicle.RocketLocking?.OnEnemyUnderCrosshair(target);
        _outlinedVehicle = target;
        _targetLostTime = null;
        return true;
    }

    public void Clear()
    {
        if (_outlinedVehicle != null)
        {
            _outlinedVehicle.IsOutlined = false;
            ownVehicle.RocketLocking?.OnCrosshairLeft(_outlinedVehicle);
            _outlinedVehicle = null;
        }
        TankOutliner.GetInstance().DeactivateTankOutline();
    }
}
