namespace Fenwaith.Game;

/// <summary>
/// Base of all robot drives. They move the robot's node themselves. The physics body is kinematic, and only becomes dynamic while another
/// object is near, so that walls stop the robot. The public properties tune the vehicle: speeds in km/h, turns in degrees per second.
/// </summary>
public abstract class RobotParameters : TrackController
{
    /// <summary>
    /// Drag that is high enough to keep the physics body from building up any speed. Contacts still push the body out of walls.
    /// </summary>
    private const float FullDrag = 100;
    protected const float MetresPerSecondPerKmh = 1000 / 3600f;

    /// <summary>Sine of the largest angle at which the robot still slides along a wall.</summary>
    protected const float GlancingAngleSine = 0.4f;

    /// <summary>
    /// Maximum speed in km/h while the robot drives into a wall instead of sliding along it. The more directly the robot hits the wall, the
    /// lower the limit.
    /// </summary>
    private const float CreepingSpeed = 12;

    /// <summary>
    /// A robot that slides along one wall into another is in a corner if it hits the second wall at least this directly, from 0 (parallel)
    /// to 1 (head-on).
    /// </summary>
    private const float CornerThreshold = 0.2f;

    /// <summary>Time at which the robot last drove into a wall, and the normal of that wall.</summary>
    private (double Time, Vector3 Normal) _lastWall;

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

    public float IdleEngineParticleSpeed { get; set; } = 1;
    public float BusyEngineParticleSpeed { get; set; } = 4;
    public IReadOnlyList<Emitter> LeftEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> RightEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> MiddleEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> DusttrailEffect { get; set; } = [];

    /// <summary>Node that marks the centre of mass.</summary>
    public Node? COM { get; set; }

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

    /// <summary>
    /// The player's joystick setting. It only applies to touch screens: a keyboard is always digital, even if the profile comes from a
    /// tablet.
    /// </summary>
    private static JoyTypeEnum Joystick => SystemUtils.IsMobilePlatform ? UserSettings.Instance.JoyType : JoyTypeEnum.Digital;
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
    protected float TurnRate => AccelInUserControl ? VehicleAutoRotationSpeed : VehicleRotationSpeed;

    public override bool IsBodyKinematic => numberActiveColliders == 0 || IsDynamicHighMin;

    public override void OnCreated()
    {
        rigidbody = Node.Get<Body>();
        ApplyJoystickSetting();
    }

    /// <summary>Applies the player's joystick setting. With the analog joystick the hull follows the aim.</summary>
    public void ApplyJoystickSetting() => FollowUp = RobotRotate || Joystick == JoyTypeEnum.Analog;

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

    public override void RotateLeft(float angle) => automaticSteer = angle == StopTurningAngle ? 0 : -1;
    public override void RotateRight(float angle) => automaticSteer = angle == StopTurningAngle ? 0 : 1;

    /// <summary>Called when another solid object comes near.</summary>
    public virtual void IncrementActiveColliders(string name)
    {
        numberActiveColliders++;
        UpdateKinematicState();
    }

    public virtual void DecrementActiveColliders(string name)
    {
        numberActiveColliders = Math.Max(numberActiveColliders - 1, 0);
        UpdateKinematicState();
    }

    /// <summary>Resets the number of nearby objects after a teleport.</summary>
    public void ResetActiveColliders()
    {
        numberActiveColliders = 0;
        UpdateKinematicState();
    }

    public void EnableDusttrailEffect() => SetEmitting(DusttrailEffect, isEmitting: true);
    public void DisableDusttrailEffect() => SetEmitting(DusttrailEffect, isEmitting: false);

    public void DisableEffectIfRobotDestroyed()
    {
        DisableDusttrailEffect();
        SetEmitting(MiddleEngineEffect, isEmitting: false);
        SetEmitting(LeftEngineEffect, isEmitting: false);
        SetEmitting(RightEngineEffect, isEmitting: false);
    }

    public override void StopAsap()
    {
        base.StopAsap();
        DisableEffectIfRobotDestroyed();
    }

    /// <summary>Reads the player's input of this frame.</summary>
    protected void ReadControls(JoyManager input)
    {
        steerG = input.Steer;
        accelG = input.Accel;
        IsUserControl = steerG != 0;
        AccelInUserControl = accelG == 1;
    }

    /// <summary>Shows the engines on the outer side of a turn as busy, and all engines while the robot moves forwards.</summary>
    protected void AnimateEngines(float accel, float steer)
    {
        SetEngineParticles(LeftEngineEffect, accel > 0 || steer > 0);
        SetEngineParticles(RightEngineEffect, accel > 0 || steer < 0);
        SetEngineParticles(MiddleEngineEffect, accel > 0);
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

    /// <summary>Whether the hull touches something other than the ground.</summary>
    protected bool IsHullHittingObject(in Contact contact)
    {
        if (tankController is not { } vehicle || contact.OtherCollider.Node.Tag == "Terrain") return false;
        var colliderName = contact.OwnCollider.Node.Name;
        return colliderName == vehicle.CollidersName || colliderName == vehicle.TankClashColliderName;
    }

    /// <summary>Reduces the speed if the robot drives into something, but not if it passes or backs away from it.</summary>
    protected void SlowDownOnContact(in Contact contact)
    {
        var direction = Node.Forward * MathF.Sign(speed);
        var impactCosine = -Vector3.Dot(direction, contact.Normal);
        if (impactCosine <= GlancingAngleSine) return;
        var slideDirection = direction + impactCosine * contact.Normal;
        var isInCorner = _lastWall.Time == Clock.Now && Vector3.Dot(slideDirection, _lastWall.Normal) < -CornerThreshold;
        _lastWall = (Clock.Now, contact.Normal);
        var isStopped = accelG == 0 || isInCorner;
        // Whole km/h, because the speed on the screen would flicker otherwise.
        var speedLimit = isStopped ? 0 : MathF.Floor(CreepingSpeed * Math.Max(1 - impactCosine, 0));
        speed = Math.Clamp(speed, -speedLimit, speedLimit);
    }

    private void UpdateKinematicState()
    {
        if (rigidbody != null && tankController is { IsLocal: true, IsDestroyed: false }) rigidbody.IsKinematic = IsBodyKinematic;
    }

    private void SetEngineParticles(IReadOnlyList<Emitter> engines, bool isBusy)
    {
        foreach (var engine in engines) engine.StartSpeed = isBusy ? BusyEngineParticleSpeed : IdleEngineParticleSpeed;
    }

    private static void SetEmitting(IReadOnlyList<Emitter> effects, bool isEmitting)
    {
        foreach (var effect in effects) effect.IsEmitting = isEmitting;
    }
}
