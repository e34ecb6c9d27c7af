namespace Fenwaith.Game;

/// <summary>
/// Drives a body without moving parts, which leans with the ground at its corners. Prepared for new vehicles: all current ones on wheels
/// have wheels that turn.
/// </summary>
public sealed class DriveGotchaParameters : DriveParameters
{
    private const float Edge = 1;

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel) =>
        SmoothNormal(GetGroundNormal(-Vector3.UnitY, SolidLayers, SolidLayers, Edge));
}
