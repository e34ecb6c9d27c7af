namespace Fenwaith.Game;

// The joints that turn when the vehicle aims: turret, gun mantlet and barrel.
public partial class VehicleController
{
    protected Node? jointTurret { get; set; }
    protected Node? jointGunMantlet { get; set; }
    protected Node? jointGunBarrel { get; set; }

    /// <summary>Colliders that turn with the turret.</summary>
    public Node? turret_colliders { get; set; }

    public Node? GetJointTurret() => jointTurret;
    public Node? GetJointGunMantlet() => jointGunMantlet;
    public Node? GetJointGunBarrel() => jointGunBarrel;
    public Vector3 GetJointTurretPosition() => jointTurret?.Position ?? Node.Position;

    /// <summary>The turret's rotation, as sent to other players.</summary>
    public virtual Quaternion GetTurretLocalRotation() => jointTurret?.LocalRotation ?? Quaternion.Identity;

    /// <summary>The gun's rotation, as sent to other players.</summary>
    public virtual Quaternion GetGunLocalRotation() => jointGunMantlet?.LocalRotation ?? Quaternion.Identity;

    public virtual void SetTurretLocalRotation(Quaternion rotation) => jointTurret?.LocalRotation = rotation;
    public virtual void SetGunLocalRotation(Quaternion rotation) => jointGunMantlet?.LocalRotation = rotation;

    /// <param name="stepRotation">Largest rotation in this step, in degrees.</param>
    public virtual void RotateTowardJointTurret(Vector3 cameraRotation, float stepRotation)
    {
        if (jointTurret is not { } turret) return;
        turret.LocalRotation = Rotations.RotateTowards(turret.LocalRotation, Rotations.FromAngles(cameraRotation), stepRotation);
    }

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

    protected static Node? FindPart(Node? model, string name, string errorMessage)
    {
        var part = model?.Find(name);
        if (part == null) Log.Error(errorMessage);
        return part;
    }
}
