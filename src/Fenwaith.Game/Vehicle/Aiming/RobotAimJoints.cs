namespace Fenwaith.Game;

/// <summary>
/// The joints with which a robot aims. Its torso turns sideways like a tank's turret, and its arms raise and lower the
/// guns like a tank's mantlet. Aiming turns two invisible joints, and the visible ones copy their rotation. That way, a
/// robot's steps don't disturb its aim.
/// </summary>
public sealed class RobotAimJoints(VehicleController robot) : AimJoints(robot)
{
    // The visible joints that copy the rotation of the invisible ones: those of the weapons, or of the model if the weapons have none
    private readonly List<HubInfo> _torsoJoints = [], _armJoints = [];

    /// <summary>Torso joint of the model. Used for weapons that have no torso joint of their own.</summary>
    public Node? ModelTorso { get; set; }

    /// <summary>Arm joint of the model. Used for weapons that have no arm joint of their own.</summary>
    public Node? ModelArms { get; set; }

    /// <summary>Origin of the ray along the gun. If null, the ray starts at the muzzle.</summary>
    public Node? RayOrigin { get; set; }

    /// <summary>The invisible joint that turns sideways when the robot aims.</summary>
    public Node? InvisibleTorso { get; private set; }

    /// <summary>The invisible joint that turns up and down when the robot aims.</summary>
    public Node? InvisibleArms { get; private set; }

    public IReadOnlyList<HubInfo> TorsoJoints => _torsoJoints;
    public IReadOnlyList<HubInfo> ArmJoints => _armJoints;

    public override void Find(Node? model)
    {
        base.Find(model);
        ModelTorso ??= Turret;
        ModelArms ??= Mantlet;
        if (RayOrigin != null) Barrel = RayOrigin;
        if (ModelTorso == null || ModelArms == null) return;

        // From here on, aiming turns the invisible joints.
        CreateInvisibleJoints(ModelTorso, ModelArms);
        Turret = InvisibleTorso;
        Mantlet = InvisibleArms;
        FindWeaponJoints();
    }

    public override void FindWeaponJoints()
    {
        _torsoJoints.Clear();
        _armJoints.Clear();
        foreach (var mount in Vehicle.Weapons.Mounts)
        {
            if (mount.Weapon is not { } weapon) continue;
            var isUpsideDown = weapon.Orientation != mount.Orientation;

            if (weapon.TorsoJoint is { } torsoJoint) _torsoJoints.Add(new(torsoJoint, isUpsideDown));
            if (weapon.GunArmsJoint is { } armsJoint) _armJoints.Add(new(armsJoint, isUpsideDown));
        }

        if (_torsoJoints.Count == 0 && ModelTorso != null) _torsoJoints.Add(new(ModelTorso, IsUpsideDown: false));
        if (_armJoints.Count == 0 && ModelArms != null) _armJoints.Add(new(ModelArms, IsUpsideDown: false));
    }

    public override void RotateTurret(Quaternion rotation)
    {
        base.RotateTurret(rotation);
        var oppositeRotation = rotation with { Y = -rotation.Y }; // the torso only turns about its Y axis
        foreach (var (joint, isUpsideDown) in _torsoJoints)
            joint.LocalRotation = isUpsideDown ? oppositeRotation : rotation;
    }

    public override void RotateGun(Quaternion rotation)
    {
        base.RotateGun(rotation);
        var oppositeRotation = rotation with { X = -rotation.X }; // the arms only turn about their X axis
        foreach (var (joint, isUpsideDown) in _armJoints)
            joint.LocalRotation = isUpsideDown ? oppositeRotation : rotation;
    }

    public override void RotateTurretTowards(Vector3 angles, float maxDegrees)
    {
        base.RotateTurretTowards(angles, maxDegrees);
        // Copies the new rotations to the visible joints.
        RotateTurret(TurretRotation);
        RotateGun(GunRotation);
    }

    private void CreateInvisibleJoints(Node torso, Node arms)
    {
        if (InvisibleTorso != null) return;
        InvisibleTorso = new Node("virtualTorsoJoint", position: Vehicle.Node.ToLocal(torso.Position));
        InvisibleArms = new Node("virtualWeaponJoint", position: torso.ToLocal(arms.Position));
        InvisibleTorso.Add(InvisibleArms);
        Vehicle.Node.Add(InvisibleTorso);
    }
}

/// <summary>A joint of a robot that turns when the robot aims.</summary>
/// <param name="IsUpsideDown">Whether the weapon is mounted upside down, so that its joint turns the other way.</param>
public sealed partial record HubInfo(Node Joint, bool IsUpsideDown);
