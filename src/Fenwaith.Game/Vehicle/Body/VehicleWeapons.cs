namespace Fenwaith.Game;

/// <summary>The weapons of a vehicle: its cannon, perhaps other guns, and rockets. A destroyed vehicle can't fire.</summary>
public sealed class VehicleWeapons(VehicleController vehicle)
{
    private const float DefaultShellSpeed = 1000;

    /// <summary>Raised with the number of rockets that are left.</summary>
    public event Action<int>? RocketCountChanged;

    /// <summary>The weapons' mounts, starting with the cannon's.</summary>
    public ImmutableArray<WeaponPoint> Mounts { get; set; } = []; // an array, because every frame iterates over it

    /// <summary>Updates all weapons. Null until the vehicle is equipped.</summary>
    public GunLauncher? FireControl { get; private set; }
    public ShotReplay Replay { get; } = new(vehicle);

    /// <summary>Number of the current shot in a burst, from 1. The player's reticle shows it.</summary>
    public int ActiveShot { get; set; }

    public Weapon? Cannon => Mounts.FirstOrDefault(static mount => mount.IsPrimary)?.Weapon;
    public RocketWeapon? RocketLauncher =>
        Mounts.FirstOrDefault(static mount => !mount.IsPrimary)?.Weapon as RocketWeapon;

    /// <summary>Speed of the cannon's shells, in metres per second.</summary>
    public float ShellSpeed => Cannon is { ShellSpeed: > 0 } cannon ? cannon.ShellSpeed : DefaultShellSpeed;

    public bool IsReloading => FireControl?.DisplayedWeapon?.Reload.IsReloading == true;
    public float ReloadSecondsLeft => FireControl?.DisplayedWeapon?.Reload.RemainingReloadSeconds ?? 0;

    /// <inheritdoc cref="Weapon.GetRemainingTimeToContinuousFire"/>
    public float BurstSecondsLeft => FireControl?.DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;

    /// <summary>Passes the vehicle's stats to its weapons, and reloads the rockets.</summary>
    public void ApplyStats()
    {
        foreach (var mount in Mounts)
        {
            if (mount.Weapon is not { } weapon) continue;
            if (mount.IsPrimary) weapon.WeaponId = vehicle.WeaponId;
            weapon.ApplyStats(vehicle.Stats);
            if (weapon is RocketWeapon rockets) ReportRocketCount(rockets.RocketsLeft);
        }
    }

    internal void ReportRocketCount(int count) => RocketCountChanged?.Invoke(count);

    /// <summary>Replaces the cannon of the vehicle's template.</summary>
    /// <param name="weaponId">-1 to only remove it.</param>
    public void MountCannon(int weaponId)
    {
        if (weaponId == 0) Log.Error("Weapon id is 0 :" + vehicle.Node.Name);
        var templatePath = weaponId > 0 ? Fenwaith.Game.Weapons.Get(weaponId).TemplatePath : null;

        foreach (var mount in Mounts)
        {
            if (!mount.IsPrimary || !mount.IsReplaceable || mount.Joint is not { } joint) continue;
            if (joint.ChildCount > 0) joint.Child(0).Destroy(); // the old cannon
            if (templatePath == null) continue; // there is no new cannon

            if (Library.Find<Template>(templatePath) is { } template) mount.Weapon = CreateCannon(template, joint);
            else Log.Error($"Weapon instantiate fault :{vehicle.Node.Name} weapon path: {templatePath}");
        }
    }

    /// <summary>Connects all weapons, and numbers their barrels. Called again when weapons have changed.</summary>
    public void Connect()
    {
        FireControl ??= vehicle.Node.Get<GunLauncher>();
        var nextIndex = 0; // clients identify barrels by their index
        foreach (var mount in Mounts) nextIndex = mount.Weapon?.NumberBarrels(nextIndex) ?? nextIndex;
        FireControl?.Setup(vehicle);
    }

    public bool HasType(WeaponType type)
    {
        foreach (var mount in Mounts)
            if (mount.WeaponType == type) return true;
        return false;
    }

    /// <summary>Fires all guns until they are stopped. Rockets have a button of their own.</summary>
    public void FireGuns()
    {
        if (vehicle.IsDestroyed) return;
        foreach (var mount in Mounts)
            if (mount.WeaponType != WeaponType.rocket) mount.Weapon?.Trigger.Pull();
    }

    public void Fire(WeaponType weaponType)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var mount in Mounts)
            if (mount.Weapon?.WeaponType == weaponType) mount.Weapon.Trigger.Pull();
    }

    /// <param name="weaponType">The weapons to stop, or null for all of them.</param>
    public void StopFire(WeaponType? weaponType = null)
    {
        if (vehicle.IsMine) vehicle.Network?.Calls?.SendStoppedFire();
        FireControl?.StopFire(weaponType);
    }

    /// <summary>Fires rockets at a point. A vehicle without rockets fires its guns once instead.</summary>
    /// <param name="isSalvo">Whether to fire all rockets that are loaded, and not only one.</param>
    public void FireRocketsOrGunsAt(Vector3 target, bool isSalvo)
    {
        if (vehicle.IsDestroyed) return;
        var canFireGuns = vehicle.Joints.Barrel != null && !IsReloading;
        if (!HasType(WeaponType.rocket) && canFireGuns) FireControl?.FireAt(target);

        foreach (var mount in Mounts)
        {
            if (mount.Weapon is not RocketWeapon rockets) continue;
            if (isSalvo) rockets.FireSalvoAt(target);
            else rockets.FireRocketAt(target);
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
}
