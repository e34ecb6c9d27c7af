namespace Fenwaith.Game;

/// <summary>
/// For experiments, on a trigger volume: physics moves the body once something enters the volume, and stops when something leaves it.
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
