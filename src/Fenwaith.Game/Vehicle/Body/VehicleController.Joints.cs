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
    public virtual void SetupJointTurretWithCollidersByParent(Node? model)
    {
        jointTurret = FindPart(model, JointTurretName, $"not find joint turret:{JointTurretName} {model?.Name}");
        jointGunMantlet = FindPart(model, JointGunMantletName, "Failed to find jointGunMantlet");
        jointGunBarrel = FindPart(model, JointGunBarrelName, "Failed to find jointGunBarrel");
        if (jointTurret != null) turret_colliders?.SetParent(jointTurret, keepWorldTransform: true);
    }

    public virtual void SetTurretLocalRotation(Quaternion rotation)
    {
        if (jointTurret != null) jointTurret.LocalRotation = rotation;
    }

    public virtual void SetGunLocalRotation(Quaternion rotation)
    {
        if (jointGunMantlet != null) jointGunMantlet.LocalRotation = rotation;
    }

    protected static Node? FindPart(Node? model, string name, string errorMessage)
    {
        var part = model?.Find(name);
        if (part == null) FWDebug.LogError(errorMessage);
        return part;
    }
}
