namespace Fenwaith.Game;

// The numbers of this vehicle, its cannon and its rockets.
public partial class VehicleController
{
    private const int LevelsInBand = 5, LastLevel = 20;

    public int maxSpeed { get; set; } = 40;
    public int maxReverseSpeed { get; set; } = 10;
    public int viewRange { get; set; } = 300;
    public int Zoom { get; set; }

    /// <summary>Seconds for a full turn of the turret, and its limits in degrees; 0 is none.</summary>
    public int WeaponRotationSpeedInSecs { get; set; } = 14;
    public float WeaponRotationAngleMin { get; set; }
    public float WeaponRotationAngleMax { get; set; }

    public float ShotsPerMinute { get; set; } = 8;
    public bool EnableBurstFire { get; set; }
    public int numberOfShotsInBurst { get; set; } = 1;
    public float timeBetweenShots { get; set; } = 0.5f;
    public int shellDamageMin { get; set; } = 30;
    public int shellDamageMax { get; set; } = 90;
    public float ShellDamageFactor { get; set; } = 1;
    public int DamagePerHit { get; set; }
    public int Accuracy { get; set; }

    /// <summary>Of the cannon's upgrade; 0 also without one.</summary>
    public int CannonLevel { get; set; }

    /// <summary>Seconds, for rockets.</summary>
    public int ReloadTime { get; set; }

    /// <summary>From 1 to 4.</summary>
    public int RocketLevel { get; set; }
    public int RocketDamageMin { get; set; }
    public int RocketDamageMax { get; set; }

    /// <summary>Rockets for the whole battle.</summary>
    public int Capacity { get; set; }

    /// <summary>Percent, as are the next two.</summary>
    public int Ricochet { get; set; }
    public int HitAbsorption { get; set; }
    public int Flammability { get; set; }
    public bool FlamabilityResist { get; set; }

    /// <summary>The cannon first.</summary>
    public ImmutableArray<WeaponPoint> WeaponHubs { get; set; } = []; // gone through in every frame

    /// <summary>
    /// Takes over what the vehicle came into the battle with. May run before or after <see cref="OnGameManagerReadySetup"/>.
    /// </summary>
    public void SetupSettings(int tankId, int weaponId, bool isMine,
        TankSettings tankSettings, WeaponSettings weaponSettings, WeaponSettings rocketsSettings, bool isAI)
    {
        IsAI = isAI;
        TankId = tankId;
        WeaponId = weaponId;
        TakeOver(TankManager.Instance.GetTank(tankId), tankSettings);
        TakeOver(weaponSettings, rocketsSettings);
        ParametersController?.SetUp(this, maxSpeed, maxReverseSpeed, IsAI);
        if (isAI) SetupBot();
        if (isMine) GameManager.UpdateManagersByMyTankSettings(tankSettings);
        PlaceWeapons();
        rocketLocking ??= Node.Get<RocketLocking>();
        if (rocketLocking != null) rocketLocking.Setup(isAI, isMine);
        else FWDebug.LogError("Rocket Locking is still null");
        SetupWeaponJoints();
        SetupWeaponParameters(weaponId);
        SetupGunLauncher(); // it has to know the weapons that have just been placed
        UpdateBodyMode();
    }

    /// <summary>
    /// The same for a vehicle that nobody has told anything about: the player's own weapons and upgrades, or those that its model
    /// comes with.
    /// </summary>
    public void SetupOwnSettings()
    {
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        var upgrades = new TankUpgrades(TankId);
        var gun = isMine && upgrades.WeaponPrimaryID > 0 ? upgrades.WeaponPrimaryID : tanks.GetDefaultPrimaryWeapon(TankId);
        var rockets = isMine && upgrades.WeaponSecondaryID > 0 ? upgrades.WeaponSecondaryID : tanks.GetDefaultSecondaryWeapon(TankId);
        SetupSettings(TankId, gun, isMine, tanks.GetCurrentTankSettingsById(TankId),
            weapons.GetCurrentWeaponSettingsById(gun), weapons.GetCurrentWeaponSettingsById(rockets), IsAI);
    }

    /// <summary>Hands the numbers to the weapons on the vehicle.</summary>
    public void SetupWeaponParameters(int primary_weapon_id)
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
            weapon.WeaponId = primary_weapon_id;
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
        if (isMine) GameGuiManager.Instance?.gameHudController.SetRocketCapacity(Capacity);
    }

    /// <summary>Five levels make a band; other levels stay as they are.</summary>
    internal static int RocketBand(int level) =>
        level is < 0 or > LastLevel ? level : Math.Max(1, (level + LevelsInBand - 1) / LevelsInBand);

    private void TakeOver(Tank model, TankSettings settings)
    {
        WeaponRotationAngleMin = model.TurretRotationAngleMin;
        WeaponRotationAngleMax = model.TurretRotationAngleMax;
        EnableBurstFire = model.EnableBurstFire;
        numberOfShotsInBurst = model.NumberOfShotsInBurst;
        timeBetweenShots = model.TimeBetweenShots;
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

    private void TakeOver(WeaponSettings gun, WeaponSettings rockets)
    {
        ShotsPerMinute = gun.ShotsPerMinute;
        shellDamageMin = gun.ShellDamageMin;
        shellDamageMax = gun.ShellDamageMax;
        ShellDamageFactor = gun.ShellDamageFactor;
        Accuracy = gun.weaponAccuracy;
        CannonLevel = gun.Level;
        DamagePerHit = gun.weaponDamagePerHit;
        RocketLevel = RocketBand(rockets.Level);
        RocketDamageMin = rockets.ShellDamageMin;
        RocketDamageMax = rockets.ShellDamageMax;
        ReloadTime = rockets.ReloadTime;
        Capacity = rockets.Capacity;
    }

    /// <summary>Puts the chosen cannon into the place of the template's. -1: its player fights without one.</summary>
    private void PlaceWeapons()
    {
        var path = WeaponId < 1 ? "" : WeaponManager.Instance.ResolveTankResourcePathById(WeaponId);
        if (WeaponId == 0) FWDebug.LogError("Weapon id is 0 :" + Node.Name);
        foreach (var hub in WeaponHubs)
        {
            if (!hub.IsPrimary || !hub.IsReplaceable || hub.jointPoint is not { } joint) continue;
            if (joint.ChildCount > 0) joint.Child(0).Destroy();
            if (path == "") continue;
            if (Library.Find<Template>(path) is not { } template)
            {
                FWDebug.LogError($"Weapon instantiate fault :{Node.Name} weapon path: {path}");
                continue;
            }
            var model = template.Make(joint);
            model.LocalPosition = default;
            model.LocalRotation = Quaternion.Identity;
            model.LocalScale = Vector3.One;
            hub.weapon = model.Get<Weapon>();
        }
    }
}
