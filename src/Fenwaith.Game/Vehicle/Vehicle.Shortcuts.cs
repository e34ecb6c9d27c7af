/*
 * Forwards reads, writes and calls on the vehicle classes to the members that hold the state or do
 * the work, so a value set under one name is seen under the other. Some forwards add a null check,
 * a fallback value or a fixed argument, or drop an argument. The virtual properties of
 * RobotParameters store values of their own until FlightParameters or TrackStrafeController
 * overrides them. Four methods hold steps whose order matters: UpdateWheelsPositionRotation,
 * UpdateMoveStyle1, FireFromSec and SetupSettings. A name here can suggest something other than
 * what is read, so check the right-hand side before relying on it.
 */
namespace Fenwaith.Game;

// Older names of members, and shortcuts to parts of a class. New code uses the members behind them.

public sealed partial class AimingTrigger
{
    public float Speed => Velocity.Kmh;
    public float Radius(float distance, float viewRange) => GetRadius(distance, viewRange);
    public float ColliderSize(float distance, float viewRange) => GetMarkerSize(distance, viewRange);
}

public sealed partial class AssistedAimingController
{
    /// <summary>
    /// The setter copies Settings with one value changed and puts the copy in place of the old one.
    /// Code that kept the earlier Settings goes on seeing the earlier values.
    /// </summary>
    public bool UseAssistedAiming { get => Settings.IsEnabled; set => Settings = Settings with { IsEnabled = value }; }
    public float MinScaleMultiplier { get => Settings.NearSphereScale; set => Settings = Settings with { NearSphereScale = value }; }
    public float MaxScaleMultiply { get => Settings.FarSphereScale; set => Settings = Settings with { FarSphereScale = value }; }
    /// <summary>
    /// Ten equal entries of 1, so multiplying by an entry changes nothing. The table is not linked
    /// to MinAssistedScale, which takes its value from the settings.
    /// </summary>
    public ImmutableArray<float> MinScales => [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];
    /// <summary>
    /// The tier is ignored: tier 1 and tier 10 both get the current NearSphereScale.
    /// </summary>
    public float MinAssistedScale(int tier) => MinScaleMultiplier;
    public bool UseLeadingAiming { get => Settings.LeadsTargets; set => Settings = Settings with { LeadsTargets = value }; }
    public float MinEnemySpeedToActivateLeadingReticle => Settings.MinLeadMarkerKmh;
    public bool MoveStretchingReticleToRotobotCenter => Settings.TurnsCamera;
    public float StretchingReticleSpeed => Settings.CameraTurnSpeed;
    /// <summary>
    /// A new object on every read, so do not compare two by reference. It holds the controller and
    /// not the settings, so it follows later changes of Settings.
    /// </summary>
    public StaticAssistedAimingVisual StaticVisual => new(this);
    /// <summary>
    /// Built from the Settings of this moment. After a setter above has replaced Settings, an
    /// object fetched earlier still reports the old values, so fetch it again.
    /// </summary>
    public ActiveAssistedAimingVisual ActiveVisual => new(Settings);
}

/// <summary>The markers on enemies.</summary>
public sealed class StaticAssistedAimingVisual(AssistedAimingController controller)
{
    public bool UseStaticVisual => controller.Settings.MarksEnemies;
    public bool UseLockOnStyle => controller.Settings.CanLockDistantEnemies;
    public bool UseOtherMarker => controller.Settings.MarksOtherEnemies;
    public float MinVisibilityDistance => controller.Settings.MinMarkerDistance;
    /// <summary>
    /// The lock is stored in the controller. It therefore outlasts this object, which StaticVisual
    /// creates anew for each read.
    /// </summary>
    public bool IsLocked { get => controller.IsEnemyLocked; set => controller.IsEnemyLocked = value; }
}

/// <summary>The marker that shows where to aim in order to hit a moving enemy.</summary>
public sealed class ActiveAssistedAimingVisual(AimAssistSettings settings)
{
    public bool UseActiveVisual => settings.ShowsLeadMarker;
    public float MinSpriteSize => settings.LeadMarkerSize;
}

public sealed partial class CarAxle
{
    public Node? leftWheelJoint => LeftWheel;
    public Node? rightWheelJoint => RightWheel;
    public Node? leftBone => LeftBone;
    public Node? rightBone => RightBone;
    public bool IsMotor => IsDriven;
    public bool IsRotateX => IsRolling;
    public bool IsRotateY => IsSteered;
    public bool IsReverseRotateY => IsSteeredOpposite;
    public bool IsUpper => IsReturnRoller;
    public float SuspensionDistance => SuspensionTravel;
    public float WhellRadius => WheelRadius;
}

public partial class DriveParameters
{
    /// <summary>
    /// The list interface offers no way to add or remove an axle, so a change means assigning a
    /// whole new list.
    /// </summary>
    public IReadOnlyList<CarAxle> axles { get => Axles; set => Axles = value; }
    public Node? leftTrack { get => LeftTrack; set => LeftTrack = value; }
    public Node? rightTrack { get => RightTrack; set => RightTrack = value; }
    public float trackTextureSpeed { get => TrackTextureSpeed; set => TrackTextureSpeed = value; }
    /// <summary>
    /// Not a pure query: besides returning the ground normal it runs ShowMovement, so a second call
    /// in a frame runs that again. The normal is measured first and returned unchanged, which means
    /// it describes the ground before ShowMovement. Steering comes before throttle here, the
    /// reverse of UpdateWheels, and the compiler cannot notice a swap because both are floats.
    /// </summary>
    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var groundNormal = base.UpdateWheelsPositionRotation(steer, accel);
        ShowMovement(steer);
        return groundNormal;
    }
}

/// <summary>Drives a robot that leans with the ground below its corners. No robot uses this drive, because all have wheels that turn.</summary>
public sealed class DriveGotchaParameters : DriveParameters
{
    /// <summary>
    /// Wraps the sensor of the base class instead of replacing it, because BodySensor still needs
    /// it for the height.
    /// </summary>
    protected override IGroundSensor CreateGroundSensor() => new BodySensor(Ground, base.CreateGroundSensor());

    private sealed class BodySensor(RobotGround ground, IGroundSensor wheels) : IGroundSensor
    {
        /// <summary>
        /// Asks for the normal straight down from the body, with the same layers in both layer
        /// arguments. A null result is passed on, without falling back to the normal of the wheels.
        /// </summary>
        public Vector3? MeasureNormal() => ground.GetNormal(-Vector3.UnitY, RobotGround.SolidLayers, RobotGround.SolidLayers, maxDepth: 1);
        /// <summary>
        /// The height still comes from the wheels, so lean and height have different sources in
        /// this drive.
        /// </summary>
        public GroundHeight MeasureHeight() => wheels.MeasureHeight();
    }
}

public sealed partial class FlightParameters
{
    /// <summary>
    /// Replaces the storage in RobotParameters, so the default of 3 there does not show here. The
    /// starting value is that of HoverHeight.
    /// </summary>
    public override float HeightFromGround { get => HoverHeight; set => HoverHeight = value; }
    public override float strafeSpeedAngle { get => Banking.DegreesPerSecond; set => Banking.DegreesPerSecond = value; }
    /// <summary>
    /// The default of 20 degrees in RobotParameters is hidden in the same way, and the limit in
    /// Banking counts.
    /// </summary>
    public override float maxStrafeAngle { get => Banking.MaxDegrees; set => Banking.MaxDegrees = value; }
    /// <summary>
    /// A positive side banks left and a negative one right. HullFollowing.Direction in
    /// TrackController uses the opposite signs, with -1 for left, so do not pass a value from one
    /// to the other.
    /// </summary>
    public void LeftStrafe() => Bank(1);
    public void RightStrafe() => Bank(-1);
    /// <summary>
    /// Side 0 asks for level flight. It has to be called after LeftStrafe or RightStrafe, as
    /// neither of them ends the bank itself.
    /// </summary>
    public void ReturnStrafe() => Bank(0);
    public static int GetRotateDirection(Quaternion from, Quaternion to) => Banking.GetTurnSide(from, to);
}

public sealed partial class PlayerFirstWheelController
{
    public Node firstLeftWheel => LeftWheel.Model;
    public Node firstRightWheel => RightWheel.Model;
    public Wheel leftCollider => LeftWheel.Physics;
    public Wheel rightCollider => RightWheel.Physics;
    public float wheelOffset => MaxWheelOffset;
    public float CarSteerSpeed => SteerSpeed;
    public float CarSteerMaxAngle => MaxSteerDegrees;
    public float wheelReturn => StraighteningRate;
    public float motor_max => MotorTorque;
    public float brake_max => BrakeTorque;
    /// <summary>
    /// Packs throttle and steering into one input, in that order. Both are floats, so swapped
    /// arguments would compile and steer with the throttle.
    /// </summary>
    public void RotateCarFrontWheels(float accel, float steer) => Drive(new(accel, steer));
}

public partial class PlayerWheelsController
{
    public Node? COM { get => CentreOfMass; set => CentreOfMass = value; }
    public Node? leftTrack { get => LeftTrack; set => LeftTrack = value; }
    public Node? rightTrack { get => RightTrack; set => RightTrack = value; }
    public IReadOnlyList<CarAxle> VehicleAxles { get => Axles; set => Axles = value; }
    /// <summary>
    /// The seven values from here to swyStiffness can be read but not set through these names,
    /// while the brake torque and the steering limit below also pass on writes.
    /// </summary>
    public float wheelRadius => WheelSettings.Radius;
    public float suspensionDistance => WheelSettings.SuspensionLength;
    public float springs => WheelSettings.Spring;
    public float dampers => WheelSettings.Damper;
    public float wheelWeight => WheelSettings.Mass;
    public float fwdStiffness => WheelSettings.ForwardGrip;
    public float swyStiffness => WheelSettings.SideGrip;
    public float brakeTorque { get => BrakeTorque; set => BrakeTorque = value; }
    public float maxSteerAngle { get => MaxSteerDegrees; set => MaxSteerDegrees = value; }
    public Emitter? dusttrail { get => Dust; set => Dust = value; }
    /// <summary>
    /// A distance per turn of the wheel, not a speed: with 0.5, one full revolution moves the
    /// texture by half its length. The same name in DriveParameters leads to TrackTextureSpeed
    /// instead, so do not copy values between the two classes without checking.
    /// </summary>
    public float trackTextureSpeed { get => TextureLengthsPerRevolution; set => TextureLengthsPerRevolution = value; }
    public float CarSteerSpeed { get => Steering.WheelSpeed; set => Steering.WheelSpeed = value; }
    public float wheelReturn { get => Steering.StraighteningSpeed; set => Steering.StraighteningSpeed = value; }
    public Curve power1 { get => Motor.Power; set => Motor.Power = value; }
    public float torque { get => Motor.Torque; set => Motor.Torque = value; }
    public float idleRPM { get => Motor.IdleRpm; set => Motor.IdleRpm = value; }
    public float maxRPMIncrease { get => Motor.MaxRpmIncrease; set => Motor.MaxRpmIncrease = value; }
    public float maxRPMDecrease { get => Motor.MaxRpmDecrease; set => Motor.MaxRpmDecrease = value; }
    public float MotorRPM => Motor.Rpm;
    /// <summary>
    /// A constant that does not depend on MotorRPM or on the state of the vehicle, so it cannot be
    /// used to find out whether the motor has stopped.
    /// </summary>
    public static bool MotorRunning => true;
    protected bool IsRotateAxles => _wheels.AreSteered;
}

public sealed partial class PlayerTracksController
{
    public float angularDrag_0Kmh { get => AngularDragAtRest; set => AngularDragAtRest = value; }
    public float angularDrag_100Kmh { get => AngularDragAt100Kmh; set => AngularDragAt100Kmh = value; }
}

public sealed partial record HubInfo
{
    /// <summary>
    /// The two names added here have no storage of their own, so they add nothing to the generated
    /// equality of the record.
    /// </summary>
    public Node JointTransform => Joint;
    public bool Oposite => IsUpsideDown;
}

public sealed partial record RobotBase
{
    /// <summary>
    /// The index goes to Corners without a check here, and the order of the corners is whatever
    /// Corners uses. The named corners below avoid depending on that order.
    /// </summary>
    public Node this[int cornerIndex] => Corners[cornerIndex];
    public Node firstLeft => FrontLeft;
    public Node firstRight => FrontRight;
    public Node lastLeft => BackLeft;
    public Node lastRight => BackRight;
}

public abstract partial class RobotParameters
{
    // Only flying vehicles hover and bank, and only robots on the ground strafe. These names exist for all of them.
    public virtual float HeightFromGround { get; set; } = 3;
    /// <summary>
    /// Stored here as a plain value with no effect of its own. FlightParameters overrides it to
    /// reach Banking; in a class without an override, a write is kept and can be read back, but
    /// moves nothing by itself.
    /// </summary>
    public virtual float maxStrafeAngle { get; set; } = 20;
    /// <summary>
    /// Overridden twice with different meanings: FlightParameters sends it to the banking speed,
    /// and TrackStrafeController to the turn speed while strafing. The default of 30 shows in
    /// neither.
    /// </summary>
    public virtual float strafeSpeedAngle { get; set; } = 30;
    /// <summary>
    /// TrackStrafeController overrides this with Strafing.Speed, so the 45 is seen just where no
    /// override exists.
    /// </summary>
    public virtual float strafeSpeed { get; set; } = 45;

    public Node? COM { get => CentreOfMass; set => CentreOfMass = value; }
    public float VehicleRotationSpeed { get => TurnSpeed; set => TurnSpeed = value; }
    public float VehicleAutoRotationSpeed { get => FullThrottleTurnSpeed; set => FullThrottleTurnSpeed = value; }
    public float AccelerationSpeed { get => Acceleration; set => Acceleration = value; }
    public float DeccelerationSpeed { get => Deceleration; set => Deceleration = value; }
    public float IdleEngineParticleSpeed { get => Engines.IdleParticleSpeed; set => Engines.IdleParticleSpeed = value; }
    public float BusyEngineParticleSpeed { get => Engines.BusyParticleSpeed; set => Engines.BusyParticleSpeed = value; }
    public IReadOnlyList<Emitter> LeftEngineEffect { get => Engines.Left; set => Engines.Left = value; }
    public IReadOnlyList<Emitter> RightEngineEffect { get => Engines.Right; set => Engines.Right = value; }
    public IReadOnlyList<Emitter> MiddleEngineEffect { get => Engines.Middle; set => Engines.Middle = value; }
    public IReadOnlyList<Emitter> DusttrailEffect { get => Engines.Dust; set => Engines.Dust = value; }
    public void EnableDusttrailEffect() => Engines.SetDust(isEmitting: true);
    public void DisableDusttrailEffect() => Engines.SetDust(isEmitting: false);
    /// <summary>
    /// Stops the engine effects without testing whether the robot is destroyed, whatever the name
    /// suggests. The caller has to make that test.
    /// </summary>
    public void DisableEffectIfRobotDestroyed() => Engines.Stop();
    public void IncrementActiveColliders() => OnObjectNear();
    public void DecrementActiveColliders() => OnObjectLeft();
    public void ResetActiveColliders() => Motion.ForgetNearbyObjects(IsDrivenHere);
}

public abstract partial class RobotVehicleController
{
    public Node? COMWreck { get => WreckCentreOfMass; set => WreckCentreOfMass = value; }
    public IReadOnlyList<Node> graphicQualityObject { get => DetailNodes; set => DetailNodes = value; }
    /// <summary>
    /// A hard cast, so the properties below need Joints to be a RobotAimJoints already. Any other
    /// type throws InvalidCastException here, and a null passes the cast but fails at the first
    /// property read from it.
    /// </summary>
    private RobotAimJoints RobotJoints => (RobotAimJoints)Joints;
    public Node? TorsoJoint { get => RobotJoints.ModelTorso; set => RobotJoints.ModelTorso = value; }
    public Node? WeaponJoint { get => RobotJoints.ModelArms; set => RobotJoints.ModelArms = value; }
    public Node? PointForGunSightRaycast { get => RobotJoints.RayOrigin; set => RobotJoints.RayOrigin = value; }
    /// <summary>
    /// Easily confused with TorsoJoint, which is a single node of the model that can be assigned.
    /// This is a list of hubs and can only be read here.
    /// </summary>
    public IReadOnlyList<HubInfo> TorsoJoints => RobotJoints.TorsoJoints;
    public IReadOnlyList<HubInfo> WeaponJoints => RobotJoints.ArmJoints;
    /// <summary>
    /// The invisible counterpart of TorsoJoint. Assigning TorsoJoint changes ModelTorso and does
    /// not write to this node.
    /// </summary>
    public Node? virtualTorsoJoint => RobotJoints.InvisibleTorso;
    public Node? virtualWeaponJoint => RobotJoints.InvisibleArms;
}

public sealed partial class RobotWalkController
{
    /// <summary>
    /// Constants can be built only from constants, so HeightAboveGround and MaxHeightChange must
    /// stay const. Their values are copied into the calling code when it is compiled, so callers in
    /// other assemblies need a rebuild after a change.
    /// </summary>
    public const float HEIGHT = HeightAboveGround, MAX_HEIGHT_DELTA = MaxHeightChange;
    public float speed { get => Momentum; set => Momentum = value; }
    public float acceleration { get => Acceleration; set => Acceleration = value; }
    public float degrees_s { get => TurnSpeed; set => TurnSpeed = value; }
    public float RotateToTerrain_perc { get => LeanPercent; set => LeanPercent = value; }

    /// <summary>An alternative to <see cref="OnFrame"/> for a robot with a physics body, which is pushed instead of moved.</summary>
    public void UpdateMoveStyle1()
    {
        // Comes first because the turn and the push below work from _input. Moved to the end, they
        // would use the input of the previous call.
        ReadKeys();
        ChooseDirection();
        PlaceOnGround();
        Turn(_input.Steering);
        // Steering pushes along x and throttle along z, both scaled by Momentum: steering 0,
        // throttle 1 and Momentum 5 give (0, 0, 5). With both at 1 the force is about 1.41 times
        // Momentum, since the vector is not normalised. A robot without a Body gets no push,
        // though the steps above have already placed and turned it.
        Node.Get<Body>()?.AddForce(new Vector3(_input.Steering, 0, _input.Throttle) * Momentum);
    }
}

public partial class TankLodSpotManager
{
    public int DistanceFromCameraToCullTank => ViewRange;
    public bool SkipMyTankCulling { get => LeavesOwnVehicleAlone; set => LeavesOwnVehicleAlone = value; }
    public void RefreshTankList() => RefreshVehicles();
    public void SetupViewRange(int tankViewRange) => SetViewRange(tankViewRange);
}

public sealed partial class VAconfig
{
    /// <summary>
    /// Can be set in an object initializer but not later. This name and MotorTorque share one
    /// value, so if an initializer sets both, the one written last wins.
    /// </summary>
    public Curve acceleration { get => MotorTorque; init => MotorTorque = value; }
    public Curve brake { get => BrakeTorque; init => BrakeTorque = value; }
}

public sealed partial class HAconfig
{
    /// <summary>
    /// Despite the word speed, this curve is the acceleration of the hull, so its values are not
    /// turn rates.
    /// </summary>
    public Curve rotateSpeed { get => HullAcceleration; init => HullAcceleration = value; }
    public Curve brake { get => BrakeTorque; init => BrakeTorque = value; }
}

public readonly partial record struct RFRD
{
    /// <summary>
    /// Force and damper are just the two axes of one value: Yaw turns the hull and Roll is read as
    /// the damper. Neither adds a field, so the generated equality is unaffected.
    /// </summary>
    public float rotationForce => Yaw;
    public float rotationDamper => Roll;
}

public partial class TankTracksController
{
    public Node? wheelCollider => WheelTemplate;
    /// <summary>
    /// Worked out from CentreOfMass and not stored: true as long as no node has been given for the
    /// centre of mass. To switch it off, a node must be assigned.
    /// </summary>
    public bool autoCOM => CentreOfMass == null;
    public Node? COM => CentreOfMass;
    public VAconfig accelerationConfiguration => MotorSettings.Driving;
    /// <summary>
    /// The two turning configurations have the same type, so mixing them up compiles. This one is
    /// for turning on the spot, and the next for turning while driving.
    /// </summary>
    public HAconfig rotationOnStayConfiguration => MotorSettings.TurningOnSpot;
    public HAconfig rotationOnAccelerationConfiguration => MotorSettings.TurningWhileDriving;
    public Curve rotationDamper => MotorSettings.HullDamper;
    public float sidewaysFrictionExtremumFactor => MotorSettings.PeakGripInTurns;
    public float sidewaysFrictionAsymptoteFactor => MotorSettings.TailGripInTurns;
    public float wheelsOffset => WheelHeights.Wheel;
    public float bonesOffset => WheelHeights.Bone;
    public float noGroundedColOffset => WheelHeights.Droop;
    public float trackTextureSpeed => TextureLengthsPerRevolution;
    public WheelsAxisSettings wheelsAndBonesAxisSettings => WheelAxes;
    public TrackTextureDirectionSettings trackTextireAnimationSettings => TextureDirection;
    public Node? leftTrack => LeftParts.Track;
    public Node? rightTrack => RightParts.Track;
    /// <summary>
    /// The upper wheels are the return rollers, kept in a list apart from the road wheels below.
    /// Code that has to reach all the wheels of a track must go through both lists.
    /// </summary>
    public IReadOnlyList<Node> leftTrackUpperWheels => LeftParts.ReturnRollers;
    public IReadOnlyList<Node> leftTrackWheels => LeftParts.RoadWheels;
    public IReadOnlyList<Node> leftTrackBones => LeftParts.Bones;
    public IReadOnlyList<Node> rightTrackUpperWheels => RightParts.ReturnRollers;
    public IReadOnlyList<Node> rightTrackWheels => RightParts.RoadWheels;
    public IReadOnlyList<Node> rightTrackBones => RightParts.Bones;
    public bool isLeftTrackGrounded() => _leftTrack.IsGrounded();
    public bool isRightTrackGrounded() => _rightTrack.IsGrounded();
    public int ResolveMaxSpeedByAccelerationCurve() => _motor.FindTopSpeed();
    /// <summary>
    /// The radius comes first, although the name begins with the rpm. Both are floats, so a swap is
    /// not caught by the compiler.
    /// </summary>
    public static float RPMtoKMPH(float radius, float rpm) => TrackMotor.GetKmh(radius, rpm);
}

public abstract partial class TrackController
{
    public float speed => Speed;
    /// <summary>
    /// Tells whether the controller was shut down, not whether the vehicle stands still. Read Speed
    /// for that.
    /// </summary>
    public bool IsStopped => IsShutDown;
    public void StopAsap() => ShutDown();
    /// <summary>
    /// Calls Halt on the controller itself. It does not write to Strafing, so HeldDirection is not
    /// cleared by this line.
    /// </summary>
    public void StopStrafing() => Halt();
    public void MoveToPosition(Vector3 destination, Vector3 teleportPosition) =>
        Teleport.PlaceAndReport(Node, destination, teleportPosition);
    public void UpdateWheels(float accel, float steer) => Drive(new(accel, steer));
    /// <summary>
    /// Replaces Input with a copy that has the new throttle and the old steering, so setting accelG
    /// and steerG one after the other keeps both values.
    /// </summary>
    public float accelG { get => Input.Throttle; set => Input = Input with { Throttle = value }; }
    public float steerG { get => Input.Steering; set => Input = Input with { Steering = value }; }
    /// <summary>
    /// First stands for the left track and Second for the right. UpdateWheelsVisualOnly below fills
    /// its pair in the same order, and the two have to stay in step or the tracks would swap
    /// speeds.
    /// </summary>
    public float leftTrackRpm => Animation.First;
    public float rightTrackRpm => Animation.Second;
    public void UpdateWheelsVisualOnly(float deltaTime, float leftTrackRpm, float rightTrackRpm) =>
        Animate(new(leftTrackRpm, rightTrackRpm), deltaTime);

    /// <summary>
    /// The pattern also tests for null, so a vehicle without Strafing reports false here and for
    /// both directions below.
    /// </summary>
    public bool IsStrafe => Strafing is { IsActive: true };
    public bool LeftStrafing => Strafing is { HeldDirection: StrafeDirection.Left };
    public bool RightStrafing => Strafing is { HeldDirection: StrafeDirection.Right };
    /// <summary>
    /// Records the held direction without starting a move, and does nothing if Strafing is null.
    /// Left and right share one HeldDirection, so setting one side replaces the other and both can
    /// never be true together.
    /// </summary>
    public void SetLeftStrafing() => Strafing?.HeldDirection = StrafeDirection.Left;
    public void SetRightStrafing() => Strafing?.HeldDirection = StrafeDirection.Right;
    /// <summary>
    /// Empty so that callers can ask any vehicle to move sideways without checking its type.
    /// TrackStrafeController overrides both methods to strafe.
    /// </summary>
    public virtual void MoveLeft() { }
    public virtual void MoveRight() { }
    public bool IsUserControl => HullFollowing is { IsPlayerSteering: true };
    public bool AccelInUserControl => HullFollowing is { HasFullThrottle: true };
    public bool FollowUp => HullFollowing is { IsEnabled: true };
    /// <summary>
    /// Without HullFollowing a write is silently dropped and the getter stays false, so setting
    /// true and reading false back is possible.
    /// </summary>
    public bool RobotRotate { get => HullFollowing is { IsAlwaysEnabled: true }; set => HullFollowing?.IsAlwaysEnabled = value; }
    /// <summary>
    /// Direction -1 is left and 1 is right. Like the setter above, this has no effect on a vehicle
    /// without HullFollowing.
    /// </summary>
    public void RotateLeft() => HullFollowing?.Direction = -1;
    public void RotateRight() => HullFollowing?.Direction = 1;
}

public abstract partial class TrackStrafeController
{
    public RobotBase? robotBase { get => Corners; set => Corners = value; }
    public float climbing { get => MaxSlope; set => MaxSlope = value; }
    /// <summary>
    /// Takes the place of the stored value in RobotParameters, so a write reaches the strafing code
    /// at once.
    /// </summary>
    public override float strafeSpeed { get => Strafing.Speed; set => Strafing.Speed = value; }
    public override float strafeSpeedAngle { get => Strafing.TurnSpeed; set => Strafing.TurnSpeed = value; }
    public float verticalCompensationTime { get => Suspension.AdaptionSeconds; set => Suspension.AdaptionSeconds = value; }
    /// <summary>
    /// Fills in the empty method of TrackController. Use this pair when the side matters, because
    /// it names the side through StrafeDirection and not through a sign.
    /// </summary>
    public override void MoveLeft() => Strafe(StrafeDirection.Left);
    public override void MoveRight() => Strafe(StrafeDirection.Right);
    public void UpdateNormal(Vector3 averageNormal) => Suspension.Tilt(Node, averageNormal);
    /// <summary>
    /// Neither argument is used here; DriveParameters overrides the method and uses the steering.
    /// When no normal is measured the result is the zero vector, which is not a direction:
    /// normalising it gives no usable number, so callers must test for zero first.
    /// </summary>
    public virtual Vector3 UpdateWheelsPositionRotation(float steer, float accel) => Footing.MeasureNormal() ?? default;
    public Vector3 GetDynamicHeight() => Footing.GetStepToGround();

    // These two names are the wrong way round.
    public void LeftStrafe() => StrafeTo(1);
    /// <summary>
    /// The argument -1 goes to the left, in spite of the name. Correcting the sign here would turn
    /// the controls round for callers that already allow for it.
    /// </summary>
    public void RightStrafe() => StrafeTo(-1);
    public static float GetTerrainHeight(Vector3 position) => RobotGround.GetTerrainHeight(position);
}

/// <summary>How a vehicle was destroyed.</summary>
public enum DestroyType { none, destroy, wreck }

public partial class VehicleController
{
    public string NickName { get => Owner.NickName; set => Owner.NickName = value; }
    public int PlayerId { get => Owner.PlayerId; set => Owner.PlayerId = value; }
    public bool IsPlatinum { get => Owner.IsPlatinum; set => Owner.IsPlatinum = value; }
    public bool isTeamA { get => Owner.IsTeamA; set => Owner.IsTeamA = value; }
    /// <summary>
    /// Both this and IsAI compare the one Control value, so they cannot be true at the same time.
    /// Writing goes through SetControl and not to a flag of its own.
    /// </summary>
    public bool isMine { get => Owner.Control == VehicleControl.Player; set => Owner.SetControl(VehicleControl.Player, value); }
    public bool IsAI { get => Owner.Control == VehicleControl.Bot; set => Owner.SetControl(VehicleControl.Bot, value); }
    /// <summary>
    /// A separate value, not derived from Control. IsAI and IsBot can therefore differ, and setting
    /// one here does not set the other.
    /// </summary>
    public bool IsBot { get => Owner.IsBot; set => Owner.IsBot = value; }
    public void Setup(bool isMine) => SetOwnership(isMine);
    public bool IsItMyChild(Node? node) => Contains(node);
    /// <summary>
    /// Ready means just that a battle is known. Health, weapons and joints are not checked.
    /// </summary>
    public bool IsReady => Battle != null;
    internal GameManager? gameManager => Battle;
    public TankNetwork? tankNetwork => Network;
    public TrackController? ParametersController => Drive;
    public RocketLocking? rocketLocking { get => RocketLocking; set => RocketLocking = value; }
    public AIController? aiController { get => BotParts.Driver; set => BotParts.Driver = value; }

    /// <summary>Number of times that this vehicle has hit an enemy.</summary>
    public int HitEnemies { get; set; }
    /// <summary>
    /// Assigning is not a plain store: it runs Health.SetAfterHit, exactly as SetCurretHP does, so
    /// the new value is handled as the outcome of a hit. Use MaxHP to give a vehicle its full
    /// health at the start.
    /// </summary>
    public int CurrentHP { get => Health.Current; set => Health.SetAfterHit(value); }
    /// <summary>
    /// The setter goes through Refill, so expect it to do more than move the upper limit. Do not
    /// use it in a battle merely to adjust the maximum.
    /// </summary>
    public int MaxHP { get => Health.Maximum; set => Health.Refill(value); }
    /// <summary>
    /// The maximum, not what is left: a vehicle with 400 of 1000 points returns 1000. Read
    /// CurrentHP for the 400.
    /// </summary>
    public int HP { get => Health.Maximum; set => Health.Refill(value); }
    /// <summary>
    /// Reports whether the warning has been given, and does not compare the current health with a
    /// limit. The critical flag below works the same way.
    /// </summary>
    public bool IsHpLow => Health.Announcer.HasWarnedOfLowHealth;
    public bool IsHpCritical => Health.Announcer.HasWarnedOfCriticalHealth;
    public Node? criticalHP_Emmiter { get => Health.Smoke; set => Health.Smoke = value; }
    public Node? forceField { get => Health.ForceField.Effect; set => Health.ForceField.Effect = value; }
    public float ForceFieldOnscreenTime { get => Health.ForceField.FlashSeconds; set => Health.ForceField.FlashSeconds = value; }
    public void SetCurretHP(int hitPoints) => Health.SetAfterHit(hitPoints);
    /// <summary>
    /// Takes an amount of damage, whereas SetCurretHP takes the points that remain. Passing 300 to
    /// the wrong one is accepted by the compiler and gives a different health.
    /// </summary>
    public void SetCurretHPFromDamageCollider(int damage) => Health.TakeHazardDamage(damage);
    public void ActivateForceField() => Health.ForceField.Play();
    public DamagedVehicle? MyVehiclesDataInDamagedCollider { get => HazardDamage; set => HazardDamage = value; }
    /// <summary>
    /// Does nothing while HazardDamage is null, so it may be called for a vehicle that has no
    /// hazard data.
    /// </summary>
    public void DoActionInDamagedCollider() => HazardDamage?.GenerateDamage();
    public Node? Shield { get => EnergyShield.Bubble; set => EnergyShield.Bubble = value; }
    public float ShieldTimeInSec { get => EnergyShield.RaisedSeconds; set => EnergyShield.RaisedSeconds = value; }
    public float ShieldReloadTimeInSec { get => EnergyShield.ReloadSeconds; set => EnergyShield.ReloadSeconds = value; }
    public bool ShieldActivated() => EnergyShield.IsRaised;
    /// <summary>
    /// True when the shield is ready for use, not while it is reloading as the name may suggest.
    /// </summary>
    public bool IsShieldReload() => EnergyShield.IsReady;
    public void ActivateMyShield() => EnergyShield.RaiseIfReloaded();
    /// <summary>
    /// Raises the shield without the reload condition of ActivateMyShield, so a caller that must
    /// respect the reload time should use that one.
    /// </summary>
    public void ActivateShield() => EnergyShield.Raise();
    public void HitShield(Vector3? hitPosition = null) => EnergyShield.ShowHit(hitPosition);
    public Node? BurningEffect { get => EngineFire.Flames; set => EngineFire.Flames = value; }
    public Node? BurningResistEffect { get => EngineFire.ExtinguishEffect; set => EngineFire.ExtinguishEffect = value; }
    public bool Burning => EngineFire.IsBurning;
    public void StartBurnVehicle() => EngineFire.Start();
    public void StopBurnVehicle() => EngineFire.OnEndReported();
    public Node? front_TankInTheWater_effect { get => Spray.FrontEffect; set => Spray.FrontEffect = value; }
    public Node? back_TankInTheWater_effect { get => Spray.BackEffect; set => Spray.BackEffect = value; }
    public void TankEnteredWater() => Spray.EnterWater();
    public void TankExitedWater() => Spray.LeaveWater();
    public void DisableWaterEmitters() => Spray.Remove();
    public Node? lod0_tank { get => IntactModel; set => IntactModel = value; }
    public Node? lod0_wreck { get => Wreck.Model; set => Wreck.Model = value; }
    public Node? BlobShadow => Visibility.Shadow;
    public Node? Lod0 => Visibility.ModelRoot;
    public bool IsStopCulling => Visibility.HasJustArrived;
    public bool isGfxLowQuality => HasLowQuality;
    public void Cull(bool isFar) => Visibility.Update(isFar);
    public void RefreshCullCollider() => Visibility.RefreshCollider();
    public void StopCullingAndHideLod() => Visibility.HideOnArrival();
    public void DisableLod0TankRenderers() => Models.Hide();
    public void EnableLod0TankRenderers() => Models.Show();
    /// <summary>
    /// Pairs with ShowMesh, as DisableLod0TankRenderers pairs with EnableLod0TankRenderers. Keep to
    /// one pair, because the two go through different methods of Models.
    /// </summary>
    public void HideMesh() => Models.HideInSniperView();
    public void ShowMesh() => Models.ShowAfterSniperView();
    public bool IsTankOutlined() => IsOutlined;
    public void SetTankOutlined(bool isOutlined) => IsOutlined = isOutlined;
    public Speaker? engineIdle { get => EngineSound.IdleLoop; set => EngineSound.IdleLoop = value; }
    public Speaker? engineBusy { get => EngineSound.BusyLoop; set => EngineSound.BusyLoop = value; }
    public float keelActivationRotation { get => _keel.MaxTilt; set => _keel.MaxTilt = value; }
    /// <summary>
    /// A squared speed, so that it can be compared without a square root: for a limit of 5, assign
    /// 25.
    /// </summary>
    public float keelActivationSpeedSquare { get => _keel.MaxReverseSpeedSquare; set => _keel.MaxReverseSpeedSquare = value; }
    /// <summary>
    /// The speed used for leading shots at this vehicle, asked from ShotAim on each read. It need
    /// not equal the speed of the drive.
    /// </summary>
    public int CurrentSpeedOriginal => ShotAim.GetLeadSpeed(this);
    public bool isMovingBackward() => IsMovingBackward;
    /// <summary>
    /// The speed is passed squared but the maximum speed is not, so the two cannot be compared
    /// directly. The maximum and the owner are read at each call, which lets later changes take
    /// effect.
    /// </summary>
    public void UpdateEngineAudioAccordingToSpeed(float deltaTime, float squaredSpeed, float accelG, float steerG) =>
        EngineSound.Update(deltaTime, squaredSpeed, Stats.MaxSpeed, new(accelG, steerG), isMine);
    public float LocClampedAngleX => Tilt.Pitch;
    /// <summary>
    /// The sign is lost: a pitch of -12 and one of 12 both give 12. Use LocClampedAngleX when the
    /// direction of the tilt matters.
    /// </summary>
    public float xLocAngleAbsClamped => MathF.Abs(Tilt.Pitch);
    public float zLocAngleAbsClamped => MathF.Abs(Tilt.Roll);
    public string CollidersName => NodeNames.Colliders;
    public string TankClashColliderName => NodeNames.HullCollider;
    public string TankCulledColliderName => NodeNames.SimpleCollider;
    public string CameraTargetName => VehicleNodeNames.CameraTarget;
    public string ExhaustEmitorsSceneNodeName => VehicleNodeNames.ExhaustEmitters;
    public string JointTurretName => VehicleNodeNames.Turret;
    public string JointGunBarrelName => VehicleNodeNames.Barrel;
    public string JointGunMantletName => VehicleNodeNames.Mantlet;
    /// <summary>
    /// Derived from IsDestroyed, so the result is either wreck or none. The value destroy is not
    /// returned here, and a check for it would not match.
    /// </summary>
    public DestroyType typeDestroyed => IsDestroyed ? DestroyType.wreck : DestroyType.none;
    public Template? templateWreckExploParts { get => Wreck.Debris; set => Wreck.Debris = value; }
    public Template? templateWreckSmokeEffect { get => Wreck.Smoke; set => Wreck.Smoke = value; }
    public Node? jointWreckSmokeEffect { get => Wreck.SmokeJoint; set => Wreck.SmokeJoint = value; }
    public float MaxTimeToParalizeTank => TankController.SecondsUntilWreckFreezes;
    public bool isTankParalized => Wreck.IsAtRest;
    /// <summary>
    /// Same source as isTankParalized. Whether the vehicle is destroyed is not tested separately.
    /// </summary>
    public bool IsTankDeadAndParalized => Wreck.IsAtRest;
    public void Destroy() => Explode();
    public void DestroyTank() => Explode();
    /// <summary>
    /// Just the shooter is passed on; the first two arguments have no effect. A null shooter is
    /// allowed, and the overload without arguments names no shooter either.
    /// </summary>
    public void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank) =>
        Explode(shooterTank);

    public int maxSpeed { get => Stats.MaxSpeed; set => Stats.MaxSpeed = value; }
    public int maxReverseSpeed { get => Stats.MaxReverseSpeed; set => Stats.MaxReverseSpeed = value; }
    public int viewRange { get => Stats.ViewRange; set => Stats.ViewRange = value; }
    public int Zoom { get => Stats.Zoom; set => Stats.Zoom = value; }
    /// <summary>
    /// The number of seconds a turn takes, so a larger value makes the turret slower.
    /// </summary>
    public int WeaponRotationSpeedInSecs { get => Stats.TurretTurnSeconds; set => Stats.TurretTurnSeconds = value; }
    public float WeaponRotationAngleMin { get => Stats.MinTurretYaw; set => Stats.MinTurretYaw = value; }
    public float WeaponRotationAngleMax { get => Stats.MaxTurretYaw; set => Stats.MaxTurretYaw = value; }
    public float ShotsPerMinute { get => Stats.ShotsPerMinute; set => Stats.ShotsPerMinute = value; }
    public bool EnableBurstFire { get => Stats.HasBursts; set => Stats.HasBursts = value; }
    public int numberOfShotsInBurst { get => Stats.ShotsPerBurst; set => Stats.ShotsPerBurst = value; }
    public float timeBetweenShots { get => Stats.BurstShotSeconds; set => Stats.BurstShotSeconds = value; }
    public int shellDamageMin { get => Stats.MinShellDamage; set => Stats.MinShellDamage = value; }
    public int shellDamageMax { get => Stats.MaxShellDamage; set => Stats.MaxShellDamage = value; }
    public float ShellDamageFactor { get => Stats.ShellDamageFactor; set => Stats.ShellDamageFactor = value; }
    /// <summary>
    /// Stored on the vehicle itself, unlike its neighbours. Writing it leaves the shell damage in
    /// Stats as it was.
    /// </summary>
    public int DamagePerHit { get; set; }
    /// <summary>
    /// This is the size of the reticle, so a larger value means a wider reticle and not a better
    /// aim.
    /// </summary>
    public int Accuracy { get => Stats.ReticleSize; set => Stats.ReticleSize = value; }
    /// <summary>
    /// The reload time of the rockets, in whole seconds. For the gun, use GetProjectileReloadTime.
    /// </summary>
    public int ReloadTime { get => Stats.RocketReloadSeconds; set => Stats.RocketReloadSeconds = value; }
    public int RocketLevel { get => Stats.RocketBand; set => Stats.RocketBand = value; }
    public int RocketDamageMin { get => Stats.MinRocketDamage; set => Stats.MinRocketDamage = value; }
    public int RocketDamageMax { get => Stats.MaxRocketDamage; set => Stats.MaxRocketDamage = value; }
    public int Capacity { get => Stats.RocketCount; set => Stats.RocketCount = value; }
    public int Ricochet { get => Stats.RicochetChance; set => Stats.RicochetChance = value; }
    public int HitAbsorption { get => Stats.Armour; set => Stats.Armour = value; }
    public int Flammability { get => Stats.FireChance; set => Stats.FireChance = value; }
    public bool FlamabilityResist { get => Stats.IsFireResistant; set => Stats.IsFireResistant = value; }
    public ImmutableArray<WeaponPoint> WeaponHubs { get => Weapons.Mounts; set => Weapons.Mounts = value; }
    public int ActiveShot { get => Weapons.ActiveShot; set => Weapons.ActiveShot = value; }
    /// <summary>
    /// The weaponId is ignored. The stats are applied to what Weapons already holds, so WeaponHubs
    /// has to be set before this call.
    /// </summary>
    public void SetupWeaponParameters(int weaponId) => Weapons.ApplyStats();
    public void Fire() => Weapons.FireGuns();
    public void Fire(WeaponType weaponType) => Weapons.Fire(weaponType);
    public void StopFire() => Weapons.StopFire();
    public void StopFire(WeaponType weaponType) => Weapons.StopFire(weaponType);
    public void AiFire(Vector3 target) => Weapons.FireRocketsOrGunsAt(target, isSalvo: true);
    /// <summary>
    /// Differs from AiFire in one way: the shot is not a salvo. Both may fire rockets or guns, as
    /// Weapons decides.
    /// </summary>
    public void Fire(Vector3 target) => Weapons.FireRocketsOrGunsAt(target, isSalvo: false);
    /// <summary>
    /// The extra barrel index changes more than the barrel: this overload goes to Replay and not
    /// through FireRocketsOrGunsAt, so it is no substitute for the one above.
    /// </summary>
    public void Fire(Vector3 target, int barrelIndex) => Weapons.Replay.FireShell(target, barrelIndex);

    /// <summary>Fires one shot of a burst after a delay.</summary>
    public Routine FireFromSec(float seconds, int shotInBurst, WeaponType? weaponType = null) => RunAfter(seconds, () =>
    {
        // Set when the delay is over and not when the shot is planned, so several waiting shots do
        // not overwrite each other's index early. It must come before FireShell, so that the shot
        // is fired with its own index.
        ActiveShot = shotInBurst;
        // Checked after the delay, because the barrel may have gone since the shot was planned.
        // Without a barrel or a FireControl no shell is fired, but ActiveShot has still changed.
        if (Joints.Barrel != null) Weapons.FireControl?.FireShell(weaponType);
    });
    public void FireRocket(Vector3 target, int routeIndex, int tubeIndex) => Weapons.Replay.FireRocket(target, routeIndex, tubeIndex);
    /// <summary>
    /// Reads the lock position once, at the call, and also passes the target itself. The target
    /// must not be null, since its position is read here.
    /// </summary>
    public void FireRocketToTank(VehicleController target, int routeIndex, int tubeIndex) =>
        Weapons.Replay.FireRocket(target.LockPosition, routeIndex, tubeIndex, target);

    /// <summary>
    /// The barrel index is ignored, so this cannot reload a single barrel.
    /// </summary>
    public void WeaponReloading(int barrelIndex) => Weapons.Replay.Reload();
    public GunLauncher? GetGunLaucher() => Weapons.FireControl;
    public bool IsLoadingProjectile() => Weapons.IsReloading;
    public float GetProjectileReloadTimeRemaining() => Weapons.ReloadSecondsLeft;
    /// <summary>
    /// Returns 0 without a FireControl, so 0 can mean that there is no gun and not that it reloads
    /// at once.
    /// </summary>
    public float GetProjectileReloadTime() => Weapons.FireControl?.GetReloadTime() ?? 0;
    public float GetRemainingTimeToContinuousFire() => Weapons.BurstSecondsLeft;
    public bool IsWeaponType(WeaponType type) => Weapons.HasType(type);
    /// <summary>
    /// Counts kinds of weapon and not mounts: two mounts of one type and one of another give 2. No
    /// mounts give 0, but WeaponHubs must be initialized, because a default ImmutableArray throws
    /// here.
    /// </summary>
    public int GetCountWeaponType() => WeaponHubs.Select(static mount => mount.WeaponType).Distinct().Count();
    /// <summary>
    /// A mount without a weapon adds 0 and the total is raised to at least 1. Mounts with 1 and 2
    /// shots and one empty mount give 3; no weapons at all give 1, so a caller can divide by the
    /// result.
    /// </summary>
    public int GetShots() => Math.Max(1, WeaponHubs.Sum(static mount => mount.Weapon?.GetShots() ?? 0));
    public Weapon? GetPrimaryWeapon() => Weapons.Cannon;
    public RocketWeapon? GetSecondaryWeapon() => Weapons.RocketLauncher;

    /// <summary>Always false, because the HUD shows the reload progress itself.</summary>
    public bool CanShowProgress() => false;
    public Node? turret_colliders { get => Joints.TurretColliders; set => Joints.TurretColliders = value; }
    public Node? GetJointTurret() => Joints.Turret;
    public Node? GetJointGunMantlet() => Joints.Mantlet;
    public Node? GetJointGunBarrel() => Joints.Barrel;
    public Vector3 GetJointTurretPosition() => Joints.TurretPosition;
    public Quaternion GetTurretLocalRotation() => Joints.TurretRotation;
    public Quaternion GetGunLocalRotation() => Joints.GunRotation;
    public void SetTurretLocalRotation(Quaternion rotation) => Joints.RotateTurret(rotation);
    public void SetGunLocalRotation(Quaternion rotation) => Joints.RotateGun(rotation);
    /// <summary>
    /// Takes angles and a largest step, while SetTurretLocalRotation takes a finished rotation and
    /// has no step limit.
    /// </summary>
    public void RotateTowardJointTurret(Vector3 angles, float maxDegrees) => Joints.RotateTurretTowards(angles, maxDegrees);
    public void SetupJointTurretWithCollidersByParent(Node? parent) => Joints.Find(parent);
    public void SetupWeaponJoints() => Joints.FindWeaponJoints();
    /// <summary>
    /// The upper limit is the minimum pitch, because pitch falls as the gun rises. Exchanging this
    /// with the property below would leave a range whose minimum lies above its maximum.
    /// </summary>
    public float WeaponElevationAngleUp { get => Aiming.Turret.MinPitch; set => Aiming.Turret.MinPitch = value; }
    public float WeaponElevationAngleDown { get => Aiming.Turret.MaxPitch; set => Aiming.Turret.MaxPitch = value; }
    /// <summary>
    /// Holds the speed of the gun, so a higher value means faster movement and not more damping.
    /// </summary>
    public int ImpactReticleDampening { get => Aiming.Turret.GunSpeed; set => Aiming.Turret.GunSpeed = value; }
    public bool ExternalTurretControl { get => Aiming.Bot.IsInControl; set => Aiming.Bot.IsInControl = value; }
    public bool EnableExternalTurretRotation { get => Aiming.Bot.IsFollowingTarget; set => Aiming.Bot.IsFollowingTarget = value; }
    public Vector3 ExternalTargetPoint { get => Aiming.Bot.Target; set => Aiming.Bot.Target = value; }
    public bool IsAIAutoAim { get => Aiming.Bot.IsGunInstant; set => Aiming.Bot.IsGunInstant = value; }
    /// <summary>
    /// The time comes first here but last in the method it calls, and ElevateGunAccordingToHitPoint
    /// changes the order in the same way.
    /// </summary>
    public void RotateTurretAccordingToCamera(float deltaTime, Vector3 point) => Aiming.Turret.RotateTurret(point, deltaTime);
    public void ElevateGunAccordingToHitPoint(float deltaTime, Vector3 point) => Aiming.Turret.ElevateGun(point, deltaTime);
    public Template? templateGunSight { get => Aiming.Crosshair; set => Aiming.Crosshair = value; }
    public Template? templateGunSightSniper { get => Aiming.SniperCrosshair; set => Aiming.SniperCrosshair = value; }
    public float MaxRaycastDistance => AimRays.MaxDistance;
    public int RaycastLayers { get => Aiming.Rays.LayerMask; set => Aiming.Rays.LayerMask = value; }
    /// <summary>
    /// The largest angle, not the smallest: raising it lets the aim assist accept targets further
    /// from the line of sight.
    /// </summary>
    public float minAngleForAutomaticGunSight { get => Aiming.Player.Assist.MaxAngle; set => Aiming.Player.Assist.MaxAngle = value; }
    public AimingTrigger? AssistedAimingTrigger => AimingTrigger;
    public float AutoAimShellDispersionMultiplier
    {
        get => Aiming.Player.Assist.DispersionFactor;
        set => Aiming.Player.Assist.DispersionFactor = value;
    }

    public void SetCameraTargetToGunPositionY() => CameraMount.MoveToGuns();
    public void SetCameraTargetToOriginalPosition() => CameraMount.MoveAboveVehicle();
    public Vector3 GetGunSightTarget() => Aiming.Player.AimPoint;
    public bool ResolveGunSightRaycastHit(out Hit hit) => Aiming.Player.CastCrosshairRay(Aiming.Rays.LayerMask, out hit);
    public bool ResolveGunSightRaycastHitForRocket(out Hit hit) => Aiming.Player.CastRocketRay(out hit);
    public bool ResolveGunSightIndicatorRaycastHit(out Hit hit) => Aiming.Player.CastReticleRay(out hit);
    /// <summary>
    /// An enemy is required here, whereas OutlineTankInGunSight looks for any vehicle, so the two
    /// can disagree about the same hit.
    /// </summary>
    public bool IsEnemyTankInGunSight(in Hit hit) => Aiming.Rays.FindEnemy(hit) != null;
    public bool IsRayCastOnRobot(Vector3 nearestPoint) => Aiming.Rays.IsEnemyTowards(nearestPoint);
    /// <summary>
    /// For a vehicle under bot control the result is false and OutlineVehicle is not called, so an
    /// outline already shown is neither changed nor removed by this call.
    /// </summary>
    public bool OutlineTankInGunSight(in Hit hit) => !IsAI && Aiming.Player.Outline.OutlineVehicle(Aiming.Rays.FindVehicle(hit));
    public void SetAssistedColliders() => Aiming.Player.Assist.CreateAimSpheres();
    /// <summary>
    /// Hands over the settings as they are now, not the controller. Since the controller replaces
    /// its Settings on a change, call this again to pass on the new ones.
    /// </summary>
    public AimingTrigger SetAssistetTrigger(AssistedAimingController aimAssist) => GetOrCreateAimSphere(aimAssist.Settings);
    /// <summary>
    /// Returns the given point unchanged when the aim assist has no target, so the result can be
    /// used without a null check. It does not search for a target, and GetRotateNearestTank gives
    /// the same answer.
    /// </summary>
    public Vector3 GetElevateNearestTank(Vector3 point) => Aiming.Player.Assist.Target ?? point;
    public Vector3 GetRotateNearestTank(Vector3 point) => Aiming.Player.Assist.Target ?? point;
    public void SetGunSightToNearestTank(Vector3 crosshairPoint) => Aiming.Player.Assist.Update(crosshairPoint);
    public void SetGunSightToNearestTankVerticalOnly(Vector3 crosshairPoint) => Aiming.Player.Assist.UpdateVertically(crosshairPoint);
    protected AIDynamicAstarObstacle? aiDynamicObstacle => BotParts.Obstacle;
    public void AddAiDynamicObstacle(Pathfinder pathfinder) => BotParts.AddObstacle(pathfinder);
    /// <summary>
    /// Call this once the game manager exists. The exclamation mark just silences the compiler, and
    /// a missing manager would be passed to Join as null.
    /// </summary>
    public void OnGameManagerReadySetup() => Join(GameManager.Instance!);
    public void SetupSettings(int tankId, int weaponId, bool isMine,
        TankSettings tankSettings, WeaponSettings weaponSettings, WeaponSettings rocketSettings, bool isAI)
    {
        // The parameter hides the property of the same name, so without "this." the line would
        // assign the parameter to itself. It runs before Equip so that the vehicle passed on
        // already knows its owner.
        this.isMine = isMine;
        // The gun settings come before the rocket settings. Both have the same type, so exchanged
        // arguments would compile and give each weapon the values of the other.
        new VehicleLoadout(tankId, weaponId, tankSettings, weaponSettings, rocketSettings).Equip(this, isAI);
    }

    public void SetupOfflineData() => OfflineVehicle.SetUp(this);
    /// <summary>
    /// Reads IsLocal, whereas isMine asks whether the player is in control. Do not swap one for the
    /// other without checking that both hold for the vehicle.
    /// </summary>
    public bool IsMyVehicle => IsLocal;
    /// <summary>
    /// Compares with the team passed in, not with the local player: two vehicles of team A give
    /// false, and one of each team gives true. Passing the wrong team turns friends into enemies.
    /// </summary>
    public bool IsTankEnemy(bool isMyTankTeamA) => isTeamA != isMyTankTeamA;
    public TrackController? GetTrackController() => Drive;
}

public sealed partial class WalkParameters
{
    /// <summary>
    /// The sign gives the direction of walking, and 0 means standing still.
    /// </summary>
    public const int WALK_FORWARD = 1, WALK_BACKWARD = -1, WALK_IDLE = 0;
    public const string ANIMATOR_WALKING_PROPERTY = Gait.DirectionParameter;
    public Animator animator { get => Gait.Animator; set => Gait.Animator = value; }
    /// <summary>
    /// Reads and writes LastStepSpeed, although the name speaks of the first step.
    /// </summary>
    public float FirstStepSpeed { get => Gait.LastStepSpeed; set => Gait.LastStepSpeed = value; }
    public float FootSlideCompensation { get => Gait.CyclesPerSecondPerKmh; set => Gait.CyclesPerSecondPerKmh = value; }
    /// <summary>
    /// The absolute value keeps the playback forward when the robot walks backwards, so the
    /// direction has to come from the animation state. The factor is in cycles per second for each
    /// km/h: a speed of -20 with 0.05 gives 1 cycle per second.
    /// </summary>
    public void SetAnimationSpeed(float robotSpeed) => animator.Speed = MathF.Abs(robotSpeed) * FootSlideCompensation;
    public void UpdateWheelsVisualOnlyNet(float animationSpeed, int animationState) =>
        AnimateRemoteVehicle(new(animationSpeed, animationState));
}

public partial class WheelData
{
    /// <summary>
    /// Does not make the wheel visible: it copies Angles to the model. A change to Angles reaches
    /// the node through such a copy and not by itself.
    /// </summary>
    public void Show() => model.LocalAngles = Angles;
    public Node wheelTransform => Model;
    public Vector3 wheelStartPos => RestPosition;
    public Vector3 wheelRotationAngles => Angles;
}

public partial class WheelDataExt
{
    /// <summary>
    /// May be null, as not every wheel has a bone, so test it before use.
    /// </summary>
    public Node? boneTransform => bone;
    public Vector3 boneStartPos => _boneRestPosition;
    public Wheel col => physics;
    /// <summary>
    /// The node of the physics wheel, not of the visible model, which wheelTransform returns.
    /// Moving one does not mean that the other follows.
    /// </summary>
    public Node colTransform => physics.Node;
    /// <summary>
    /// Takes a rate in revolutions per minute, not an angle to turn by.
    /// </summary>
    public void Roll(float rpm) => Animate(rpm);
}
