namespace Fenwaith.Game;

// Shortcuts to the robot's joints. They do nothing of their own, so new code uses the joints directly.
public abstract partial class RobotVehicleController
{
    private RobotAimJoints RobotJoints => (RobotAimJoints)Joints;

    public Node? TorsoJoint { get => RobotJoints.ModelTorso; set => RobotJoints.ModelTorso = value; }
    public Node? WeaponJoint { get => RobotJoints.ModelArms; set => RobotJoints.ModelArms = value; }
    public Node? PointForGunSightRaycast { get => RobotJoints.RayOrigin; set => RobotJoints.RayOrigin = value; }
    public IReadOnlyList<HubInfo> TorsoJoints => RobotJoints.TorsoJoints;
    public IReadOnlyList<HubInfo> WeaponJoints => RobotJoints.ArmJoints;
    public Node? virtualTorsoJoint => RobotJoints.InvisibleTorso;
    public Node? virtualWeaponJoint => RobotJoints.InvisibleArms;
}
