namespace Fenwaith.Game;

// The stats of this vehicle, its cannon and its rockets.
public partial class VehicleController
{
    private const int LevelsPerBand = 5, MaxLevel = 20;

    public int maxSpeed { get; set; } = 40;
    public int maxReverseSpeed { get; set; } = 10;
    public int viewRange { get; set; } = 300;
    public int Zoom { get; set; }

    /// <summary>Approximate duration of a full turn of the turret, in seconds.</summary>
    public int WeaponRotationSpeedInSecs { get; set; } = 14;

    /// <summary>Smallest angle to which the turret can turn, in degrees. This and the largest angle are 0 if there is no limit.</summary>
    public float WeaponRotationAngleMin { get; set; }

    /// <summary>Largest angle to which the turret can turn, in degrees. This and the smallest angle are 0 if there is no limit.</summary>
    public float WeaponRotationAngleMax { get; set; }

    /// <summary>The angles between which the turret can turn, in degrees, or null if it can turn all the way round.</summary>
    public (float Min, float Max)? TurretYawRange =>
        (WeaponRotationAngleMin, WeaponRotationAngleMax) is (0, 0) ? null : (WeaponRotationAngleMin, WeaponRotationAngleMax);

    public float ShotsPerMinute { get; set; } = 8;
    public bool EnableBurstFire { get; set; }
    public int numberOfShotsInBurst { get; set; } = 1;
    public float timeBetweenShots { get; set; } = 0.5f;
    public int shellDamageMin { get; set; } = 30;
    public int shellDamageMax { get; set; } = 90;
    public float ShellDamageFactor { get; set; } = 1;
    public int DamagePerHit { get; set; }
    public int Accuracy { get; set; }

    /// <summary>Upgrade level of the cannon, or 0 without a cannon.</summary>
    public int CannonLevel { get; set; }

    /// <summary>Seconds that the rocket launcher takes to reload.</summary>
    public int ReloadTime { get; set; }

    /// <summary>Upgrade level of the rockets, grouped into bands from 1 to 4. See <see cref="GetRocketBand"/>.</summary>
    public int RocketLevel { get; set; }
    public int RocketDamageMin { get; set; }
    public int RocketDamageMax { get; set; }

    /// <summary>Number of rockets for the whole battle.</summary>
    public int Capacity { get; set; }

    /// <summary>Chance in percent that a hit ricochets. Different rules apply to grazing hits.</summary>
    public int Ricochet { get; set; }

    /// <summary>Percentage of the damage that the armour absorbs.</summary>
    public int HitAbsorption { get; set; }

    /// <summary>Chance in percent that a hit on the engine sets the vehicle on fire.</summary>
    public int Flammability { get; set; }
    public bool FlamabilityResist { get; set; }

    /// <summary>
    /// Applies the settings with which the vehicle enters the battle. May run before or after <see cref="OnGameManagerReadySetup"/>.
    /// </summary>
    public void SetupSettings(int tankId, int weaponId, bool isMine,
        TankSettings tankSettings, WeaponSettings weaponSettings, WeaponSettings rocketSettings, bool isAI)
    {
        IsAI = isAI;
        TankId = tankId;
        WeaponId = weaponId;
        ApplySettings(TankManager.Instance.GetTank(tankId), tankSettings);
        ApplySettings(weaponSettings, rocketSettings);
        ParametersController?.SetUp(this, maxSpeed, maxReverseSpeed, IsAI);
        if (isAI) SetupBot();
        if (isMine) GameManager.UpdateManagersByMyTankSettings(tankSettings);
        MountWeapons();
        rocketLocking ??= Node.Get<RocketLocking>();
        if (rocketLocking != null) rocketLocking.Setup(isAI, isMine);
        else Log.Error("Rocket Locking is still null");
        SetupWeaponJoints();
        SetupWeaponParameters(weaponId);
        _weapons.Connect(); // uses the weapons that the calls above have set up
        UpdateKinematicState();
    }

    /// <summary>
    /// Sets up a vehicle for which no settings were received: with the player's own weapons and upgrades, or else with the default weapons
    /// of its model.
    /// </summary>
    public void SetupDefaultSettings()
    {
        var (tankManager, weaponManager) = (TankManager.Instance, WeaponManager.Instance);
        var upgrades = new TankUpgrades(TankId);
        var gunId = isMine && upgrades.WeaponPrimaryID > 0 ? upgrades.WeaponPrimaryID : tankManager.GetDefaultPrimaryWeapon(TankId);
        var rocketId = isMine && upgrades.WeaponSecondaryID > 0
            ? upgrades.WeaponSecondaryID
            : tankManager.GetDefaultSecondaryWeapon(TankId);
        SetupSettings(TankId, gunId, isMine, tankManager.GetCurrentTankSettingsById(TankId),
            weaponManager.GetCurrentWeaponSettingsById(gunId), weaponManager.GetCurrentWeaponSettingsById(rocketId), IsAI);
    }

    /// <summary>Copies the vehicle's weapon stats to its weapons.</summary>
    public void SetupWeaponParameters(int cannonId)
    {
        foreach (var hub in WeaponHubs)
        {
            if (hub.weapon is not { } weapon) continue;
            weapon.shellDamageMin = shellDamageMin;
            weapon.shellDamageMax = shellDamageMax;
            weapon.shotsPerMinute = ShotsPerMinute;
            weapon.stretchingReticleSettings.MaxStretchingReticleSize = Accuracy;
            if (hub.weaponType == WeaponType.rocket) SetupRocketParameters(weapon);
            if (!hub.IsPrimary) continue;
            weapon.WeaponId = cannonId;
            weapon.shellDamageFactor = ShellDamageFactor;
            if (weapon.GetType() == typeof(MultibarreledWeapon)) ((MultibarreledWeapon)weapon).SetDelay();
        }
    }

    private void SetupRocketParameters(Weapon launcher)
    {
        launcher.shellDamageMin = RocketDamageMin;
        launcher.shellDamageMax = RocketDamageMax;
        launcher.shellReloadTime = ReloadTime;
        launcher.Capacity = Capacity;
        if (isMine) GameGuiManager.Instance?.gameHudController.Rockets.Show(Capacity);
    }

    /// <summary>
    /// Groups the upgrade levels from 0 to 20 into bands from 1 to 4, with five levels each. Other levels are returned unchanged.
    /// </summary>
    internal static int GetRocketBand(int level) =>
        level is < 0 or > MaxLevel ? level : Math.Max(1, (level + LevelsPerBand - 1) / LevelsPerBand);

    private void ApplySettings(Tank tank, TankSettings settings)
    {
        WeaponRotationAngleMin = tank.TurretRotationAngleMin;
        WeaponRotationAngleMax = tank.TurretRotationAngleMax;
        EnableBurstFire = tank.EnableBurstFire;
        numberOfShotsInBurst = tank.NumberOfShotsInBurst;
        timeBetweenShots = tank.TimeBetweenShots;
        HP = MaxHP = settings.shieldHP;
        viewRange = settings.rangeRange;
        Zoom = settings.rangeZoom;
        WeaponRotationSpeedInSecs = settings.engineCannonTurretRotation;
        maxSpeed = settings.MaxSpeed;
        maxReverseSpeed = settings.MaxReverseSpeed;
        Ricochet = settings.shieldRicochet;
        HitAbsorption = settings.shieldHitAbsorption;
        Flammability = settings.engineFlammability;
        FlamabilityResist = settings.flamabilityResist == 1;
    }

    private void ApplySettings(WeaponSettings gunSettings, WeaponSettings rocketSettings)
    {
        ShotsPerMinute = gunSettings.ShotsPerMinute;
        shellDamageMin = gunSettings.ShellDamageMin;
        shellDamageMax = gunSettings.ShellDamageMax;
        ShellDamageFactor = gunSettings.ShellDamageFactor;
        Accuracy = gunSettings.weaponAccuracy;
        CannonLevel = gunSettings.Level;
        DamagePerHit = gunSettings.weaponDamagePerHit;
        RocketLevel = GetRocketBand(rocketSettings.Level);
        RocketDamageMin = rocketSettings.ShellDamageMin;
        RocketDamageMax = rocketSettings.ShellDamageMax;
        ReloadTime = rocketSettings.ReloadTime;
        Capacity = rocketSettings.Capacity;
    }

    /// <summary>
    /// Replaces the template's cannon with the chosen one. With a <see cref="WeaponId"/> of -1 the player fights without a cannon.
    /// </summary>
    private void MountWeapons()
    {
        var templatePath = WeaponId < 1 ? "" : WeaponManager.Instance.ResolveTankResourcePathById(WeaponId);
        if (WeaponId == 0) Log.Error("Weapon id is 0 :" + Node.Name);
        foreach (var hub in WeaponHubs)
        {
            if (!hub.IsPrimary || !hub.IsReplaceable || hub.jointPoint is not { } joint) continue;
            if (joint.ChildCount > 0) joint.Child(0).Destroy();
            if (templatePath == "") continue;
            if (Library.Find<Template>(templatePath) is not { } template)
            {
                Log.Error($"Weapon instantiate fault :{Node.Name} weapon path: {templatePath}");
                continue;
            }
            var model = template.Instantiate(joint);
            model.LocalPosition = default;
            model.LocalRotation = Quaternion.Identity;
            model.LocalScale = Vector3.One;
            hub.weapon = model.Get<Weapon>();
        }
    }
}
