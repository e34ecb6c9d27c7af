namespace Fenwaith.Game;

/// <summary>Controls all weapons of a vehicle together. The reload time on the screen is that of the first weapon.</summary>
public partial class GunLauncher : OptimBehaviour
{
    private VehicleController? _vehicle;

    private ImmutableArray<WeaponPoint> Hubs => _vehicle?.Weapons.Hubs ?? [];

    /// <summary>The weapon whose reload time is shown on the screen.</summary>
    public Weapon? DisplayedWeapon => Hubs is [var hub, ..] ? hub.weapon : null;

    /// <summary>Connects the weapons with the vehicle. Called again whenever weapons have been replaced.</summary>
    public void Setup(VehicleController vehicle)
    {
        _vehicle = vehicle;
        foreach (var hub in Hubs) hub.weapon?.Setup(vehicle);
    }

    public override void OnFrame()
    {
        foreach (var hub in Hubs) hub.weapon?.Update();
    }

    public void FireAt(Vector3 target)
    {
        foreach (var hub in Hubs) hub.weapon?.FireAt(target);
    }

    /// <param name="weaponType">The weapons to fire, or null for all of them.</param>
    public void FireShell(WeaponType? weaponType = null)
    {
        foreach (var hub in Hubs)
        {
            var isSelected = weaponType == null || hub.weaponType == weaponType;
            if (isSelected && hub.weapon is { CanStartFiring: true } weapon) weapon.TryFire();
        }
    }

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public void StopFire(WeaponType? weaponType = null)
    {
        foreach (var hub in Hubs)
            if (weaponType == null || hub.weaponType == weaponType) hub.weapon?.ReleaseTrigger();
    }
}
