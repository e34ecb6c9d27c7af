namespace Fenwaith.Game;

/// <summary>
/// Rides on a body that is one piece: it leans with the ground at its corners, and nothing on it moves. For a new vehicle of that
/// kind: the riding robots of today have wheels that turn.
/// </summary>
public sealed class DriveGotchaParameters : DriveParameters
{
    private const float Edge = 1;

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel) =>
        Smooth(NormalAcross(-Vector3.UnitY, Things, Things, Edge));
}
