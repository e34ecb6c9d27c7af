namespace Fenwaith.Game;

// The life of a vehicle: it is created and equipped, joins the battle as soon as that is ready, and is finally destroyed.
public partial class VehicleController
{
    /// <summary>The battle that the vehicle has joined, or null until that battle is ready.</summary>
    internal GameManager? gameManager { get; private set; }
    public bool IsReady => gameManager != null;

    /// <summary>Whether the player has chosen low graphics quality.</summary>
    public bool HasLowQuality { get; private set; }

    /// <summary>Full hit points, from the vehicle's template until the settings for the battle replace them.</summary>
    public int HP { get; set; } = 190;

    public virtual VehicleNodeNames NodeNames => VehicleNodeNames.Tank;

    /// <summary>Seconds from the destruction until physics stops moving the wreck.</summary>
    public virtual float MaxTimeToParalizeTank => 5;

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
        rocketLocking = Node.Get<RocketLocking>();
        if (AppManager.HasToSetupTestData) OfflineVehicle.SetUp(this);
        if (rocketLocking == null) return;
        rocketLocking.IsEnabled = Weapons.HasType(WeaponType.rocket);
        if (!rocketLocking.IsEnabled) rocketLocking = null;
    }

    /// <summary>Prepares the vehicle for the player at this machine, or for anybody else.</summary>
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

    /// <summary>Runs in the first frame in which the battle is ready. The vehicle may be equipped before or after that.</summary>
    private void Join(GameManager battle)
    {
        ApplyGraphicsQuality(UserSettings.Instance.IsGameGraphicsLowQuality);
        gameManager = battle;
        EngineSound.Start();
        Weapons.Connect();
        UpdateKinematicState();
    }

    public virtual void ApplyGraphicsQuality(bool isGfxLowQuality) => HasLowQuality = isGfxLowQuality;

    public Node? GetColliders() => SceneNodeUtils.GetChildByName(Node, NodeNames.Colliders);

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
        rigidbody?.IsKinematic = !IsLocal || Wreck.IsFrozen || ParametersController?.IsBodyKinematic == true;

    /// <summary>Destroys the vehicle. Each subclass decides what is left of it.</summary>
    /// <param name="shooter">The vehicle that fired the last shot, if any.</param>
    public virtual void Explode(Node? shooter = null)
    {
        if (rocketLocking is { IsEnabled: true }) rocketLocking.Unlock();
        Health.SetAfterHit(0);
        Visibility.RefreshCollider();
        Visibility.Shadow?.IsOn = true; // the shadow may have been hidden with the vehicle, but the wreck is visible
        if (isMine)
        {
            ParametersController?.StopStrafing();
            CrosshairOutline.Clear(); // the player now spectates and has no crosshair
        }
        ParametersController?.StopAsap();
        GameManager.Instance?.OnVehicleDestroyed(this, shooter);
    }
}
