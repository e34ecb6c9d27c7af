namespace Fenwaith.Game;

/// <summary>
/// Experimental component for a trigger volume around a robot. While another object is inside the volume, physics moves the robot.
/// </summary>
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
