namespace Fenwaith.Game;

// Methods that fire the vehicle's weapons: for the player, for bots, and for shots received from other clients. A destroyed vehicle can't
// fire.
public partial class VehicleController
{
    private int CountWeaponType = -1;

    /// <summary>Number of the current shot in a burst, from 1.</summary>
    public int ActiveShot { get; set; }

    /// <summary>Fires all guns until <see cref="StopFire()"/> is called. Rockets have a button of their own.</summary>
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

    /// <summary>Fires a whole salvo of rockets at a point. A vehicle without a rocket launcher fires its guns instead.</summary>
    public void AiFire(Vector3 target)
    {
        if (IsDestroyed) return;
        if (!IsWeaponType(WeaponType.rocket)) FireGuns(target);
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.AiFireShell(target, with_new_action: true);
    }

    /// <summary>Fires one shot of a burst after a delay.</summary>
    public Routine FireFromSec(float delaySeconds, int shotInBurst) => RunAfter(delaySeconds, () =>
    {
        ActiveShot = shotInBurst;
        if (jointGunBarrel != null) gunLauncher?.FireShell(jointGunBarrel, shotInBurst);
    });

    /// <inheritdoc cref="FireFromSec(float, int)"/>
    public Routine FireFromSec(float delaySeconds, int shotInBurst, WeaponType weaponType) => RunAfter(delaySeconds, () =>
    {
        ActiveShot = shotInBurst;
        if (jointGunBarrel != null) gunLauncher?.FireShell(jointGunBarrel, shotInBurst, weaponType);
    });

    // The following methods replay shots that were fired on other clients. Each weapon only reacts to the indices of its own barrels.

    public void Fire(Vector3 target)
    {
        if (IsDestroyed) return;
        if (!IsWeaponType(WeaponType.rocket)) FireGuns(target);
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.FireRocketShell(target, with_new_action: true);
    }

    public void Fire(Vector3 target, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (CanReplayShot(hub)) hub.weapon!.FireShell(gunBarrelIndex, target, with_new_action);
    }

    public void FireRocket(Vector3 target, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (CanReplayShot(hub)) hub.weapon!.FireRocketShell(gunBarrelIndex, target, routeIndex, with_new_action);
    }

    public void FireRocketToTank(VehicleController target, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (IsDestroyed) return;
        foreach (var hub in WeaponHubs)
            if (CanReplayShot(hub)) hub.weapon!.FireRocketShell(gunBarrelIndex, target, routeIndex, with_new_action);
    }

    public void WeaponReloading(int gunBarrelIndex)
    {
        if (IsDestroyed || isMine) return;
        foreach (var hub in WeaponHubs) hub.weapon?.Reloading();
    }

    // State of the weapons, for the HUD

    public GunLauncher? GetGunLaucher() => gunLauncher;
    public bool IsLoadingProjectile() => gunLauncher?.IsReloadingShell() == true;
    public float GetProjectileReloadTimeRemaining() => gunLauncher?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => gunLauncher?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetProjectileReloadTime() => gunLauncher?.GetReloadTime() ?? 0;

    /// <summary>Always false, because the HUD shows the reload progress itself.</summary>
    public bool CanShowProgress() => false;

    /// <summary>Whether weapons may switch this effect on when they fire.</summary>
    public virtual bool CanUseEffect(Node effect) => true;

    public bool IsWeaponType(WeaponType type)
    {
        foreach (var hub in WeaponHubs)
            if (hub.weaponType == type) return true;
        return false;
    }

    /// <summary>Number of different weapon types on the vehicle. Counted once, then cached.</summary>
    public int GetCountWeaponType()
    {
        if (CountWeaponType < 0) CountWeaponType = WeaponHubs.Select(static hub => hub.weaponType).Distinct().Count();
        return CountWeaponType;
    }

    /// <summary>Number of shells fired when every weapon shoots once, at least 1.</summary>
    public int GetShots() => Math.Max(1, WeaponHubs.Sum(static hub => hub.weapon?.GetShots() ?? 0));

    public Weapon? GetPrimaryWeapon() => WeaponHubs.FirstOrDefault(static hub => hub.IsPrimary)?.weapon;

    /// <summary>Speed of the cannon's shells, in metres per second.</summary>
    public float ShellSpeed => WeaponHubs is [{ weapon: { shellSpeed: > 0 } cannon }, ..] ? cannon.shellSpeed : 1000;
    public RocketWeapon? GetSecondaryWeapon() => WeaponHubs.FirstOrDefault(static hub => !hub.IsPrimary)?.weapon as RocketWeapon;

    /// <summary>
    /// Numbers the barrels of all weapons consecutively. Clients identify barrels by these numbers, so this runs again whenever weapons
    /// change.
    /// </summary>
    private void AssignBarrelIndices()
    {
        var nextIndex = 0;
        foreach (var hub in WeaponHubs) nextIndex = hub.weapon?.SetBarrelIndex(nextIndex) ?? nextIndex;
    }

    private bool CanReplayShot(WeaponPoint hub) => hub.weapon != null && (!isMine || hub.weapon.CanFire());

    private void FireGuns(Vector3 target)
    {
        if (jointGunBarrel != null && !IsLoadingProjectile()) gunLauncher?.FireShell(jointGunBarrel, target);
    }
}
