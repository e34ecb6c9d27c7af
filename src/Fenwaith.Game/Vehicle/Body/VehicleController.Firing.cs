namespace Fenwaith.Game;

// The doors to the vehicle's weapons: for the player, for bots, for the HUD, and for shots received from other clients.
public partial class VehicleController
{
    private readonly VehicleWeapons _weapons;

    /// <inheritdoc cref="VehicleWeapons.Hubs"/>
    public ImmutableArray<WeaponPoint> WeaponHubs { get => _weapons.Hubs; set => _weapons.Hubs = value; }

    /// <inheritdoc cref="VehicleWeapons.ActiveShot"/>
    public int ActiveShot { get => _weapons.ActiveShot; set => _weapons.ActiveShot = value; }

    /// <summary>Fires all guns until <see cref="StopFire()"/> is called. Rockets have a button of their own.</summary>
    public void Fire() => _weapons.FireGuns();
    public void Fire(WeaponType weaponType) => _weapons.Fire(weaponType);

    public void StopFire()
    {
        if (isMine) tankNetwork?.SendEventFireStoped();
        _weapons.Launcher?.StopFire();
    }

    public void StopFire(WeaponType weaponType)
    {
        if (isMine) tankNetwork?.SendEventFireStoped();
        _weapons.Launcher?.StopFire(weaponType);
    }

    /// <inheritdoc cref="VehicleWeapons.FireSalvo"/>
    public void AiFire(Vector3 target) => _weapons.FireSalvo(target);

    /// <summary>Fires one shot of a burst after a delay.</summary>
    public Routine FireFromSec(float delaySeconds, int shotInBurst) =>
        RunAfter(delaySeconds, () => _weapons.FireBurstShot(shotInBurst, weaponType: null));

    /// <inheritdoc cref="FireFromSec(float, int)"/>
    public Routine FireFromSec(float delaySeconds, int shotInBurst, WeaponType weaponType) =>
        RunAfter(delaySeconds, () => _weapons.FireBurstShot(shotInBurst, weaponType));

    // Shots that were fired on other clients

    public void Fire(Vector3 target) => _weapons.FireRocket(target);

    public void Fire(Vector3 target, int gunBarrelIndex, bool with_new_action) =>
        _weapons.ReplayShell(target, gunBarrelIndex, with_new_action);

    public void FireRocket(Vector3 target, int routeIndex, int gunBarrelIndex, bool with_new_action) =>
        _weapons.ReplayRocket(target, routeIndex, gunBarrelIndex, with_new_action);

    public void FireRocketToTank(VehicleController target, int routeIndex, int gunBarrelIndex, bool with_new_action) =>
        _weapons.ReplayRocket(target, routeIndex, gunBarrelIndex, with_new_action);

    public void WeaponReloading(int gunBarrelIndex) => _weapons.ReplayReloading();

    // State of the weapons

    public GunLauncher? GetGunLaucher() => _weapons.Launcher;
    public bool IsLoadingProjectile() => _weapons.Launcher?.IsReloadingShell() == true;
    public float GetProjectileReloadTimeRemaining() => _weapons.Launcher?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => _weapons.Launcher?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetProjectileReloadTime() => _weapons.Launcher?.GetReloadTime() ?? 0;

    /// <summary>Always false, because the HUD shows the reload progress itself.</summary>
    public bool CanShowProgress() => false;

    /// <summary>Whether weapons may switch this effect on when they fire.</summary>
    public virtual bool CanUseEffect(Node effect) => true;

    public bool IsWeaponType(WeaponType type) => _weapons.HasType(type);

    /// <inheritdoc cref="VehicleWeapons.WeaponTypeCount"/>
    public int GetCountWeaponType() => _weapons.WeaponTypeCount;

    /// <inheritdoc cref="VehicleWeapons.ShotCount"/>
    public int GetShots() => _weapons.ShotCount;
    public Weapon? GetPrimaryWeapon() => _weapons.PrimaryWeapon;
    public RocketWeapon? GetSecondaryWeapon() => _weapons.SecondaryWeapon;

    /// <inheritdoc cref="VehicleWeapons.ShellSpeed"/>
    public float ShellSpeed => _weapons.ShellSpeed;
}
