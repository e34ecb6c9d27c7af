namespace Fenwaith.Game;

/// <summary>Controls all weapons of a vehicle. The reload times it returns are those of the first weapon.</summary>
public sealed class ShootingControl : GunLauncher
{
    protected override Weapon? DisplayedWeapon => tankController is { Weapons.Hubs: [var hub, ..] } ? hub.weapon : null;

    public override void Setup(VehicleController tankController, float shotsPerMinute)
    {
        base.Setup(tankController, shotsPerMinute);
        foreach (var hub in tankController.Weapons.Hubs) hub.weapon?.Setup(tankController, this);
    }

    public override void OnFrame()
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs) hub.weapon?.Update();
    }

    public override void StopFire()
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs) hub.weapon?.StopFire();
    }

    public override void StopFire(WeaponType weaponType)
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs)
            if (hub.weaponType == weaponType) hub.weapon?.StopFire();
    }

    public override void FireShell(Node jointGunBarrel, Vector3 target)
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs) hub.weapon?.FireShell(target, with_new_action: true);
    }

    public override void FireShell(Node jointGunBarrel, int shotInBurst)
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs)
            if (hub.weapon?.CanFire() == true) hub.weapon.FireShell(with_new_action: true);
    }

    public override void FireShell(Node jointGunBarrel, int shotInBurst, WeaponType weaponType)
    {
        if (tankController == null) return;
        foreach (var hub in tankController.Weapons.Hubs)
            if (hub.weaponType == weaponType && hub.weapon?.CanFire() == true) hub.weapon.FireShell(with_new_action: true);
    }
}
