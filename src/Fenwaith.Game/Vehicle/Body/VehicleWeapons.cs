namespace Fenwaith.Game;

/// <summary>The weapons of a vehicle, which the player and bots fire here. A destroyed vehicle can't fire.</summary>
public sealed class VehicleWeapons(VehicleController vehicle)
{
    private int? _weaponTypeCount;

    /// <summary>The mounting points of the weapons, starting with the cannon's.</summary>
    public ImmutableArray<WeaponPoint> Hubs { get; set; } = []; // an array, because every frame iterates over it
    public GunLauncher? Launcher { get; private set; }
    public ShotReplay Replay { get; } = new(vehicle);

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

    public bool IsReloading => Launcher?.DisplayedWeapon?.IsReloadingShell() == true;
    public float ReloadSecondsLeft => Launcher?.DisplayedWeapon?.GetReloadTimeRemaining() ?? 0;

    /// <inheritdoc cref="Weapon.GetRemainingTimeToContinuousFire"/>
    public float BurstSecondsLeft => Launcher?.DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;

    /// <summary>
    /// Replaces the template's cannon with the chosen one. With a <see cref="VehicleController.WeaponId"/> of -1 the player fights without
    /// a cannon.
    /// </summary>
    public void MountCannon()
    {
        var templatePath = vehicle.WeaponId < 1 ? "" : Weapons.Get(vehicle.WeaponId).TemplatePath;
        if (vehicle.WeaponId == 0) Log.Error("Weapon id is 0 :" + vehicle.Node.Name);
        foreach (var hub in Hubs)
        {
            if (!hub.IsPrimary || !hub.IsReplaceable || hub.jointPoint is not { } joint) continue;
            if (joint.ChildCount > 0) joint.Child(0).Destroy();
            if (templatePath == "") continue;
            if (Library.Find<Template>(templatePath) is { } template) hub.weapon = CreateCannon(template, joint);
            else Log.Error($"Weapon instantiate fault :{vehicle.Node.Name} weapon path: {templatePath}");
        }
    }

    private static Weapon? CreateCannon(Template template, Node joint)
    {
        var model = template.Instantiate(joint);
        model.LocalPosition = default;
        model.LocalRotation = Quaternion.Identity;
        model.LocalScale = Vector3.One;
        return model.Get<Weapon>();
    }

    /// <summary>Passes the vehicle's stats to its weapons, and reloads the rockets.</summary>
    public void ApplyStats()
    {
        foreach (var hub in Hubs)
        {
            if (hub.weapon is not { } weapon) continue;
            if (hub.IsPrimary) weapon.WeaponId = vehicle.WeaponId;
            weapon.ApplyStats(vehicle.Stats);
            if (vehicle.isMine && weapon is RocketWeapon) GameGuiManager.Instance?.ControlPanel.Rockets.Show(weapon.Capacity);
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
        foreach (var hub in Hubs) nextIndex = hub.weapon?.SetBarrelIndex(nextIndex) ?? nextIndex;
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
            if (hub.weaponType != WeaponType.rocket) hub.weapon?.Fire();
    }

    public void Fire(WeaponType weaponType)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in Hubs)
            if (hub.weapon?.weaponType == weaponType) hub.weapon.Fire();
    }

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public void StopFire(WeaponType? weaponType = null)
    {
        if (vehicle.isMine) vehicle.tankNetwork?.SendEventFireStoped();
        Launcher?.StopFire(weaponType);
    }

    /// <summary>Fires one shot of a burst after a delay.</summary>
    /// <param name="weaponType">The weapons to fire, or null for all of them.</param>
    public Routine FireBurstShotLater(float seconds, int shotInBurst, WeaponType? weaponType) => vehicle.RunAfter(seconds, () =>
    {
        ActiveShot = shotInBurst;
        if (vehicle.Joints.Barrel != null) Launcher?.FireShell(weaponType);
    });

    /// <summary>Fires a bot's whole salvo of rockets at a point. A vehicle without a rocket launcher fires its guns instead.</summary>
    public void FireSalvo(Vector3 target)
    {
        if (vehicle.IsDestroyed) return;
        FireGunsWithoutLauncher(target);
        foreach (var hub in Hubs)
            if (hub.weapon is RocketWeapon rockets) rockets.FireSalvoAt(target);
    }

    /// <summary>Fires a single rocket at a point. A vehicle without a rocket launcher fires its guns instead.</summary>
    public void FireRocket(Vector3 target)
    {
        if (vehicle.IsDestroyed) return;
        FireGunsWithoutLauncher(target);
        foreach (var hub in Hubs)
            if (hub.weapon is RocketWeapon rockets) rockets.FireRocketAt(target);
    }

    private void FireGunsWithoutLauncher(Vector3 target)
    {
        if (!HasType(WeaponType.rocket) && vehicle.Joints.Barrel != null && !IsReloading) Launcher?.FireAt(target);
    }
}
