namespace Fenwaith.Game;

/// <summary>
/// Base of all robot drives, which move the robot's node themselves. The public properties tune the vehicle: speeds in km/h, turns in
/// degrees per second.
/// </summary>
public abstract partial class RobotParameters : TrackController
{
    protected const float MetresPerSecondPerKmh = 1000 / 3600f;

    /// <summary>With an analog stick, a robot turns more smoothly the higher this is.</summary>
    private const float TurnRateDivisor = 50;

    /// <summary>Hover height in metres. Only for flying vehicles.</summary>
    public float HeightFromGround { get; set; } = 3;
    public float VehicleRotationSpeed { get; set; } = 120;

    /// <summary>Turning speed at full throttle. Otherwise, <see cref="VehicleRotationSpeed"/> applies.</summary>
    public float VehicleAutoRotationSpeed { get; set; } = 25;

    /// <summary>Acceleration in km/h per second.</summary>
    public float AccelerationSpeed { get; set; } = 30;

    /// <summary>Deceleration in km/h per second.</summary>
    public float DeccelerationSpeed { get; set; } = 40;

    /// <summary>How fast a robot turns sideways to strafe, or a flying vehicle banks, in degrees per second.</summary>
    public float strafeSpeedAngle { get; set; } = 30;

    /// <summary>Largest bank of a flying vehicle, in degrees.</summary>
    public float maxStrafeAngle { get; set; } = 20;
    public float strafeSpeed { get; set; } = 45;

    /// <summary>Node that marks the centre of mass.</summary>
    public Node? COM { get; set; }

    public RobotEngines Engines { get; } = new();
    public override HullFollowing HullFollowing { get; } = new();
    public sealed override float speed => Speed;
    public override bool IsBodyKinematic => Hull.IsKinematic;

    /// <summary>Speed in km/h, negative in reverse.</summary>
    protected float Speed { get; set; }

    /// <summary>The robot's physics body, which notices walls and other objects.</summary>
    protected RobotBody Hull { get; private set; } = new(body: null);

    /// <summary>
    /// Whether the player steers with an analog stick, which points in the direction to drive. Never true for bots and remote vehicles.
    /// </summary>
    protected bool HasAnalogStick => Vehicle is { isMine: true } && IsAnalogStickSelected;

    /// <summary>The player's controls, or null if they don't apply to this robot or if the battle hasn't started.</summary>
    protected JoyManager? ActiveControls => !IsStopped && Battle is { IsGameStarted: true } ? PlayerInput : null;

    /// <summary>Turning speed at the current throttle, in degrees per second.</summary>
    protected float TurnRate => HullFollowing.HasFullThrottle ? VehicleAutoRotationSpeed : VehicleRotationSpeed;

    /// <summary>Lowest speed in km/h. With an analog stick, a robot turns round instead of reversing.</summary>
    protected float MinSpeed => HasAnalogStick ? 0 : -MaxReverseSpeed;

    /// <summary>Rotation of the player's camera, from which an analog stick is seen.</summary>
    protected static Quaternion CameraRotation => Scenes.MainCamera?.Node.Rotation ?? Quaternion.Identity;

    private bool IsDriving => Vehicle is { IsLocal: true, IsDestroyed: false };

    /// <summary>
    /// The player's joystick setting. It only applies to touch screens: a keyboard is always digital, even if the profile comes from a
    /// tablet.
    /// </summary>
    private static bool IsAnalogStickSelected =>
        SystemUtils.IsMobilePlatform && UserSettings.Instance.JoyType == JoyTypeEnum.Analog;

    public override void OnCreated()
    {
        Hull = new(Node.Get<Body>());
        ApplyJoystickSetting();
    }

    /// <summary>Applies the player's joystick setting. With the analog joystick the hull follows the turret.</summary>
    public void ApplyJoystickSetting() => HullFollowing.IsEnabled = HullFollowing.IsAlwaysEnabled || IsAnalogStickSelected;

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        Hull.SetUp(centreOfMass: COM, isBot: isAI);
    }

    /// <summary>
    /// Limits the steering to what is needed to turn by the given angle. Robots reach their full turning speed at once, so a bot would
    /// otherwise oscillate around its course.
    /// </summary>
    public override float GetSteeringFor(float angle) => Math.Clamp(angle * (180 / MathF.PI) / (TurnRate * Clock.Delta), -1, 1);

    public override void StopStrafing() => Speed = 0;

    public override void StopAsap()
    {
        base.StopAsap();
        Engines.Stop();
    }

    /// <summary>Reads the player's input of this frame.</summary>
    protected void ReadInput(JoyManager controls)
    {
        Input = new(controls.Accel, controls.Steer);
        HullFollowing.IsPlayerSteering = Input.Steering != 0;
        HullFollowing.HasFullThrottle = Input.Throttle == 1;
    }

    /// <summary>Mirrors the player's steering if the robot is reversing, but not while it is still braking.</summary>
    protected void MirrorSteeringInReverse()
    {
        if (Input.Throttle < 0 && Speed <= 0 && !HasAnalogStick) Input = Input with { Steering = -Input.Steering };
    }

    /// <summary>Turns the robot to the right, about its own up axis.</summary>
    protected void TurnRobot(float degrees) =>
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180));

    /// <summary>Turns the robot towards a heading, faster the further it still has to turn.</summary>
    protected void TurnTowards(Quaternion heading, float turnRate) =>
        Node.Rotation = Rotations.Slerp(Node.Rotation, heading, Clock.Delta * turnRate / TurnRateDivisor);

    /// <summary>Turns the robot to where the stick points. While the stick is centred, the robot keeps its heading.</summary>
    protected void TurnTowards(AnalogStick stick, float turnRate)
    {
        if (!stick.IsCentred) TurnTowards(stick.GetHeading(CameraRotation), turnRate);
    }

    /// <summary>Reduces the speed towards 0.</summary>
    protected void SlowDown(float kmhPerSecond)
    {
        var maxChange = kmhPerSecond * Clock.Delta;
        Speed -= Math.Clamp(Speed, -maxChange, maxChange);
    }

    /// <summary>Slows the robot down if its hull drives into something other than the ground, and pushes it back.</summary>
    /// <param name="recoilImpulse">Strength of the push at the first contact.</param>
    protected void HandleCollision(in Contact contact, float recoilImpulse)
    {
        if (IsHullHittingObject(contact))
            Speed = Hull.Collide(contact, Speed, Node.Forward, hasThrottle: Input.Throttle != 0, recoilImpulse);
    }

    private bool IsHullHittingObject(in Contact contact)
    {
        if (Vehicle == null || contact.OtherCollider.Node.Tag == "Terrain") return false;
        var colliderName = contact.OwnCollider.Node.Name;
        return colliderName == Vehicle.NodeNames.Colliders || colliderName == Vehicle.NodeNames.HullCollider;
    }
}
