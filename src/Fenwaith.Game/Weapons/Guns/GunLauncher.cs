namespace Fenwaith.Game;

/// <summary>Controls all weapons of a vehicle together. The reload time on the screen is that of the first weapon.</summary>
public partial class GunLauncher : OptimBehaviour
{
    private VehicleController? _vehicle;

    private ImmutableArray<WeaponPoint> Mounts => _vehicle?.Weapons.Mounts ?? [];

    /// <summary>The weapon whose reload time is shown on the screen.</summary>
    public Weapon? DisplayedWeapon => Mounts.IsEmpty ? null : Mounts[0].Weapon;

    /// <summary>Connects the weapons with the vehicle. Called again whenever weapons have been replaced.</summary>
    public void Setup(VehicleController vehicle)
    {
        _vehicle = vehicle;
        foreach (var mount in Mounts) mount.Weapon?.Setup(vehicle);
    }

    public override void OnFrame()
    {
        foreach (var mount in Mounts) mount.Weapon?.Update();
    }

    public void FireAt(Vector3 target)
    {
        foreach (var mount in Mounts) mount.Weapon?.FireAt(target);
    }

    /// <param name="weaponType">The weapons to fire, or null for all of them.</param>
    public void FireShell(WeaponType? weaponType = null)
    {
        foreach (var mount in Mounts)
        {
            var isSelected = weaponType == null || mount.WeaponType == weaponType;
            if (isSelected && mount.Weapon is { CanStartBurst: true } weapon) weapon.TryFire();
        }
    }

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public void StopFire(WeaponType? weaponType = null)
    {
        foreach (var mount in Mounts)
            if (weaponType == null || mount.WeaponType == weaponType) mount.Weapon?.Trigger.Release();
    }
}
