namespace Fenwaith.Game;

// Buttons, bots and the shots of other players reach the weapons here. A destroyed vehicle fires nothing.
public partial class VehicleController
{
    private int CountWeaponType = -1;

    /// <summary>Shot of the running burst, from 1.</summary>
    public int ActiveShot { get; set; }

    /// <summary>All guns fire until <see cref="StopFire()"/>; rockets have a button of their own.</summary>
    public void Fire()
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (hub.weaponType != WeaponType.rocket) hub.weapon?.Fire();
    }

    public void Fire(WeaponType weaponType)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (hub.weapon?.weaponType == weaponType) hub.weapon.Fire();
    }

    public void StopFire()
    {
        if (isMine) tankNetwork?.SendEventFireStoped();
        gunLauncher?.StopFire();
    }

    public void StopFire(WeaponType weaponType)
    {
        if (isMine) tankNetwork?.SendEventFireStoped();
        gunLauncher?.StopFire(weaponType);
    }

    /// <summary>A bot fires at a point; launchers send a whole salvo.</summary>
    public void AiFire(Vector3 toTarget)
    {
        if (IsDestroyed) return;
        if (!IsWeaponType(WeaponType.rocket)) FireLauncher(toTarget);
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.AiFireShell(toTarget, with_new_action: true);
    }

    /// <summary>Fires one shot of a burst when so many seconds have passed.</summary>
    public Routine FireFromSec(float second, int shotInBurst) => After(second, () =>
    {
        ActiveShot = shotInBurst;
        if (jointGunBarrel != null) gunLauncher?.FireShell(jointGunBarrel, shotInBurst);
    });

    /// <inheritdoc cref="FireFromSec(float, int)"/>
    public Routine FireFromSec(float second, int shotInBurst, WeaponType weaponType) => After(second, () =>
    {
        ActiveShot = shotInBurst;
        if (jointGunBarrel != null) gunLauncher?.FireShell(jointGunBarrel, shotInBurst, weaponType);
    });

    // What other machines have fired. Each weapon knows its own barrels.

    public void Fire(Vector3 toTarget)
    {
        if (IsDestroyed) return;
        if (!IsWeaponType(WeaponType.rocket)) FireLauncher(toTarget);
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.FireRocketShell(toTarget, with_new_action: true);
    }

    public void Fire(Vector3 toTarget, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (TakesReplay(hub)) hub.weapon!.FireShell(gunBarrelIndex, toTarget, with_new_action);
    }

    public void FireRocket(Vector3 toTarget, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (TakesReplay(hub)) hub.weapon!.FireRocketShell(gunBarrelIndex, toTarget, routeIndex, with_new_action);
    }

    public void FireRocketToTank(VehicleController toTarget, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (TakesReplay(hub)) hub.weapon!.FireRocketShell(gunBarrelIndex, toTarget, routeIndex, with_new_action);
    }

    public void WeaponReloading(int gunBarrelIndex)
    {
        if (IsDestroyed || isMine) return;
        foreach (var hub in WeaponHubs) hub.weapon?.Reloading();
    }

    // What the screen shows of the weapons

    public GunLauncher? GetGunLaucher() => gunLauncher;
    public bool IsLoadingProjectile() => gunLauncher?.IsReloadingShell() == true;
    public float GetProjectileReloadTimeRemaining() => gunLauncher?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => gunLauncher?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetProjectileReloadTime() => gunLauncher?.GetReloadTime() ?? 0;

    /// <summary>The screen shows by itself how far they have loaded.</summary>
    public bool CanShowProgress() => false;

    /// <summary>Whether a weapon may flash with it.</summary>
    public virtual bool CanUseEffect(Node effect) => true;

    public bool IsWeaponType(WeaponType type)
    {
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == type) return true;
        return false;
    }

    /// <summary>How many kinds of weapons it carries; asked once, then kept.</summary>
    public int GetCountWeaponType()
    {
        if (CountWeaponType < 0) CountWeaponType = WeaponHubs.Select(static hub => hub.weaponType).Distinct().Count();
        return CountWeaponType;
    }

    /// <summary>Shells that leave with one pull of all triggers, at least 1.</summary>
    public int GetShots() => Math.Max(1, WeaponHubs.Sum(static hub => hub.weapon?.GetShots() ?? 0));

    public Weapon? GetPrimaryWeapon() => WeaponHubs.FirstOrDefault(static hub => hub.IsPrimary)?.weapon;

    /// <summary>Metres a second, of its cannon.</summary>
    public float ShellSpeed => WeaponHubs is [{ weapon: { shellSpeed: > 0 } cannon }, ..] ? cannon.shellSpeed : 1000;
    public RocketWeapon? GetSecondaryWeapon() => WeaponHubs.FirstOrDefault(static hub => !hub.IsPrimary)?.weapon as RocketWeapon;

    /// <summary>Barrels are counted over the whole vehicle, and anew when a weapon is placed: others name them by these numbers.</summary>
    private void NumberBarrels()
    {
        var next = 0;
        foreach (var hub in WeaponHubs) next = hub.weapon?.SetBarrelIndex(next) ?? next;
    }

    private bool TakesReplay(WeaponPoint hub) => hub.weapon != null && (!isMine || hub.weapon.CanFire());

    private void FireLauncher(Vector3 toTarget)
    {
        if (jointGunBarrel != null && !IsLoadingProjectile()) gunLauncher?.FireShell(jointGunBarrel, toTarget);
    }
}
