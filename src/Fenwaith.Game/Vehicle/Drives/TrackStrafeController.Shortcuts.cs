namespace Fenwaith.Game;

// Shortcuts to strafing, to the robot's suspension and to the terrain. New code uses these directly.
public abstract partial class TrackStrafeController
{
    public float verticalCompensationTime { get => Suspension.AdaptionSeconds; set => Suspension.AdaptionSeconds = value; }
    public override void MoveLeft() => StartStrafe(StrafeDirection.Left);
    public override void MoveRight() => StartStrafe(StrafeDirection.Right);

    // These two names are the wrong way round.
    public void LeftStrafe() => Strafe(1);
    public void RightStrafe() => Strafe(-1);
    public static float GetTerrainHeight(Vector3 position) => RobotGround.GetTerrainHeight(position);

    protected Vector3 lastAverageNormal => Suspension.LastNormal;
    protected float maxDeltaAngleAverageNormal { get => Suspension.MaxNormalChange; set => Suspension.MaxNormalChange = value; }
}
