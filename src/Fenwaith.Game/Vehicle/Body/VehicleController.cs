namespace Fenwaith.Game;

/// <summary>How a vehicle was destroyed.</summary>
public enum DestroyType { none, destroy, wreck }

/// <summary>
/// A vehicle in a battle: the player's own one, another player's copy or a bot. Its file for each subject holds that subject's
/// fields; how it moves is the matter of its <see cref="TrackController"/>.
/// </summary>
public partial class VehicleController : GameBehaviour
{
    /// <summary>(km/h)² for each (m/s)².</summary>
    private const float SquareSpeedFactor = 3.6f * 3.6f;

    private TankNetwork? _tankNetwork;
    private Node? _cameraTarget;
    private float _currentSpeedSquare;

    public string NickName { get; set; } = "";
    public int PlayerId { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public bool IsPlatinum { get; set; }
    public bool isTeamA { get; set; }

    /// <summary>The human's own vehicle; a bot's is never that.</summary>
    public bool isMine { get; set; }

    /// <summary>A bot that this machine simulates.</summary>
    public bool IsAI { get; set; }

    /// <summary>A bot, whichever machine simulates it.</summary>
    public bool IsBot { get => field || IsAI; set; }
    public int HitEnemies { get; set; }

    /// <summary>Simulated here: its driving, its shots and what harms it.</summary>
    public bool IsLocal => isMine || IsAI;
    public bool IsMyVehicle => IsLocal;
    public bool IsEnemy => IsTankEnemy(GameManager.Instance?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);

    public TankNetwork? tankNetwork => _tankNetwork ??= Node.Get<TankNetwork>();
    public TrackController? ParametersController { get; private set; }
    public RocketLocking? rocketLocking { get; set; }
    public AIController? aiController { get; set; }

    /// <summary>What the battle's camera follows.</summary>
    public Node? CameraTarget => _cameraTarget ??= SceneNodeUtils.GetChildByName(Node, CameraTargetName);

    // Names of the parts that a template has to bring
    public virtual string ExhaustEmitorsSceneNodeName => "exhaust_emitors";
    public virtual string CameraTargetName => "CameraTarget";
    public virtual string TankCulledColliderName => "TankCulledCollider";
    public virtual string TankClashColliderName => "TankClashCollider";
    public virtual string CollidersName => "colliders";
    public virtual string JointTurretName => "joint_turret";
    public virtual string JointGunBarrelName => "joint_gunbarrel";
    public virtual string JointGunMantletName => "joint_gunmantlet";

    /// <summary>Whether mines and magma feel a vehicle by this part of it.</summary>
    public static bool IsHarmedThrough(Collider part) => part.Node.Name is "ClashCollider" or "FlyClashCollider";

    /// <summary>(km/h)²; written for copies only.</summary>
    public virtual float CurrentSpeedSquare
    {
        get => IsLocal ? (rigidbody?.Velocity.LengthSquared() ?? 0) * SquareSpeedFactor : _currentSpeedSquare;
        set => _currentSpeedSquare = value;
    }

    public virtual float CurrentSpeed => MathF.Sqrt(CurrentSpeedSquare);
    public int CurrentSpeedOriginal => (int)(CurrentSpeedSquare / Math.Max(maxSpeed, 1));

    public bool IsTankEnemy(bool isMyTankTeamA) => isTeamA != isMyTankTeamA;
    public TrackController? GetTrackController() => ParametersController;
    public Node? GetColliders() => SceneNodeUtils.GetChildByName(Node, CollidersName);
    public virtual bool isMovingBackward() => rigidbody != null && Vector3.Dot(rigidbody.Velocity, Node.Forward) < 0;

    /// <summary>Whether the node is the vehicle or a part of it.</summary>
    public bool IsItMyChild(Node? child)
    {
        for (; child != null; child = child.Parent)
            if (child == Node) return true;
        return false;
    }
}
