namespace Fenwaith.Game;

// Aiming turns invisible joints, and the joints of the model copy their rotation. That way a robot's steps don't disturb its aim.
public abstract partial class RobotVehicleController
{
    private readonly List<HubInfo> _torsoJoints = [], _weaponJoints = [];

    /// <summary>Torso joint of the model. Used for weapons that have no torso joint of their own.</summary>
    public Node? TorsoJoint { get; set; }
    /// <summary>Weapon joint of the model. Used for weapons that have no weapon joint of their own.</summary>
    public Node? WeaponJoint { get; set; }

    /// <summary>Origin of the ray along the gun. If null, the ray starts at the muzzle.</summary>
    public Node? PointForGunSightRaycast { get; set; }

    public IReadOnlyList<HubInfo> TorsoJoints => _torsoJoints;
    public IReadOnlyList<HubInfo> WeaponJoints => _weaponJoints;

    protected Node? virtualTorsoJoint { get; private set; }
    protected Node? virtualWeaponJoint { get; private set; }

    public override void SetupJointTurretWithCollidersByParent(Node? model)
    {
        base.SetupJointTurretWithCollidersByParent(model);
        TorsoJoint ??= jointTurret;
        WeaponJoint ??= jointGunMantlet;
        if (PointForGunSightRaycast != null) jointGunBarrel = PointForGunSightRaycast;
        if (TorsoJoint == null || WeaponJoint == null) return;
        CreateVirtualJoint(TorsoJoint, WeaponJoint);
        jointTurret = virtualTorsoJoint;
        jointGunMantlet = virtualWeaponJoint;
        SetupWeaponJoints();
    }

    /// <summary>Collects the joints that turn with each weapon.</summary>
    public override void SetupWeaponJoints()
    {
        _torsoJoints.Clear();
        _weaponJoints.Clear();
        foreach (var hub in WeaponHubs)
        {
            if (hub.weapon is not { } weapon) continue;
            var isUpsideDown = weapon.weaponOrientation != hub.hubOrientation;
            if (weapon.TorsoJoint is { } torsoJoint) _torsoJoints.Add(new(torsoJoint, isUpsideDown));
            if (weapon.GunArmsJoint is { } armsJoint) _weaponJoints.Add(new(armsJoint, isUpsideDown));
        }
        if (_torsoJoints.Count == 0 && TorsoJoint != null) _torsoJoints.Add(new(TorsoJoint, Oposite: false));
        if (_weaponJoints.Count == 0 && WeaponJoint != null) _weaponJoints.Add(new(WeaponJoint, Oposite: false));
    }

    public override void SetTurretLocalRotation(Quaternion rotation)
    {
        base.SetTurretLocalRotation(rotation);
        foreach (var (joint, isUpsideDown) in _torsoJoints)
            joint.LocalRotation = isUpsideDown ? rotation with { Y = -rotation.Y } : rotation;
    }

    public override void SetGunLocalRotation(Quaternion rotation)
    {
        base.SetGunLocalRotation(rotation);
        foreach (var (joint, isUpsideDown) in _weaponJoints)
            joint.LocalRotation = isUpsideDown ? rotation with { X = -rotation.X } : rotation;
    }

    public override void RotateTowardJointTurret(Vector3 cameraRotation, float stepRotation)
    {
        base.RotateTowardJointTurret(cameraRotation, stepRotation);
        SetTurretLocalRotation(GetTurretLocalRotation());
        SetGunLocalRotation(GetGunLocalRotation());
    }

    private void CreateVirtualJoint(Node torsoJoint, Node weaponJoint)
    {
        if (virtualTorsoJoint != null) return;
        virtualTorsoJoint = new Node("virtualTorsoJoint", position: Node.ToLocal(torsoJoint.Position));
        virtualWeaponJoint = new Node("virtualWeaponJoint", position: torsoJoint.ToLocal(weaponJoint.Position));
        virtualTorsoJoint.Add(virtualWeaponJoint);
        Node.Add(virtualTorsoJoint);
    }
}
