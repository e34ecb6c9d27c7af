namespace Fenwaith.Game;

/// <summary>The side to which the player lets a robot strafe.</summary>
public enum StrafeDirection { None = 0, Left = -1, Right = 1 }

/// <summary>
/// Base of all drives: moves a vehicle that is controlled by the player, a bot or the network. Throttle and steering range from -1 to 1,
/// where positive values are forwards and to the right. Speeds are in km/h.
/// </summary>
public abstract partial class TrackController : Component
{
    private const float WreckBrake = 2;

    /// <summary>Steering of the last step. For a remote vehicle, the value comes from its owner.</summary>
    public float steerG { get; set; }
    /// <summary>Throttle of the last step. For a remote vehicle, the value comes from its owner.</summary>
    public float accelG { get; set; }

    /// <summary>
    /// Speed of the left track, in revolutions per minute. Robots use this property to send another value to the other clients.
    /// </summary>
    public float leftTrackRpm { get; set; }
    /// <summary>
    /// Speed of the right track, in revolutions per minute. Robots use this property to send another value to the other clients.
    /// </summary>
    public float rightTrackRpm { get; set; }

    /// <summary>
    /// Speed in km/h. Robots use negative values in reverse. For cars it is always positive, and tracked drives don't set it.
    /// </summary>
    public float speed { get; set; }

    /// <summary>The strafe key or button that the player holds. It only has an effect on robots.</summary>
    public StrafeDirection StrafeInput { get; set; }

    /// <summary>Whether the robot is strafing. Throttle and steering end the strafe, even if the player still holds the key.</summary>
    public bool IsStrafe { get; set; }

    /// <summary>Lets the hull follow the turret. Only robots do this.</summary>
    public HullFollowing HullFollowing { get; } = new();

    /// <summary>Factor for all brake torques.</summary>
    public float Brake { get; set; } = 1;

    /// <summary>Whether the vehicle has been destroyed and no longer drives.</summary>
    public bool IsStopped { get; set; }
    public float MaxSpeed => maxSpeed;

    /// <summary>Whether the vehicle rolls backwards on steered wheels, so that steering to the right turns it to the left.</summary>
    public virtual bool IsSteeringInverted => false;

    /// <summary>Whether steering to the right turns the vehicle to the left while it drives backwards.</summary>
    public virtual bool MirrorsSteeringInReverse => false;

    /// <summary>Whether the drive moves the vehicle's node itself, without physics. Robots do this while no other object is near.</summary>
    public virtual bool IsBodyKinematic => false;

    /// <summary>
    /// Whether wheels and tracks are animated in each frame. This applies to visible vehicles that this client simulates, because they
    /// would stutter if they were animated in physics steps.
    /// </summary>
    protected bool IsAnimatedEachFrame => tankController is null or { IsLocal: true, IsDestroyed: false, IsCulled: false };

    protected VehicleController? tankController { get; private set; }
    protected GameManager? gameManager { get; private set; }
    protected JoyManager? joyManager { get; private set; }
    protected bool isAI { get; private set; }
    protected bool isSetupReady { get; private set; }
    protected float maxSpeed { get; private set; }
    protected float maxReverseSpeed { get; private set; }

    public virtual void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        this.tankController = tankController;
        this.isAI = isAI;
        this.maxSpeed = maxSpeed;
        this.maxReverseSpeed = maxReverseSpeed;
        if (!isAI)
        {
            gameManager = GameManager.Instance;
            if (tankController.isMine) joyManager = JoyManager.Instance;
        }
        isSetupReady = true;
    }

    /// <summary>
    /// Calculates the steering with which a bot turns by an angle in radians. By default this is always full steering, because wheels need
    /// time to build up speed.
    /// </summary>
    public virtual float GetSteeringFor(float angle) => MathF.Sign(angle);

    /// <summary>Updates the drive for one step.</summary>
    public virtual void UpdateWheels(float accel, float steer) { }

    /// <summary>Animates the drive without moving the vehicle. For a remote vehicle, the values come from its owner.</summary>
    public virtual void UpdateWheelsVisualOnly(float deltaTime, float leftTrackRpm, float rightTrackRpm) { }

    public virtual void StopStrafing()
    {
        StrafeInput = StrafeDirection.None;
        speed = 0;
    }

    /// <summary>Brings a destroyed vehicle to rest. Called on every client.</summary>
    public virtual void StopAsap()
    {
        Brake = WreckBrake;
        IsStopped = true;
    }

    /// <summary>Teleports the vehicle, and tells the other clients where it disappeared.</summary>
    public void MoveToPosition(Vector3 position, Vector3 teleport_position)
    {
        Node.Place(position, Rotations.FromAngles(new(0, Node.Angles.Y, 0)));
        if (Node.Get<Body>() is { } body)
        {
            body.Velocity = default;
            body.AngularVelocity = default;
        }
        Node.Get<TankNetwork>()?.SendEventTeleport(teleport_position);
    }
}
