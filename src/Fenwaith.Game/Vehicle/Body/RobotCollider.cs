namespace Fenwaith.Game;

/// <summary>
/// Experimental component for a trigger volume. Physics starts to move the robot when an object enters the volume, and stops when one
/// leaves it.
/// </summary>
public sealed class RobotCollider : Component
{
    public override void OnVolumeEntered(Collider other) => SetKinematic(isKinematic: false, "Enter colider:", other);
    public override void OnVolumeLeft(Collider other) => SetKinematic(isKinematic: true, "Exit colider:", other);

    private void SetKinematic(bool isKinematic, string message, Collider other)
    {
        FWDebug.Log(message, other.Node.Name);
        Node.GetAbove<Body>()?.IsKinematic = isKinematic;
    }
}
