namespace Fenwaith.Game;

// Shortcuts to the input, the animation, the strafe and the hull that follows the turret. New code uses these directly.
public abstract partial class TrackController
{
    public float speed => Speed;
    public void UpdateWheels(float accel, float steer) => Drive(new(accel, steer));
    public float accelG { get => Input.Throttle; set => Input = Input with { Throttle = value }; }
    public float steerG { get => Input.Steering; set => Input = Input with { Steering = value }; }
    public float leftTrackRpm => Animation.First;
    public float rightTrackRpm => Animation.Second;
    public void UpdateWheelsVisualOnly(float deltaTime, float leftTrackRpm, float rightTrackRpm) =>
        Animate(new(leftTrackRpm, rightTrackRpm), deltaTime);

    public bool IsStrafe => Strafing is { IsActive: true };
    public bool LeftStrafing => Strafing is { HeldDirection: StrafeDirection.Left };
    public bool RightStrafing => Strafing is { HeldDirection: StrafeDirection.Right };
    public void SetLeftStrafing() => Strafing?.HeldDirection = StrafeDirection.Left;
    public void SetRightStrafing() => Strafing?.HeldDirection = StrafeDirection.Right;
    public virtual void MoveLeft() { }
    public virtual void MoveRight() { }

    public bool IsUserControl => HullFollowing is { IsPlayerSteering: true };
    public bool AccelInUserControl => HullFollowing is { HasFullThrottle: true };
    public bool FollowUp => HullFollowing is { IsEnabled: true };
    public bool RobotRotate { get => HullFollowing is { IsAlwaysEnabled: true }; set => HullFollowing?.IsAlwaysEnabled = value; }
    public void RotateLeft() => HullFollowing?.Direction = -1;
    public void RotateRight() => HullFollowing?.Direction = 1;
}
