namespace Fenwaith.Game;

/// <summary>The trigger volume around a robot. It notifies the robot's drive of nearby objects.</summary>
public sealed class DetectionManager : Component
{
    private RobotParameters? robotParametrs;

    public override void OnCreated()
    {
        robotParametrs = Node.GetAbove<RobotParameters>();
        if (robotParametrs == null) Log.Error("not find script RobotParametrs");
    }

    public override void OnVolumeEntered(Collider other) => robotParametrs?.IncrementActiveColliders();
    public override void OnVolumeLeft(Collider other) => robotParametrs?.DecrementActiveColliders();
}
