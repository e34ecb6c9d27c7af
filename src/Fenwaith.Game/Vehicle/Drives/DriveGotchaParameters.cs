namespace Fenwaith.Game;

/// <summary>
/// Drives a robot without visible moving parts. The robot leans with the ground below its corners. No vehicle uses this drive yet, because
/// all current robots on wheels have wheels that turn.
/// </summary>
public sealed class DriveGotchaParameters : DriveParameters
{
    private const float MinEdgeDepth = 1;

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel) =>
        Suspension.SmoothNormal(Ground.GetNormal(-Vector3.UnitY, RobotGround.SolidLayers, RobotGround.SolidLayers, MinEdgeDepth));
}
