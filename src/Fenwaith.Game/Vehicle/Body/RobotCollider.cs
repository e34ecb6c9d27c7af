namespace Fenwaith.Game;

/// <summary>For trials, on a volume: lets the body go as soon as anything comes in, and holds it when something has left.</summary>
public sealed class RobotCollider : Component
{
    public override void VolumeEntered(Collider other) => Hold(isHeld: false, "Enter colider:", other);
    public override void VolumeLeft(Collider other) => Hold(isHeld: true, "Exit colider:", other);

    private void Hold(bool isHeld, string news, Collider other)
    {
        FWDebug.Log(news, other.Node.Name);
        Node.GetAbove<Body>()?.IsKinematic = isHeld;
    }
}
