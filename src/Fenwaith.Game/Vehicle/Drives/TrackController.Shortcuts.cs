namespace Fenwaith.Game;

// Shortcuts to the strafe key that the player holds, and to the hull that follows the turret. New code uses these directly.
public abstract partial class TrackController
{
    public bool LeftStrafing => StrafeInput == StrafeDirection.Left;
    public bool RightStrafing => StrafeInput == StrafeDirection.Right;
    public void SetLeftStrafing() => StrafeInput = StrafeDirection.Left;
    public void SetRightStrafing() => StrafeInput = StrafeDirection.Right;
    public bool IsUserControl => HullFollowing.IsPlayerSteering;
    public bool AccelInUserControl => HullFollowing.HasFullThrottle;
    public bool FollowUp => HullFollowing.IsEnabled;
    public void RotateLeft() => HullFollowing.Direction = -1;
    public void RotateRight() => HullFollowing.Direction = 1;
    public bool RobotRotate { get => HullFollowing.IsAlwaysEnabled; set => HullFollowing.IsAlwaysEnabled = value; }

    // Only robots on the ground can strafe.
    public virtual void MoveLeft() { }
    public virtual void MoveRight() { }
}
