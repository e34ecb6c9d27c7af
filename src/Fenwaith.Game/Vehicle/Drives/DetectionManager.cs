namespace Fenwaith.Game;

/// <summary>The trigger volume around a robot. It notifies the robot's drive of nearby objects.</summary>
public sealed class DetectionManager : Component
{
    private RobotParameters? _drive;

    public override void OnCreated()
    {
        _drive = Node.GetAbove<RobotParameters>();
        if (_drive == null) Log.Error("not find script RobotParametrs");
    }

    public override void OnVolumeEntered(Collider other) => _drive?.OnObjectNear();
    public override void OnVolumeLeft(Collider other) => _drive?.OnObjectLeft();
}
