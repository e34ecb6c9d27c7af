namespace Fenwaith.Game;

/// <summary>Stands between a vehicle and its weapons. This plain one only leads the sight; <see cref="ShootingControl"/> has weapons.</summary>
public class GunLauncher : OptimBehaviour
{
    protected VehicleController? tankController { get; private set; }

    /// <summary>Again whenever weapons were placed.</summary>
    public virtual void Setup(VehicleController tankController, float shotsPerMinute) => this.tankController = tankController;

    public virtual void StopFire() { }
    public virtual void StopFire(WeaponType weaponType) => StopFire();

    /// <summary>Fires at a point.</summary>
    public virtual void FireShell(Node jointGunBarrel, Vector3 toTarget) { }

    /// <summary>Fires at what the gun points at.</summary>
    public virtual void FireShell(Node jointGunBarrel, int shotInBurst) { }
    public virtual void FireShell(Node jointGunBarrel, int shotInBurst, WeaponType weaponType) => FireShell(jointGunBarrel, shotInBurst);

    public virtual bool IsReloadingShell() => false;
    public virtual float GetReloadTimeRemaining() => 0;
    public virtual float GetRemainingTimeToContinuousFire() => 0;
    public virtual float GetReloadTime() => 0;

    public void UpdateGunSightIndicatorPosition(float deltaTime, Camera camera, Node joinGunBarrel, Vector3 gunSightPos) => StillToCome.Tell(nameof(GunLauncher));
    public void SetBasicColorGunSightIndicator() => StillToCome.Tell(nameof(GunLauncher));
    public void SetTargetColorGunSightIndicator() => StillToCome.Tell(nameof(GunLauncher));
    public bool IsTargetColor() => false;
    public bool LeadingAiming() => false;
}
