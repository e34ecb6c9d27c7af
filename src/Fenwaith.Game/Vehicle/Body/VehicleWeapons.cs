namespace Fenwaith.Game;

/// <summary>
/// The weapons of a vehicle. The player and bots fire them here, and shots of other clients are replayed. A destroyed vehicle can't fire.
/// </summary>
public sealed class VehicleWeapons(VehicleController vehicle)
{
    private int? _weaponTypeCount;

    /// <summary>The mounting points of the weapons, starting with the cannon's.</summary>
    public ImmutableArray<WeaponPoint> Hubs { get; set; } = []; // an array, because every frame iterates over it
    public GunLauncher? Launcher { get; private set; }

    /// <summary>Number of the current shot in a burst, from 1.</summary>
    public int ActiveShot { get; set; }

    public Weapon? PrimaryWeapon => Hubs.FirstOrDefault(static hub => hub.IsPrimary)?.weapon;
    public RocketWeapon? SecondaryWeapon => Hubs.FirstOrDefault(static hub => !hub.IsPrimary)?.weapon as RocketWeapon;

    /// <summary>Number of different weapon types on the vehicle. Counted once, then cached.</summary>
    public int WeaponTypeCount => _weaponTypeCount ??= Hubs.Select(static hub => hub.weaponType).Distinct().Count();

    /// <summary>Number of shells fired when every weapon shoots once, at least 1.</summary>
    public int ShotCount => Math.Max(1, Hubs.Sum(static hub => hub.weapon?.GetShots() ?? 0));

    /// <summary>Speed of the cannon's shells, in metres per second.</summary>
    public float ShellSpeed => Hubs is [{ weapon: { shellSpeed: > 0 } cannon }, ..] ? cannon.shellSpeed : 1000;

    /// <summary>
    /// Connects the weapons with the vehicle. Also numbers the barrels of all weapons consecutively. Clients identify barrels by these
    /// numbers, so this runs again whenever weapons change.
    /// </summary>
    public void Connect()
    {
        Launcher ??= vehicle.Node.Get<GunLauncher>();
        var nextIndex = 0;
        foreach (var hub in Hubs) nextIndex = hub.weapon?.SetBarrelIndex(nextIndex) ?? nextIndex;
        Launcher?.Setup(vehicle, vehicle.ShotsPerMinute);
    }

    public bool HasType(WeaponType type)
    {
        foreach (var hub in Hubs)
            if (hub.weaponType == type) return true;
        return false;
    }

    /// <summary>Fires all guns until they are stopped. Rockets have a button of their own.</summary>
    public void FireGuns()
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (hub.weaponType != WeaponType.rocket) hub.weapon?.Fire();
    }

    public void Fire(WeaponType weaponType)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (hub.weapon?.weaponType == weaponType) hub.weapon.Fire();
    }

    /// <summary>Fires the guns where they point, as one shot of a burst.</summary>
    /// <param name="weaponType">The weapons to fire, or null for all of them.</param>
    public void FireBurstShot(int shotInBurst, WeaponType? weaponType)
    {
        ActiveShot = shotInBurst;
        if (vehicle.GetJointGunBarrel() is not { } barrel) return;
        if (weaponType is { } type) Launcher?.FireShell(barrel, shotInBurst, type);
        else Launcher?.FireShell(barrel, shotInBurst);
    }

    /// <summary>Fires a bot's whole salvo of rockets at a point. A vehicle without a rocket launcher fires its guns instead.</summary>
    public void FireSalvo(Vector3 target)
    {
        if (vehicle.IsDestroyed) return;
        FireGunsWithoutLauncher(target);
        foreach (var hub in Hubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.AiFireShell(target, with_new_action: true);
    }

    /// <summary>Fires a single rocket at a point. A vehicle without a rocket launcher fires its guns instead.</summary>
    public void FireRocket(Vector3 target)
    {
        if (vehicle.IsDestroyed) return;
        FireGunsWithoutLauncher(target);
        foreach (var hub in Hubs)
            if (hub.weaponType == WeaponType.rocket) hub.weapon?.FireRocketShell(target, with_new_action: true);
    }

    // The following methods replay shots that were fired on other clients. Each weapon only reacts to the indices of its own barrels.

    public void ReplayShell(Vector3 target, int barrelIndex, bool isNewAction)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (CanReplayShot(hub)) hub.weapon!.FireShell(barrelIndex, target, isNewAction);
    }

    public void ReplayRocket(Vector3 target, int routeIndex, int barrelIndex, bool isNewAction)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (CanReplayShot(hub)) hub.weapon!.FireRocketShell(barrelIndex, target, routeIndex, isNewAction);
    }

    public void ReplayRocket(VehicleController target, int routeIndex, int barrelIndex, bool isNewAction)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (CanReplayShot(hub)) hub.weapon!.FireRocketShell(barrelIndex, target, routeIndex, isNewAction);
    }

    public void ReplayReloading()
    {
        if (vehicle.IsDestroyed || vehicle.isMine) return;
        foreach (var hub in Hubs) hub.weapon?.Reloading();
    }

    private bool CanReplayShot(WeaponPoint hub) => hub.weapon != null && (!vehicle.isMine || hub.weapon.CanFire());

    private void FireGunsWithoutLauncher(Vector3 target)
    {
        if (HasType(WeaponType.rocket) || vehicle.GetJointGunBarrel() is not { } barrel) return;
        if (Launcher is { } launcher && !launcher.IsReloadingShell()) launcher.FireShell(barrel, target);
    }
}
