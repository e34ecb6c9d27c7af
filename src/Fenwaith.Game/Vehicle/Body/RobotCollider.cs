namespace Fenwaith.Game;

/// <summary>
/// For experiments, on a trigger volume: lets physics move the body from when an object enters the volume until one leaves it.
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
