namespace Fenwaith.Game;

// From the template to a vehicle that is ready: created, started, then the network's set-up and the battle's, in either order.
public partial class VehicleController
{
    private const int PlatinumShare = 40;

    private bool isSetupReady;
    private GameManager? gameManager;
    private GunLauncher? gunLauncher;
    private AITracksController? aiTrackController;

    public bool isGfxLowQuality { get; private set; }

    /// <summary>None in a battle without bots.</summary>
    protected AIDynamicAstarObstacle? aiDynamicObstacle { get; private set; }

    public override void Created()
    {
        SetupOptimizations();
        if (rigidbody != null) rigidbody.IsKinematic = true;
        MaxHP = HP;
        HitEnemies = 0;
        SetupJointTurretWithCollidersByParent(lod0_tank);
        AddParts();
        SetupEngineSound();
        ParametersController = Node.Get<TrackController>();
    }

    public override void Started()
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
        UpdateBodyMode();
        SetupWeaponJoints();
    }

    /// <summary>For battles without a server: the vehicle makes up who drives it.</summary>
    public void SetupOfflineData()
    {
        PlayerId = Dice.Whole(1, 1000);
        var chance = Dice.Whole(1, 100);
        NickName = "Offline" + PlayerId.ToString(CultureInfo.InvariantCulture);
        var knownId = TankManager.Instance.ResolveIdByTemplateName(Node.Name);
        TankId = knownId > 0 ? knownId : TankManager.AlwaysUnlockedTankId;
        Setup(isMine);
        if (Node.Get<AIController>() is { } brain)
        {
            IsAI = true;
            SetupBot();
            brain.SetAITrackController();
            brain.StartPlayer();
            UpdateBodyMode();
        }
        ParametersController?.SetUp(this, maxSpeed, maxReverseSpeed, IsAI);
        GameConfig.Player = new()
        {
            ID = PlayerId,
            IsTeamA = isTeamA,
            IsPlatinum = chance < PlatinumShare,
            NickName = NickName,
            TankId = TankId,
            WeaponId = new TankUpgrades(TankId).WeaponPrimaryID,
        };
        RocketLevel = 1;
        rocketLocking?.Setup(IsAI, isMine);
        if (!isMine || GetPrimaryWeapon() is not { } weapon) return;
        GameGuiManager.Instance?.gameHudController.SetRocketCapacity(weapon.Capacity);
    }

    /// <summary>Runs in the first frame in which the battle is ready.</summary>
    public void OnGameManagerReadySetup()
    {
        ApplyGraphicsQuality(UserSettings.Instance.IsGameGraphicsLowQuality);
        gameManager = GameManager.Instance;
        _shield.Hud = GameGuiManager.Instance?.gameHudController;
        engineBusy?.Play();
        engineIdle?.Play();
        SetupGunLauncher();
        UpdateBodyMode();
        isSetupReady = true;
    }

    /// <summary>Finds the joints of weapons that turn by themselves.</summary>
    public virtual void SetupWeaponJoints() { }

    /// <summary>Puts the own colliders where the own sight doesn't see them.</summary>
    public virtual void IgnoreCollidersForGunSightRaycast()
    {
        var layer = GameLayerUtils.GetMyTankColliderLayer();
        if (GetColliders() is { } hull) PutOnLayer(hull, layer);
        if (turret_colliders != null) PutOnLayer(turret_colliders, layer);
    }

    public virtual void ApplyGraphicsQuality(bool isGfxLowQuality) => this.isGfxLowQuality = isGfxLowQuality;

    partial void SetupCorrectionsForGunBarrelDislocationAndSniper();

    private void SetupGunLauncher()
    {
        gunLauncher ??= Node.Get<GunLauncher>();
        NumberBarrels();
        gunLauncher?.Setup(this, ShotsPerMinute);
    }

    /// <summary>One rule, whichever step of the set-up comes last: physics moves what is simulated here, unless its drive does.</summary>
    protected void UpdateBodyMode()
    {
        rigidbody?.IsKinematic = !IsLocal || isTankParalized || ParametersController?.HoldsBody == true;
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

    /// <summary>From now on bots know where it stands. A robot that has burst, maybe long ago, is in nobody's way.</summary>
    public void AddAiDynamicObstacle(WayFinder ways)
    {
        if (IsGone || aiDynamicObstacle != null || GetColliders() is { IsOn: false }) return;
        if (Node.Find(TankClashColliderName)?.Get<Collider>() is { } hull)
            Node.Add(aiDynamicObstacle = new() { Vehicle = this, Ways = ways, col = hull });
        else FWDebug.LogError($"AI Failed to find tankClashCollider: {TankClashColliderName} of {Node.Name}");
    }

    internal static void PutOnLayer(Node node, int layer)
    {
        node.Layer = layer;
        for (var i = 0; i < node.ChildCount; i++) PutOnLayer(node.Child(i), layer);
    }
}
