namespace Fenwaith.Game;

/// <summary>Controls all weapons of a vehicle. The reload time on the screen is that of the first weapon.</summary>
public sealed class ShootingControl : GunLauncher
{
    public override Weapon? DisplayedWeapon => Hubs is [var hub, ..] ? hub.weapon : null;

    private ImmutableArray<WeaponPoint> Hubs => tankController?.Weapons.Hubs ?? [];

    public override void Setup(VehicleController tankController)
    {
        base.Setup(tankController);
        foreach (var hub in Hubs) hub.weapon?.Setup(tankController, this);
    }

    public override void OnFrame()
    {
        foreach (var hub in Hubs) hub.weapon?.Update();
    }

    public override void StopFire(WeaponType? weaponType = null)
    {
        foreach (var hub in Hubs)
            if (weaponType == null || hub.weaponType == weaponType) hub.weapon?.StopFire();
    }

    public override void FireAt(Vector3 target)
    {
        foreach (var hub in Hubs) hub.weapon?.FireAt(target);
    }

    public override void FireShell(WeaponType? weaponType = null)
    {
        foreach (var hub in Hubs)
        {
            var isSelected = weaponType == null || hub.weaponType == weaponType;
            if (isSelected && hub.weapon is { } weapon && weapon.CanFire()) weapon.FireShell();
        }
    }
}
