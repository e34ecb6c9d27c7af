namespace Fenwaith.Game;

// Shortcuts to strafing, to the robot's suspension and to the terrain. New code uses these directly.
public abstract partial class TrackStrafeController
{
    public float verticalCompensationTime { get => Suspension.AdaptionSeconds; set => Suspension.AdaptionSeconds = value; }
    public override void MoveLeft() => Strafe(StrafeDirection.Left);
    public override void MoveRight() => Strafe(StrafeDirection.Right);
    public void UpdateNormal(Vector3 averageNormal) => Suspension.Tilt(Node, averageNormal);

    // These two names are the wrong way round.
    public void LeftStrafe() => StrafeTo(1);
    public void RightStrafe() => StrafeTo(-1);
    public static float GetTerrainHeight(Vector3 position) => RobotGround.GetTerrainHeight(position);
}
