namespace Fenwaith.Game;

// The vehicle in the player's sight has an outline; rockets lock on to it.
public partial class VehicleController
{
    private VehicleController? lastOutlinedTankCtrl;
    private bool _isTankOutlined;

    public bool IsTankOutlined() => _isTankOutlined;
    public void SetTankOutlined(bool isOutlined) => _isTankOutlined = isOutlined;

    /// <returns>Whether a vehicle has the outline. A wreck leaves it where it was.</returns>
    public bool OutlineTankInGunSight(in Hit gunSightHit)
    {
        if (IsAI) return false;
        if (VehicleAt(gunSightHit) is not { IsCulled: false } seen)
        {
            LoseOutlinedTank();
            return false;
        }
        if (seen.IsDestroyed || seen == this) return false;
        TankOutliner.GetInstance().ActivateTankOutline(seen.Node, seen.IsEnemy, gameManager?.IsActiveSniper == true, seen);
        if (lastOutlinedTankCtrl != seen) lastOutlinedTankCtrl?.SetTankOutlined(isOutlined: false);
        seen.SetTankOutlined(isOutlined: true);
        if (seen.IsEnemy) rocketLocking?.StartLocking(seen);
        lastOutlinedTankCtrl = seen;
        return true;
    }

    private void LoseOutlinedTank()
    {
        if (lastOutlinedTankCtrl != null)
        {
            lastOutlinedTankCtrl.SetTankOutlined(isOutlined: false);
            rocketLocking?.StopLocking(lastOutlinedTankCtrl);
            lastOutlinedTankCtrl = null;
        }
        TankOutliner.GetInstance().DeactivateTankOutline();
    }
}
