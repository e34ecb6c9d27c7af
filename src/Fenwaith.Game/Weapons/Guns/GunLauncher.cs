namespace Fenwaith.Game;

/// <summary>Readies, stops and asks all weapons of a vehicle.</summary>
public class GunLauncher : Component
{
    private VehicleController? tankController;

    /// <summary>Again whenever weapons were placed.</summary>
    public virtual void Setup(VehicleController tankController, float shotsPerMinute)
    {
        this.tankController = tankController;
        foreach (var hub in tankController.WeaponHubs) hub.weapon?.Setup(tankController);
    }

    public virtual void StopFire()
    {
        if (tankController == null) return;
        foreach (var hub in tankController.WeaponHubs) hub.weapon?.StopFire();
    }

    public virtual bool IsReloadingShell() => tankController?.WeaponHubs.FirstOrDefault()?.weapon?.IsReloadingShell() == true;
    public virtual float GetReloadTimeRemaining() => tankController?.WeaponHubs.FirstOrDefault()?.weapon?.GetReloadTimeRemaining() ?? 0;
}
