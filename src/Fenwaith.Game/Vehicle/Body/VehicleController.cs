namespace Fenwaith.Game;

/// <summary>
/// A vehicle in a battle: the player's own, another player's or a bot's. A <see cref="TrackController"/> moves it. Each of its other parts
/// is a class of its own.
/// </summary>
public partial class VehicleController : GameBehaviour
{
    /// <summary>Converts (m/s)² to (km/h)².</summary>
    private const float SquaredKmhFactor = 3.6f * 3.6f;

    private readonly VirtualKeel _keel;
    private readonly VehicleRecovery _recovery;
    private TankNetwork? _tankNetwork;
    private Node? _cameraTarget;
    private float _currentSpeedSquare;
    private bool isOddFrame = true;

    public VehicleController()
    {
        Health = new(this);
        Weapons = new(this);
        Wreck = new(this);
        EnergyShield = new(this);
        EngineFire = new(this);
        EngineSound = new(this);
        Spray = new(this);
        Visibility = new(this);
        Models = new(this);
        CameraMount = new(this);
        TurretAim = new(this);
        BotAim = new(TurretAim);
        BotParts = new(this);
        AimRays = new(this);
        CrosshairOutline = new(this);
        PlayerAim = new(this, AimRays, CrosshairOutline);
        _keel = new(this);
        _recovery = new(this);
    }

    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public VehicleOwner Owner { get; } = new();

    /// <summary>Whether this machine simulates the vehicle: its driving, its shots and the damage it takes.</summary>
    public bool IsLocal => Owner.Control != VehicleControl.Remote;
    public bool IsEnemy => Owner.IsTeamA != (GameManager.Instance?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);
    public int HitEnemies { get; set; }

    public bool IsDestroyed => Health.IsDestroyed;
    public int CurrentHP { get => Health.Current; set => Health.SetAfterHit(value); }

    /// <summary>Maximum hit points. Setting them also refills the current hit points.</summary>
    public int MaxHP { get => Health.Maximum; set => Health.Refill(value); }

    /// <summary>Whether the vehicle is hidden, for example because it is far away.</summary>
    public bool IsCulled => Visibility.IsHidden;

    /// <summary>Whether the player's team can see this vehicle.</summary>
    public bool IsSpotted { get; set; }

    /// <summary>Whether the player's crosshair is on this vehicle, or has just left it.</summary>
    public bool IsOutlined { get; set; }

    public VehicleStats Stats { get; } = new();
    public VehicleHealth Health { get; }
    public VehicleWeapons Weapons { get; }
    public VehicleWreck Wreck { get; }
    public VehicleShield EnergyShield { get; }
    public VehicleFire EngineFire { get; }
    public EngineSound EngineSound { get; }
    public VehicleSpray Spray { get; }
    public VehicleVisibility Visibility { get; }
    public VehicleModels Models { get; }
    public CameraMount CameraMount { get; }
    public TurretAim TurretAim { get; }
    public BotAim BotAim { get; }
    public BotParts BotParts { get; }
    public AimRays AimRays { get; }
    public CrosshairOutline CrosshairOutline { get; }
    public PlayerAim PlayerAim { get; }
    public AimJoints Joints => field ??= CreateJoints();

    public TankNetwork? tankNetwork => _tankNetwork ??= Node.Get<TankNetwork>();
    public TrackController? ParametersController { get; private set; }
    public RocketLocking? rocketLocking { get; set; }
    public AIController? aiController { get; set; }

    /// <summary>Applies the damage of the dangerous area that the vehicle is in. Null outside such areas.</summary>
    public DamagedVehicle? HazardDamage { get; set; }

    /// <summary>The model of the vehicle while it isn't destroyed.</summary>
    public Node? IntactModel { get; set; }

    /// <summary>The vehicle's bounding box at rest, without its cannon, in local space.</summary>
    public (Vector3 Min, Vector3 Max) LocalBounds { get; set; }

    /// <summary>The node that the battle's camera follows.</summary>
    public Node? CameraTarget => _cameraTarget ??= SceneNodeUtils.GetChildByName(Node, VehicleNodeNames.CameraTarget);

    /// <summary>The point that aim assist and rockets aim at. A vehicle without it is never selected.</summary>
    public Node? TargetLockPoint { get; set; }

    /// <summary>Position of <see cref="TargetLockPoint"/>, or of the vehicle itself if it has none.</summary>
    public Vector3 LockPosition => (TargetLockPoint ?? Node).Position;

    /// <summary>The sphere around this vehicle in which another player's crosshair counts as aiming at the vehicle.</summary>
    public AimingTrigger? AimingTrigger { get; private set; }

    /// <summary>
    /// Square of the current speed, in (km/h)². Set for remote vehicles, and calculated from the physics body for local ones.
    /// </summary>
    public virtual float CurrentSpeedSquare
    {
        get => IsLocal ? (rigidbody?.Velocity.LengthSquared() ?? 0) * SquaredKmhFactor : _currentSpeedSquare;
        set => _currentSpeedSquare = value;
    }

    public virtual float CurrentSpeed => MathF.Sqrt(CurrentSpeedSquare);

    /// <summary>
    /// The squared speed divided by the top speed, in km/h. This is lower than the real speed, except at top speed. Determines how far the
    /// player's shots lead a moving enemy.
    /// </summary>
    public int CurrentSpeedOriginal => (int)(CurrentSpeedSquare / Math.Max(Stats.MaxSpeed, 1));

    /// <summary>How the vehicle leans. Measured in every other physics step.</summary>
    public HullTilt Tilt { get; private set; }

    /// <summary>Whether mines, magma and teleports react to this collider of a vehicle.</summary>
    public static bool IsAffectedByHazards(Collider collider) => collider.Node.Name is "ClashCollider" or "FlyClashCollider";

    public virtual bool isMovingBackward() => rigidbody != null && Vector3.Dot(rigidbody.Velocity, Node.Forward) < 0;

    /// <summary>Whether weapons may switch this effect on when they fire.</summary>
    public virtual bool CanUseEffect(Node effect) => true;

    /// <summary>Whether the node is this vehicle or a part of it.</summary>
    public bool IsItMyChild(Node? node)
    {
        for (; node != null; node = node.Parent)
            if (node == Node) return true;
        return false;
    }

    public AimingTrigger GetOrCreateAimingTrigger(AssistedAimingController settings) => AimingTrigger ??= new(this, settings);

    public override void OnFrame()
    {
        if (gameManager == null)
        {
            if (GameManager.IsReady && GameManager.Instance is { } battle) Join(battle);
            return;
        }
        isOddFrame = !isOddFrame;
        if (isOddFrame && ParametersController is { } drive)
            UpdateEngineAudioAccordingToSpeed(Clock.Delta, CurrentSpeedSquare, drive.Input.Throttle, drive.Input.Steering);
        if (IsDestroyed || !IsLocal) return;
        if (BotAim.IsInControl) BotAim.Update(Clock.Delta);
        else if (isMine && Scenes.MainCamera is { } camera) PlayerAim.Update(gameManager, camera, Clock.Delta);
        if (!IsDestroyed) HazardDamage?.GenerateDamage();
    }

    public override void OnTouched(in Contact contact) => _recovery.OnHullTouched();

    public virtual void UpdateEngineAudioAccordingToSpeed(float deltaTime, float squaredSpeed, float accelG, float steerG) =>
        EngineSound.Update(deltaTime, squaredSpeed, accelG, steerG);

    protected override void FixedUpdateOddFrame()
    {
        if (!IsReady) return;
        Tilt = new(Node.Angles);
        if (IsLocal) KeepUpright(2 * Clock.Delta);
    }

    protected virtual AimJoints CreateJoints() => new(this);

    protected virtual void KeepUpright(float seconds)
    {
        _keel.Update(seconds, Tilt);
        _recovery.Update(seconds);
    }
}
