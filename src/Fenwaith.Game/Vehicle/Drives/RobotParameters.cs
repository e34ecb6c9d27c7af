namespace Fenwaith.Game;

/// <summary>
/// Base of the drives of robots and flying vehicles, which move the vehicle's node through a <see cref="RobotMotion"/>. The public
/// properties tune the vehicle: speeds in km/h, turns in degrees per second.
/// </summary>
public abstract partial class RobotParameters : TrackController
{
    private const float DegreesPerRadian = 180 / MathF.PI;

    private bool _isAnalogStickSelected;

    public float TurnSpeed { get; set; } = 120;

    /// <summary>Replaces <see cref="TurnSpeed"/> at full throttle, so that flying and walking robots take wide bends.</summary>
    public float FullThrottleTurnSpeed { get; set; } = 25;

    // In km/h per second
    public float Acceleration { get; set; } = 30;
    public float Deceleration { get; set; } = 40;

    public Node? CentreOfMass { get; set; }

    public RobotEngines Engines { get; } = new();
    public override HullFollowing HullFollowing { get; } = new();
    public sealed override float Speed => Motion.Speed;
    public override bool IsBodyKinematic => Motion.ShouldBeKinematic;

    protected RobotMotion Motion => field ??= new(Node, Node.Get<Body>());

    /// <summary>Whether the player steers with an analog stick, which points in the direction to drive. Never true for bots.</summary>
    protected bool HasAnalogStick => Vehicle is { IsMine: true } && _isAnalogStickSelected;

    /// <summary>The player's controls, or null if they don't apply to this robot or if the battle hasn't started.</summary>
    protected DrivingInput? ActiveControls => !IsShutDown && Battle is { IsGameStarted: true } ? PlayerInput : null;

    /// <summary>Turning speed at the current throttle, in degrees per second.</summary>
    protected float CurrentTurnSpeed => HullFollowing.HasFullThrottle ? FullThrottleTurnSpeed : TurnSpeed;

    /// <summary>Lowest speed in km/h. With an analog stick, a robot turns round instead of reversing.</summary>
    protected float MinSpeed => HasAnalogStick ? 0 : -MaxReverseSpeed;

    /// <summary>Rotation of the player's camera. An analog stick that points up means away from the camera.</summary>
    protected static Quaternion CameraRotation => Scenes.MainCamera?.Node.Rotation ?? Quaternion.Identity;

    private bool IsDrivenHere => Vehicle is { IsLocal: true, IsDestroyed: false };

    public override void OnCreated() => ApplyJoystickSetting();

    /// <summary>Applies the player's joystick setting. With the analog joystick the hull follows the turret.</summary>
    public void ApplyJoystickSetting()
    {
        // only touch screens have an analog stick, even if the player's profile comes from a tablet
        _isAnalogStickSelected =
            SystemUtils.IsMobilePlatform && UserSettings.Instance.Options.JoyType == JoyTypeEnum.Analog;
        HullFollowing.IsEnabled = HullFollowing.IsAlwaysEnabled || _isAnalogStickSelected;
    }

    public override void SetUp(VehicleController vehicle, int maxSpeed, int maxReverseSpeed, bool isBot)
    {
        base.SetUp(vehicle, maxSpeed, maxReverseSpeed, isBot);
        Motion.SetUp(CentreOfMass, isBot);
    }

    // Called for solid objects near the robot
    public void OnObjectNear() => Motion.OnObjectNear(IsDrivenHere);
    public void OnObjectLeft() => Motion.OnObjectLeft(IsDrivenHere);

    /// <summary>Steers no more than the angle needs. Robots turn at full speed at once, so a bot would otherwise oscillate.</summary>
    public override float GetSteeringFor(float radians)
    {
        var degrees = radians * DegreesPerRadian;
        var maxDegreesPerStep = CurrentTurnSpeed * Clock.Delta;
        return Math.Clamp(degrees / maxDegreesPerStep, -1, 1);
    }

    public override void Halt() => Motion.Speed = 0;

    public override void ShutDown()
    {
        base.ShutDown();
        Engines.Stop();
    }

    /// <summary>Reads the player's input of this frame.</summary>
    /// <param name="isMirroredInReverse">Whether the steering is mirrored when the robot reverses, but not while it still brakes.</param>
    protected void ReadInput(DrivingInput controls, bool isMirroredInReverse)
    {
        var (throttle, steering) = (controls.Throttle, controls.Steering);
        HullFollowing.IsPlayerSteering = steering != 0;
        HullFollowing.HasFullThrottle = throttle == 1; // exactly what keys give, and a stick that is pushed all the way

        // With an analog stick, robots turn round instead.
        var isReversing = throttle < 0 && Speed <= 0 && !HasAnalogStick;
        var isMirrored = isMirroredInReverse && isReversing;
        Input = new(throttle, isMirrored ? -steering : steering);
    }

    /// <summary>Slows the robot down if its hull drives into something other than the ground, and pushes it back.</summary>
    protected void HandleCollision(in Contact contact, float recoilImpulse)
    {
        if (Vehicle == null || contact.OtherCollider.Node.Tag == "Terrain") return;
        var colliderName = contact.OwnCollider.Node.Name;
        var isHull = colliderName == Vehicle.NodeNames.Colliders || colliderName == Vehicle.NodeNames.HullCollider;
        if (isHull) Motion.Collide(contact, hasThrottle: Input.Throttle != 0, recoilImpulse);
    }
}
