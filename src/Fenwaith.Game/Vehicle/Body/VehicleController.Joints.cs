namespace Fenwaith.Game;

// The joints that turn when the vehicle aims: turret, gun mantlet and barrel.
public partial class VehicleController
{
    protected Node? jointTurret { get; set; }
    protected Node? jointGunMantlet { get; set; }
    protected Node? jointGunBarrel { get; set; }

    /// <summary>Colliders that turn with the turret.</summary>
    public Node? turret_colliders { get; set; }

    /// <summary>
    /// Finds the turret and gun joints in the vehicle's model: in the intact model first, and in the wreck once the vehicle is destroyed.
    /// </summary>
    public virtual void SetupJointTurretWithCollidersByParent(Node? tankLod)
    {
        jointTurret = FindPart(tankLod, JointTurretName, $"not find joint turret:{JointTurretName} {tankLod?.Name}");
        jointGunMantlet = FindPart(tankLod, JointGunMantletName, "Failed to find jointGunMantlet");
        jointGunBarrel = FindPart(tankLod, JointGunBarrelName, "Failed to find jointGunBarrel");
        if (jointTurret != null) turret_colliders?.SetParent(jointTurret, keepPlace: true);
    }

    public virtual void SetTurretLocalRotation(Quaternion rotation)
    {
        if (jointTurret != null) jointTurret.LocalRotation = rotation;
    }

    public virtual void SetGunLocalRotation(Quaternion rotation)
    {
        if (jointGunMantlet != null) jointGunMantlet.LocalRotation = rotation;
    }

    protected static Node? FindPart(Node? model, string name, string fault)
    {
        var part = model?.Find(name);
        if (part == null) FWDebug.LogError(fault);
        return part;
    }
}
