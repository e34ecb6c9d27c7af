namespace Fenwaith.Game;

/// <summary>
/// Base of all drives: moves a vehicle that is controlled by the player, a bot or the network. Throttle and steering range from -1 to 1,
/// where positive values are forwards and to the right. Speeds are in km/h.
/// </summary>
public abstract class TrackController : Component
{
    /// <summary>Pass this angle to <see cref="RotateLeft"/> or <see cref="RotateRight"/> to stop turning the hull.</summary>
    public const float StopTurningAngle = 1000;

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
    public bool IsStrafe { get; set; }
    public bool LeftStrafing { get; set; }
    public bool RightStrafing { get; set; }

    /// <summary>Whether the player is steering. While they aren't, aiming may turn the hull.</summary>
    public bool IsUserControl { get; set; }

    /// <summary>Whether the player gives full throttle.</summary>
    public bool AccelInUserControl { get; set; }

    /// <summary>Whether the hull turns to where the player aims.</summary>
    public bool FollowUp { get; set; }

    /// <summary>Whether the hull also turns to where the player aims if the joystick is digital.</summary>
    public bool RobotRotate { get; set; }

    /// <summary>Factor for all brake torques.</summary>
    public float Brake { get; set; } = 1;

    /// <summary>Whether the vehicle has been destroyed and no longer drives.</summary>
    public bool IsStopped { get; set; }
    public float MaxSpeed => maxSpeed;

    /// <summary>Whether the vehicle rolls backwards on steered wheels, so that steering to the right turns it to the left.</summary>
    public virtual bool IsSteeringInverted => false;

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
    protected float maxSqrReverseDriveSpeed { get; private set; }

    /// <summary>The direction in which aiming turns the hull: -1, 0 or 1.</summary>
    protected float automaticSteer { get; set; }

    public virtual void MoveLeft() { }
    public virtual void MoveRight() { }

    public virtual void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        this.tankController = tankController;
        this.isAI = isAI;
        this.maxSpeed = maxSpeed;
        this.maxReverseSpeed = maxReverseSpeed;
        maxSqrReverseDriveSpeed = maxReverseSpeed * maxReverseSpeed;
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

    /// <summary>
    /// Turns the hull to the left by some degrees, for aiming. An angle of <see cref="StopTurningAngle"/> stops the turn.
    /// </summary>
    public virtual void RotateLeft(float angle) { }
    /// <summary>
    /// Turns the hull to the right by some degrees, for aiming. An angle of <see cref="StopTurningAngle"/> stops the turn.
    /// </summary>
    public virtual void RotateRight(float angle) { }

    public virtual void StopStrafing()
    {
        (LeftStrafing, RightStrafing) = (false, false);
        speed = 0;
    }

    public void SetLeftStrafing() => (LeftStrafing, RightStrafing) = (true, false);
    public void SetRightStrafing() => (LeftStrafing, RightStrafing) = (false, true);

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
