namespace Fenwaith.Game;

/// <summary>
/// Base of all robot drives. They move the robot's node themselves. The physics body is kinematic, and only becomes dynamic while another
/// object is near, so that walls stop the robot. The public properties tune the vehicle: speeds in km/h, turns in degrees per second.
/// </summary>
public abstract partial class RobotParameters : TrackController
{
    protected const float MetresPerSecondPerKmh = 1000 / 3600f;

    /// <summary>
    /// Drag that is high enough to keep the physics body from building up any speed. Contacts still push the body out of walls.
    /// </summary>
    private const float FullDrag = 100;

    private readonly WallBrake _wallBrake = new();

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

    public override bool IsBodyKinematic => numberActiveColliders == 0 || IsDynamicHighMin;

    /// <summary>Number of solid objects near the robot.</summary>
    protected int numberActiveColliders { get; private set; }

    /// <summary>
    /// Whether only one corner of the robot is on top of an object. The body then stays kinematic, so that the object doesn't stop the
    /// robot.
    /// </summary>
    protected bool IsDynamicHighMin { get; set; }
    protected float AnalogRotateMultiplier { get; set; } = 50;
    protected Body? rigidbody { get; private set; }

    /// <summary>
    /// The joystick type that the player has chosen. Bots and remote vehicles always use <see cref="JoyTypeEnum.Digital"/>.
    /// </summary>
    protected JoyTypeEnum JoyType => tankController is { isMine: true } ? Joystick : JoyTypeEnum.Digital;

    protected bool IsBattleOver => gameManager is { IsGameOver: true };

    /// <summary>Whether the player's input applies: only in a started battle, and to the player's own vehicle.</summary>
    protected bool IsPlayerDriving =>
        isSetupReady && !isAI && !IsStopped && joyManager != null
        && tankController is { isMine: true } && GameManager.Instance is { IsGameStarted: true };

    /// <summary>
    /// Whether steering is mirrored because the robot is reversing. False while it is still braking, and always false with an analog stick,
    /// which points in the direction to drive.
    /// </summary>
    protected bool IsInReverse => accelG < 0 && speed <= 0 && JoyType == JoyTypeEnum.Digital;

    /// <summary>Turning speed at the current throttle, in degrees per second.</summary>
    protected float TurnRate => HullFollowing.HasFullThrottle ? VehicleAutoRotationSpeed : VehicleRotationSpeed;

    /// <summary>
    /// The player's joystick setting. It only applies to touch screens: a keyboard is always digital, even if the profile comes from a
    /// tablet.
    /// </summary>
    private static JoyTypeEnum Joystick => SystemUtils.IsMobilePlatform ? UserSettings.Instance.JoyType : JoyTypeEnum.Digital;

    public override void OnCreated()
    {
        rigidbody = Node.Get<Body>();
        ApplyJoystickSetting();
    }

    /// <summary>Applies the player's joystick setting. With the analog joystick the hull follows the turret.</summary>
    public void ApplyJoystickSetting() =>
        HullFollowing.IsEnabled = HullFollowing.IsAlwaysEnabled || Joystick == JoyTypeEnum.Analog;

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        if (rigidbody == null) return;
        if (COM != null) rigidbody.CentreOfMass = COM.LocalPosition;
        rigidbody.Drag = FullDrag;
        rigidbody.AngularDrag = FullDrag;
        rigidbody.HasGravity = false;
        rigidbody.Frozen = Freeze.Turning; // walls push the robot away, but never turn it
        rigidbody.IsInterpolated = isAI; // smooths the motion of bots, which move in physics steps and not in every frame
        rigidbody.IsKinematic = true; // the vehicle's setup makes it dynamic if an object is near
    }

    /// <summary>
    /// Limits the steering to what is needed to turn by the given angle. Robots reach their full turning speed at once, so a bot would
    /// otherwise oscillate around its course.
    /// </summary>
    public override float GetSteeringFor(float angle) => Math.Clamp(angle * (180 / MathF.PI) / (TurnRate * Clock.Delta), -1, 1);

    /// <summary>Called when another solid object comes near.</summary>
    public void IncrementActiveColliders() => SetNearbyObjectCount(numberActiveColliders + 1);
    public void DecrementActiveColliders() => SetNearbyObjectCount(Math.Max(numberActiveColliders - 1, 0));

    /// <summary>Resets the number of nearby objects after a teleport.</summary>
    public void ResetActiveColliders() => SetNearbyObjectCount(0);

    public override void StopAsap()
    {
        base.StopAsap();
        Engines.Stop();
    }

    /// <summary>Reads the player's input of this frame.</summary>
    protected void ReadControls(JoyManager input)
    {
        steerG = input.Steer;
        accelG = input.Accel;
        HullFollowing.IsPlayerSteering = steerG != 0;
        HullFollowing.HasFullThrottle = accelG == 1;
    }

    /// <summary>Turns the robot to the right, about its own up axis.</summary>
    protected void TurnRobot(float degrees) =>
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180));

    /// <summary>Returns the direction in which an analog stick points, relative to the camera.</summary>
    protected static Quaternion GetStickHeading(float steer, float accel)
    {
        var cameraRotation = Scenes.MainCamera?.Node.Rotation ?? Quaternion.Identity;
        var cameraYaw = new Quaternion(0, cameraRotation.Y, 0, cameraRotation.W);
        var cameraHeading = cameraYaw.LengthSquared() > 1e-6f ? Quaternion.Normalize(cameraYaw) : Quaternion.Identity;
        return Rotations.LookAlong(new(steer, 0, accel), Vector3.UnitY) * cameraHeading;
    }

    protected void TurnTowards(Quaternion heading, float turnRate) =>
        Node.Rotation = Rotations.Slerp(Node.Rotation, heading, Clock.Delta * turnRate / AnalogRotateMultiplier);

    /// <summary>Reduces the speed towards 0.</summary>
    protected void SlowDown(float kmhPerSecond)
    {
        var maxChange = kmhPerSecond * Clock.Delta;
        speed -= Math.Clamp(speed, -maxChange, maxChange);
    }

    /// <summary>Slows the robot down if its hull drives into something other than the ground, and pushes it back.</summary>
    /// <param name="recoilImpulse">Strength of the push at the first contact.</param>
    protected void HandleCollision(in Contact contact, float recoilImpulse)
    {
        if (!IsHullHittingObject(contact)) return;
        if (contact.IsFirst && recoilImpulse > 0) rigidbody?.AddImpulse(contact.Normal * recoilImpulse);
        speed = _wallBrake.LimitSpeed(speed, Node.Forward, contact, hasThrottle: accelG != 0);
    }

    private bool IsHullHittingObject(in Contact contact)
    {
        if (tankController is not { } vehicle || contact.OtherCollider.Node.Tag == "Terrain") return false;
        var colliderName = contact.OwnCollider.Node.Name;
        return colliderName == vehicle.CollidersName || colliderName == vehicle.TankClashColliderName;
    }

    private void SetNearbyObjectCount(int count)
    {
        numberActiveColliders = count;
        if (rigidbody != null && tankController is { IsLocal: true, IsDestroyed: false }) rigidbody.IsKinematic = IsBodyKinematic;
    }
}
