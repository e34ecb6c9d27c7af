namespace Fenwaith.Game;

// The life of a vehicle: it is created and started, then set up by the network and by the battle, in either order, and finally destroyed.
public partial class VehicleController
{
    /// <summary>Whether the battle has set this vehicle up.</summary>
    public bool IsReady { get; private set; }

    /// <summary>The battle, or null until it is ready.</summary>
    internal GameManager? gameManager { get; private set; }

    /// <summary>Whether the player has chosen low graphics quality.</summary>
    public bool HasLowQuality { get; private set; }

    /// <summary>Full hit points, from the vehicle's template until the settings for the battle replace them.</summary>
    public int HP { get; set; } = 190;

    // Names of the nodes that every vehicle template has to contain.
    public virtual string ExhaustEmitorsSceneNodeName => "exhaust_emitors";
    public virtual string CameraTargetName => "CameraTarget";
    public virtual string TankCulledColliderName => "TankCulledCollider";
    public virtual string TankClashColliderName => "TankClashCollider";
    public virtual string CollidersName => "colliders";
    public virtual string JointTurretName => "joint_turret";
    public virtual string JointGunBarrelName => "joint_gunbarrel";
    public virtual string JointGunMantletName => "joint_gunmantlet";

    public DestroyType typeDestroyed { get; set; }

    /// <summary>Whether this is a wreck that physics no longer moves.</summary>
    public bool IsFrozen { get; protected set; }
    public bool IsFrozenWreck => IsDestroyed && IsFrozen;

    /// <summary>Seconds from the destruction until physics stops moving the wreck.</summary>
    public virtual float MaxTimeToParalizeTank => 5;

    /// <summary>
    /// Height above the ground at which the vehicle exploded without leaving a wreck, in metres. 0 for all other vehicles. The camera looks
    /// at the ground below the explosion.
    /// </summary>
    public float ExplosionHeight { get; protected set; }

    public override void OnCreated()
    {
        SetupOptimizations();
        if (rigidbody != null) rigidbody.IsKinematic = true;
        Health.Refill(HP);
        HitEnemies = 0;
        Joints.Find(IntactModel);
        Node.Add(EnergyShield);
        Node.Add(EngineFire);
        Node.Add(Spray);
        Node.Add(Visibility);
        Node.Add(CrosshairOutline);
        EngineSound.SetUp();
        ParametersController = Node.Get<TrackController>();
    }

    public override void OnStarted()
    {
        IsFrozen = false;
        typeDestroyed = DestroyType.none;
        rocketLocking = Node.Get<RocketLocking>();
        if (AppManager.HasToSetupTestData) OfflineVehicle.SetUp(this);
        if (rocketLocking == null) return;
        rocketLocking.IsEnabled = Weapons.HasType(WeaponType.rocket);
        if (!rocketLocking.IsEnabled) rocketLocking = null;
    }

    public void Setup(bool isMine)
    {
        this.isMine = isMine;
        if (isMine)
        {
            IsPlatinum = UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;
            IgnoreCollidersForGunSightRaycast();
            TurretAim.MeasureMuzzleOffset();
            CameraMount.Measure();
        }
        UpdateKinematicState();
        Joints.FindWeaponJoints();
    }

    /// <summary>
    /// Applies the settings with which the vehicle enters the battle. May run before or after <see cref="OnGameManagerReadySetup"/>.
    /// </summary>
    public void SetupSettings(int tankId, int weaponId, bool isMine,
        TankSettings tankSettings, WeaponSettings weaponSettings, WeaponSettings rocketSettings, bool isAI)
    {
        IsAI = isAI;
        TankId = tankId;
        WeaponId = weaponId;
        Stats.Apply(Tanks.Get(tankId), tankSettings);
        Stats.Apply(weaponSettings, rocketSettings);
        HP = tankSettings.shieldHP;
        Health.Refill(HP);
        ParametersController?.SetUp(this, Stats.MaxSpeed, Stats.MaxReverseSpeed, IsAI);
        if (isAI) BotParts.LetAiDrive();
        if (isMine) GameManager.UpdateManagersByMyTankSettings(tankSettings);
        Weapons.MountCannon();
        rocketLocking ??= Node.Get<RocketLocking>();
        if (rocketLocking != null) rocketLocking.Setup(isAI, isMine);
        else Log.Error("Rocket Locking is still null");
        Joints.FindWeaponJoints();
        Weapons.ApplyStats();
        Weapons.Connect(); // uses the weapons that the calls above have set up
        UpdateKinematicState();
    }

    /// <summary>
    /// Sets up a vehicle for which no settings were received: with the player's own weapons and upgrades, or else with the default weapons
    /// of its model.
    /// </summary>
    public void SetupDefaultSettings()
    {
        var (vehicle, profile) = (Tanks.Get(TankId), UserSettings.Instance);
        var upgrades = new TankUpgrades(TankId);
        var gunId = isMine && upgrades.WeaponPrimaryID > 0 ? upgrades.WeaponPrimaryID : vehicle.DefaultPrimaryWeapon;
        var rocketId = isMine && upgrades.WeaponSecondaryID > 0
            ? upgrades.WeaponSecondaryID
            : vehicle.DefaultSecondaryWeapon;
        SetupSettings(TankId, gunId, isMine, profile.OwnedVehicles.GetSettings(TankId),
            profile.OwnedWeapons.GetSettings(gunId), profile.OwnedWeapons.GetSettings(rocketId), IsAI);
    }

    /// <summary>Runs in the first frame in which the battle is ready.</summary>
    public void OnGameManagerReadySetup()
    {
        ApplyGraphicsQuality(UserSettings.Instance.IsGameGraphicsLowQuality);
        gameManager = GameManager.Instance;
        EnergyShield.Hud = GameGuiManager.Instance?.gameHudController;
        EngineSound.Start();
        Weapons.Connect();
        UpdateKinematicState();
        IsReady = true;
    }

    public virtual void ApplyGraphicsQuality(bool isGfxLowQuality) => HasLowQuality = isGfxLowQuality;

    public Node? GetColliders() => SceneNodeUtils.GetChildByName(Node, CollidersName);

    /// <summary>Moves the colliders of the player's own vehicle to a layer that the crosshair's ray ignores.</summary>
    public virtual void IgnoreCollidersForGunSightRaycast()
    {
        var layer = GameLayerUtils.GetMyTankColliderLayer();
        if (GetColliders() is { } hullColliders) SetLayerRecursively(hullColliders, layer);
        if (Joints.TurretColliders is { } turretColliders) SetLayerRecursively(turretColliders, layer);
    }

    internal static void SetLayerRecursively(Node node, int layer)
    {
        node.Layer = layer;
        for (var i = 0; i < node.ChildCount; i++) SetLayerRecursively(node.Child(i), layer);
    }

    /// <summary>
    /// Lets physics move the vehicle's body if this machine simulates the vehicle, unless the drive moves the body itself. Every setup step
    /// calls this, because any of them can be the last.
    /// </summary>
    internal void UpdateKinematicState() =>
        rigidbody?.IsKinematic = !IsLocal || IsFrozen || ParametersController?.IsBodyKinematic == true;

    /// <summary>Destroys the vehicle. Each subclass decides what is left of it.</summary>
    /// <param name="shooter">The vehicle that fired the last shot, if any.</param>
    public virtual void Explode(Node? shooter = null)
    {
        if (rocketLocking is { IsEnabled: true }) rocketLocking.Unlock();
        Health.SetAfterHit(0);
        Visibility.RefreshCollider();
        Visibility.Shadow?.IsOn = true; // the shadow may have been hidden with the vehicle, but the wreck is visible
        typeDestroyed = DestroyType.wreck;
        if (isMine)
        {
            ParametersController?.StopStrafing();
            CrosshairOutline.Clear(); // the player now spectates and has no crosshair
        }
        ParametersController?.StopAsap();
        GameManager.Instance?.OnVehicleDestroyed(this, shooter);
    }

    /// <summary>Stops physics from moving the wreck.</summary>
    public void FreezeWreck()
    {
        IsFrozen = true;
        UpdateKinematicState();
    }
}
