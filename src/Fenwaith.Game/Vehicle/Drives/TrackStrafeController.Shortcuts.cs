namespace Fenwaith.Game;

// Older names for strafing, for the robot's suspension and for the ground. New code uses these directly.
public abstract partial class TrackStrafeController
{
    public float climbing { get => MaxSlope; set => MaxSlope = value; }
    public float strafeSpeed { get => StrafeSpeed; set => StrafeSpeed = value; }
    public float strafeSpeedAngle { get => StrafeTurnSpeed; set => StrafeTurnSpeed = value; }
    public float verticalCompensationTime { get => Suspension.AdaptionSeconds; set => Suspension.AdaptionSeconds = value; }
    public override void MoveLeft() => Strafe(StrafeDirection.Left);
    public override void MoveRight() => Strafe(StrafeDirection.Right);
    public void UpdateNormal(Vector3 averageNormal) => Suspension.Tilt(Node, averageNormal);
    public Vector3 UpdateWheelsPositionRotation(float steer, float accel) => FollowGround(steer) ?? default;
    public Vector3 GetDynamicHeight() => Suspension.GetStepToGround(MeasureGroundHeight());

    // These two names are the wrong way round.
    public void LeftStrafe() => StrafeTo(1);
    public void RightStrafe() => StrafeTo(-1);
    public static float GetTerrainHeight(Vector3 position) => RobotGround.GetTerrainHeight(position);
}
