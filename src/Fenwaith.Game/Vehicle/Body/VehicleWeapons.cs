namespace Fenwaith.Game;

/// <summary>
/// The weapons of a vehicle, with which the player and bots fire. The <see cref="Launcher"/> fires the individual shots. A destroyed
/// vehicle can't fire.
/// </summary>
public sealed class VehicleWeapons(VehicleController vehicle)
{
    /// <summary>The mounting points of the weapons, starting with the cannon's.</summary>
    public ImmutableArray<WeaponPoint> Hubs { get; set; } = []; // an array, because every frame iterates over it

    /// <summary>Controls all weapons together, not only those that launch rockets.</summary>
    public GunLauncher? Launcher { get; private set; }
    public ShotReplay Replay { get; } = new(vehicle);

    /// <summary>Number of the current shot in a burst, from 1.</summary>
    public int ActiveShot { get; set; }

    public Weapon? PrimaryWeapon => Hubs.FirstOrDefault(static hub => hub.IsPrimary)?.weapon;
    public RocketWeapon? SecondaryWeapon => Hubs.FirstOrDefault(static hub => !hub.IsPrimary)?.weapon as RocketWeapon;

    /// <summary>Speed of the cannon's shells, in metres per second.</summary>
    public float ShellSpeed => Hubs is [{ weapon: { ShellSpeed: > 0 } cannon }, ..] ? cannon.ShellSpeed : 1000;

    public bool IsReloading => Launcher?.DisplayedWeapon?.IsReloadingShell() == true;
    public float ReloadSecondsLeft => Launcher?.DisplayedWeapon?.GetReloadTimeRemaining() ?? 0;

    /// <inheritdoc cref="Weapon.GetRemainingTimeToContinuousFire"/>
    public float BurstSecondsLeft => Launcher?.DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;

    /// <summary>Passes the vehicle's stats to its weapons, and reloads the rockets.</summary>
    public void ApplyStats()
    {
        foreach (var hub in Hubs)
        {
            if (hub.weapon is not { } weapon) continue;
            if (hub.IsPrimary) weapon.WeaponId = vehicle.WeaponId;
            weapon.ApplyStats(vehicle.Stats);
            if (vehicle.IsMine && weapon is RocketWeapon) GameGuiManager.Instance?.ControlPanel.Rockets.Show(weapon.Capacity);
        }
    }

    /// <summary>
    /// Connects the weapons with the vehicle. Also numbers the barrels of all weapons consecutively. Clients identify barrels by these
    /// numbers, so this runs again whenever weapons change.
    /// </summary>
    public void Connect()
    {
        Launcher ??= vehicle.Node.Get<GunLauncher>();
        var nextIndex = 0;
        foreach (var hub in Hubs) nextIndex = hub.weapon?.NumberBarrels(nextIndex) ?? nextIndex;
        Launcher?.Setup(vehicle);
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
            if (hub.weaponType != WeaponType.rocket) hub.weapon?.PullTrigger();
    }

    /// <summary>Fires all weapons of a type until they are stopped.</summary>
    public void Fire(WeaponType weaponType)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (hub.weapon?.WeaponType == weaponType) hub.weapon.PullTrigger();
    }

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public void StopFire(WeaponType? weaponType = null)
    {
        if (vehicle.IsMine) vehicle.Network?.SendEventFireStoped();
        Launcher?.StopFire(weaponType);
    }

    /// <summary>Fires rockets at a point. A vehicle without rockets fires its guns once instead.</summary>
    /// <param name="isSalvo">Whether to fire all rockets that are loaded, and not only one.</param>
    public void FireRocketsAt(Vector3 target, bool isSalvo)
    {
        if (vehicle.IsDestroyed) return;
        if (!HasType(WeaponType.rocket) && vehicle.Joints.Barrel != null && !IsReloading) Launcher?.FireAt(target);
        foreach (var hub in Hubs)
        {
            if (hub.weapon is not RocketWeapon rockets) continue;
            if (isSalvo) rockets.FireSalvoAt(target);
            else rockets.FireRocketAt(target);
        }
    }
}

/// <summary>Replays shots that were fired on another client. Each weapon only reacts to the indices of its own barrels.</summary>
public sealed class ShotReplay(VehicleController vehicle)
{
    public void FireShell(Vector3 target, int barrelIndex)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in vehicle.Weapons.Hubs)
            if (hub.weapon is { } weapon && CanReplay(weapon)) weapon.ReplayShell(barrelIndex, target);
    }

    public void FireRocket(Vector3 target, int routeIndex, int tubeIndex, VehicleController? enemy = null)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in vehicle.Weapons.Hubs)
            if (hub.weapon is RocketWeapon rockets && CanReplay(rockets)) rockets.ReplayRocket(tubeIndex, target, enemy, routeIndex);
    }

    public void Reload()
    {
        if (vehicle.IsDestroyed || vehicle.IsMine) return;
        foreach (var hub in vehicle.Weapons.Hubs) hub.weapon?.OnRemoteReload();
    }

    private bool CanReplay(Weapon weapon) => !vehicle.IsMine || weapon.CanStartFiring;
}
