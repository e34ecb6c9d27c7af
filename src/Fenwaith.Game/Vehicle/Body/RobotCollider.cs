namespace Fenwaith.Game;

/// <summary>Experimental trigger volume around a robot. Physics moves the robot while another object is inside.</summary>
public sealed class RobotCollider : Component
{
    public override void OnVolumeEntered(Collider other) => SetKinematic(isKinematic: false, "Enter colider:", other);
    public override void OnVolumeLeft(Collider other) => SetKinematic(isKinematic: true, "Exit colider:", other);

    private void SetKinematic(bool isKinematic, string message, Collider other)
    {
        Log.Info($"{message} '{other.Node.Name}'");
        Node.GetAbove<Body>()?.IsKinematic = isKinematic;
    }
}
