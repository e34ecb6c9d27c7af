namespace Fenwaith.Game;

// Setup of a vehicle: it is created and started, then set up by the network and by the battle, in either order.
public partial class VehicleController
{
    private const int PlatinumChancePercent = 40;

    private bool isSetupReady;
    private AITracksController? aiTrackController;

    /// <summary>The battle, or null until it is ready.</summary>
    internal GameManager? gameManager { get; private set; }

    public bool isGfxLowQuality { get; private set; }

    /// <summary>The obstacle that bots steer around. Null in a battle without bots.</summary>
    protected AIDynamicAstarObstacle? aiDynamicObstacle { get; private set; }

    public override void OnCreated()
    {
        SetupOptimizations();
        if (rigidbody != null) rigidbody.IsKinematic = true;
        MaxHP = HP;
        HitEnemies = 0;
        SetupJointTurretWithCollidersByParent(lod0_tank);
        AddComponents();
        _engineSound.SetUp();
        ParametersController = Node.Get<TrackController>();
    }

    public override void OnStarted()
    {
        isTankParalized = false;
        typeDestroyed = DestroyType.none;
        rocketLocking = Node.Get<RocketLocking>();
        if (AppManager.HasToSetupTestData) SetupOfflineData();
        if (rocketLocking == null) return;
        rocketLocking.IsEnabled = IsWeaponType(WeaponType.rocket);
        if (!rocketLocking.IsEnabled) rocketLocking = null;
    }

    public void Setup(bool isMine)
    {
        this.isMine = isMine;
        if (isMine)
        {
            IsPlatinum = UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;
            IgnoreCollidersForGunSightRaycast();
            SetupCorrectionsForGunBarrelDislocationAndSniper();
        }
        UpdateKinematicState();
        SetupWeaponJoints();
    }

    /// <summary>Generates the player data of a vehicle for battles without a server.</summary>
    public void SetupOfflineData()
    {
        PlayerId = Dice.NextInteger(1, 1000);
        var randomPercent = Dice.NextInteger(1, 100);
        NickName = "Offline" + PlayerId.ToString(CultureInfo.InvariantCulture);
        var tankId = TankManager.Instance.ResolveIdByTemplateName(Node.Name);
        TankId = tankId > 0 ? tankId : TankManager.AlwaysUnlockedTankId;
        Setup(isMine);
        if (Node.Get<AIController>() is { } botController)
        {
            IsAI = true;
            SetupBot();
            botController.SetAITrackController();
            botController.StartPlayer();
            UpdateKinematicState();
        }
        ParametersController?.SetUp(this, maxSpeed, maxReverseSpeed, IsAI);
        GameConfig.Player = new()
        {
            ID = PlayerId,
            IsTeamA = isTeamA,
            IsPlatinum = randomPercent < PlatinumChancePercent,
            NickName = NickName,
            TankId = TankId,
            WeaponId = new TankUpgrades(TankId).WeaponPrimaryID,
        };
        RocketLevel = 1;
        rocketLocking?.Setup(IsAI, isMine);
        if (!isMine || GetPrimaryWeapon() is not { } weapon) return;
        GameGuiManager.Instance?.gameHudController.Rockets.Show(weapon.Capacity);
    }

    /// <summary>Runs in the first frame in which the battle is ready.</summary>
    public void OnGameManagerReadySetup()
    {
        ApplyGraphicsQuality(UserSettings.Instance.IsGameGraphicsLowQuality);
        gameManager = GameManager.Instance;
        _shield.Hud = GameGuiManager.Instance?.gameHudController;
        _engineSound.Start();
        _weapons.Connect();
        UpdateKinematicState();
        isSetupReady = true;
    }

    /// <summary>Collects the joints that turn with each weapon. Only robots have them.</summary>
    public virtual void SetupWeaponJoints() { }

    /// <summary>Moves the colliders of the player's own vehicle to a layer that the crosshair's ray ignores.</summary>
    public virtual void IgnoreCollidersForGunSightRaycast()
    {
        var layer = GameLayerUtils.GetMyTankColliderLayer();
        if (GetColliders() is { } hullColliders) SetLayerRecursively(hullColliders, layer);
        if (turret_colliders != null) SetLayerRecursively(turret_colliders, layer);
    }

    public virtual void ApplyGraphicsQuality(bool isGfxLowQuality) => this.isGfxLowQuality = isGfxLowQuality;

    /// <summary>
    /// Lets physics move the vehicle's body if this machine simulates the vehicle, unless the drive moves the body itself. Every setup step
    /// calls this, because any of them can be the last.
    /// </summary>
    protected void UpdateKinematicState()
    {
        rigidbody?.IsKinematic = !IsLocal || isTankParalized || ParametersController?.IsBodyKinematic == true;
    }

    private void SetupBot()
    {
        if (aiTrackController == null)
        {
            Node.Add(aiTrackController = new AITracksController());
            if (ParametersController != null) aiTrackController.SetUp(ParametersController);
        }
        aiController = Node.Get<AIController>();
        if (aiController == null) Node.Add(aiController = new AIController());
        AIManager.Instance?.AddAIController(this, aiController);
    }

    /// <summary>Adds the vehicle to the obstacles that bots avoid, unless it is a robot that exploded without leaving a wreck.</summary>
    public void AddAiDynamicObstacle(Pathfinder pathfinder)
    {
        if (IsGone || aiDynamicObstacle != null || GetColliders() is { IsOn: false }) return;
        if (Node.Find(TankClashColliderName)?.Get<Collider>() is { } hullCollider)
            Node.Add(aiDynamicObstacle = new() { Vehicle = this, Pathfinder = pathfinder, col = hullCollider });
        else Log.Error($"AI Failed to find tankClashCollider: {TankClashColliderName} of {Node.Name}");
    }

    internal static void SetLayerRecursively(Node node, int layer)
    {
        node.Layer = layer;
        for (var i = 0; i < node.ChildCount; i++) SetLayerRecursively(node.Child(i), layer);
    }
}
