namespace Fenwaith.Game;

/// <summary>
/// What moves a vehicle, whatever its kind. Throttle and steering run from -1 to 1, forward and to the right positive; speeds
/// are in km/h. The player's input, a bot or the network drive any kind through these operations.
/// </summary>
public abstract class TrackController : Component
{
    /// <summary>As a request to turn the hull: stop turning it.</summary>
    public const float StopTurning = 1000;

    private const float WreckBrake = 2;

    /// <summary>Input of the last step; on a copy, of its owner's.</summary>
    public float steerG { get; set; }
    public float accelG { get; set; }

    /// <summary>Turns a minute. Robots send other values of their gait here.</summary>
    public float leftTrackRpm { get; set; }
    public float rightTrackRpm { get; set; }

    /// <summary>Below 0 backwards, for drives that move their node themselves. Cars have it without a sign, tanks not at all.</summary>
    public float speed { get; set; }
    public bool IsStrafe { get; set; }
    public bool LeftStrafing { get; set; }
    public bool RightStrafing { get; set; }

    /// <summary>The player steers in this step; otherwise the aiming may turn the hull.</summary>
    public bool IsUserControl { get; set; }

    /// <summary>The player gives full throttle.</summary>
    public bool AccelInUserControl { get; set; }

    /// <summary>The hull follows the aim.</summary>
    public bool FollowUp { get; set; }

    /// <summary>Keeps <see cref="FollowUp"/> with the digital joystick.</summary>
    public bool RobotRotate { get; set; }

    /// <summary>Multiplies all brake torques.</summary>
    public float Brake { get; set; } = 1;

    /// <summary>Destroyed: it comes to rest for good.</summary>
    public bool IsStopped { get; set; }
    public float MaxSpeed => maxSpeed;

    /// <summary>It rolls backwards on wheels that steer, so that steering to the right turns it to the left.</summary>
    public virtual bool TurnsTheOtherWay => false;

    /// <summary>Robots write their node's pose; their body is held until something comes near.</summary>
    public virtual bool HoldsBody => false;

    /// <summary>
    /// It is driven on this machine, and seen. Then its wheels and tracks run in frames: in steps they would stand still now and then.
    /// </summary>
    protected bool RunsInFrames => tankController is null or { IsLocal: true, IsDestroyed: false, IsCulled: false };

    protected VehicleController? tankController { get; private set; }
    protected GameManager? gameManager { get; private set; }
    protected JoyManager? joyManager { get; private set; }
    protected bool isAI { get; private set; }
    protected bool isSetupReady { get; private set; }
    protected float maxSpeed { get; private set; }
    protected float maxReverseSpeed { get; private set; }
    protected float maxSqrReverseDriveSpeed { get; private set; }

    /// <summary>Turn of the hull that the aiming asks for: -1, 0 or 1.</summary>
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

    /// <summary>The steering by which a bot turns so many radians. What has wheels gathers speed first, so it takes all.</summary>
    public virtual float SteeringFor(float angle) => MathF.Sign(angle);

    /// <summary>One step of driving.</summary>
    public virtual void UpdateWheels(float accel, float steer) { }

    /// <summary>Moves only what is seen of the drive, after values from its owner.</summary>
    public virtual void UpdateWheelsVisualOnly(float deltaTime, float leftTrackRpm, float rightTrackRpm) { }

    /// <summary>The aiming asks for a turn of the hull by so many degrees, or <see cref="StopTurning"/>.</summary>
    public virtual void RotateLeft(float angle) { }
    public virtual void RotateRight(float angle) { }

    public virtual void StopStrafing()
    {
        (LeftStrafing, RightStrafing) = (false, false);
        speed = 0;
    }

    public void SetLeftStrafing() => (LeftStrafing, RightStrafing) = (true, false);
    public void SetRightStrafing() => (LeftStrafing, RightStrafing) = (false, true);

    /// <summary>For a destroyed vehicle, on every machine.</summary>
    public virtual void StopAsap()
    {
        Brake = WreckBrake;
        IsStopped = true;
    }

    /// <summary>Puts the vehicle elsewhere and tells the others where it vanished.</summary>
    public void MoveToPosition(Vector3 position, Vector3 teleport_position)
    {
        Node.Place(position, Turns.FromAngles(new(0, Node.Angles.Y, 0)));
        if (Node.Get<Body>() is { } body)
        {
            body.Velocity = default;
            body.Spin = default;
        }
        Node.Get<TankNetwork>()?.SendEventTeleport(teleport_position);
    }
}
