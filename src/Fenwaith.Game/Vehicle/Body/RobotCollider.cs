namespace Fenwaith.Game;

/// <summary>
/// Experimental component for a trigger volume. Physics starts to move the robot when an object enters the volume, and stops when one
/// leaves it.
/// </summary>
public sealed class RobotCollider : Component
{
    public override void VolumeEntered(Collider other) => SetKinematic(isHeld: false, "Enter colider:", other);
    public override void VolumeLeft(Collider other) => SetKinematic(isHeld: true, "Exit colider:", other);

    private void SetKinematic(bool isHeld, string news, Collider other)
    {
        FWDebug.Log(news, other.Node.Name);
        Node.GetAbove<Body>()?.IsKinematic = isHeld;
    }
}
