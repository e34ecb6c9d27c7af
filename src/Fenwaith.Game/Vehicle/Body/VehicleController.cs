namespace Fenwaith.Game;

/// <summary>How a vehicle was destroyed.</summary>
public enum DestroyType { none, destroy, wreck }

/// <summary>
/// A vehicle in a battle: the player's own, another player's or a bot's. A <see cref="TrackController"/> moves it. Its other parts are
/// classes of their own, which the rest of the game uses through this class. Each partial file covers one subject.
/// </summary>
public partial class VehicleController : GameBehaviour
{
    /// <summary>Converts (m/s)² to (km/h)².</summary>
    private const float SquaredKmhFactor = 3.6f * 3.6f;

    private TankNetwork? _tankNetwork;
    private Node? _cameraTarget;
    private float _currentSpeedSquare;
    private bool isOddFrame = true;

    public VehicleController()
    {
        _shield = new(this);
        _fire = new(this);
        _spray = new(this);
        _visibility = new(this);
        _crosshairOutline = new(this);
        _engineSound = new(this);
        _keel = new(this);
        _recovery = new(this);
        _damageAnnouncer = new(this, _hitPoints);
        _forceFieldFlash = new(this, _hitPoints);
        _weapons = new(this);
        _turretAim = new(this);
        _aimRays = new(this);
        _playerAim = new(this, _aimRays, _crosshairOutline);
        _cameraTargetPosition = new(this);
    }

    public string NickName { get; set; } = "";
    public int PlayerId { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public bool IsPlatinum { get; set; }
    public bool isTeamA { get; set; }

    /// <summary>Whether this is the vehicle of the player at this machine. Never true for a bot.</summary>
    public bool isMine { get; set; }

    /// <summary>Whether this is a bot that this machine simulates.</summary>
    public bool IsAI { get; set; }

    /// <summary>Whether this is a bot, no matter which machine simulates it.</summary>
    public bool IsBot { get => field || IsAI; set; }
    public int HitEnemies { get; set; }

    /// <summary>Whether this machine simulates the vehicle: its driving, its shots and the damage it takes.</summary>
    public bool IsLocal => isMine || IsAI;
    public bool IsMyVehicle => IsLocal;
    public bool IsEnemy => IsTankEnemy(GameManager.Instance?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);

    public TankNetwork? tankNetwork => _tankNetwork ??= Node.Get<TankNetwork>();
    public TrackController? ParametersController { get; private set; }
    public RocketLocking? rocketLocking { get; set; }
    public AIController? aiController { get; set; }

    /// <summary>The node that the battle's camera follows.</summary>
    public Node? CameraTarget => _cameraTarget ??= SceneNodeUtils.GetChildByName(Node, CameraTargetName);

    // Names of the nodes that every vehicle template has to contain.
    public virtual string ExhaustEmitorsSceneNodeName => "exhaust_emitors";
    public virtual string CameraTargetName => "CameraTarget";
    public virtual string TankCulledColliderName => "TankCulledCollider";
    public virtual string TankClashColliderName => "TankClashCollider";
    public virtual string CollidersName => "colliders";
    public virtual string JointTurretName => "joint_turret";
    public virtual string JointGunBarrelName => "joint_gunbarrel";
    public virtual string JointGunMantletName => "joint_gunmantlet";

    /// <summary>Whether mines, magma and teleports react to this collider of a vehicle.</summary>
    public static bool IsAffectedByHazards(Collider collider) => collider.Node.Name is "ClashCollider" or "FlyClashCollider";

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
    public int CurrentSpeedOriginal => (int)(CurrentSpeedSquare / Math.Max(maxSpeed, 1));

    /// <summary>Pitch in degrees from -180 to 180. Positive if the nose points down.</summary>
    public float LocClampedAngleX { get; private set; }

    /// <summary>Absolute pitch, in degrees from 0 to 180.</summary>
    public float xLocAngleAbsClamped { get; private set; }

    /// <summary>Absolute roll, in degrees from 0 to 180.</summary>
    public float zLocAngleAbsClamped { get; private set; }

    public override void OnFrame()
    {
        if (!isSetupReady)
        {
            if (GameManager.IsReady) OnGameManagerReadySetup();
            return;
        }
        isOddFrame = !isOddFrame;
        if (isOddFrame && ParametersController is { } drive)
            UpdateEngineAudioAccordingToSpeed(Clock.Delta, CurrentSpeedSquare, drive.accelG, drive.steerG);
        if (!IsDestroyed && IsLocal) UpdateTurretRotation(Clock.Delta);
        DoActionInDamagedCollider();
    }

    protected override void FixedUpdateOddFrame()
    {
        if (!isSetupReady) return;
        var angles = Node.Angles;
        LocClampedAngleX = Angles.ToSigned(angles.X);
        xLocAngleAbsClamped = MathF.Abs(LocClampedAngleX);
        zLocAngleAbsClamped = Angles.ToAbsolute(angles.Z);
        if (IsLocal) KeepUpright(2 * Clock.Delta);
    }

    protected virtual void KeepUpright(float seconds)
    {
        _keel.Update(seconds, xLocAngleAbsClamped, zLocAngleAbsClamped);
        _recovery.Update(seconds);
    }

    public bool IsTankEnemy(bool isMyTankTeamA) => isTeamA != isMyTankTeamA;
    public TrackController? GetTrackController() => ParametersController;
    public Node? GetColliders() => SceneNodeUtils.GetChildByName(Node, CollidersName);
    public virtual bool isMovingBackward() => rigidbody != null && Vector3.Dot(rigidbody.Velocity, Node.Forward) < 0;

    /// <summary>Whether the node is this vehicle or a part of it.</summary>
    public bool IsItMyChild(Node? node)
    {
        for (; node != null; node = node.Parent)
            if (node == Node) return true;
        return false;
    }
}
