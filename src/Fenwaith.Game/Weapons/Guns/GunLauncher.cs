namespace Fenwaith.Game;

/// <summary>
/// Controls a vehicle's weapons together. This base class controls a single gun, while <see cref="ShootingControl"/> controls all of
/// them.
/// </summary>
public partial class GunLauncher : OptimBehaviour
{
    /// <summary>The gun to control, if the vehicle has only one.</summary>
    public Weapon? Gun { get; init; }

    /// <summary>The weapon whose reload time is shown on the screen.</summary>
    public virtual Weapon? DisplayedWeapon => Gun;

    protected VehicleController? tankController { get; private set; }

    /// <summary>Connects the weapons with the vehicle. Called again whenever weapons have been replaced.</summary>
    public virtual void Setup(VehicleController tankController)
    {
        this.tankController = tankController;
        Gun?.Setup(tankController, this);
    }

    public override void OnFrame() => Gun?.Update();

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public virtual void StopFire(WeaponType? weaponType = null) => Gun?.StopFire();

    /// <summary>Fires the weapons at a point.</summary>
    public virtual void FireAt(Vector3 target) => Gun?.FireAt(target);

    /// <summary>Fires the weapons where they point.</summary>
    /// <param name="weaponType">The weapons to fire, or null for all of them.</param>
    public virtual void FireShell(WeaponType? weaponType = null)
    {
        if (Gun?.CanFire() == true) Gun.FireShell();
    }
}
