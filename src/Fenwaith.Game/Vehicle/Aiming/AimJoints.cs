namespace Fenwaith.Game;

/// <summary>The joints that turn when a vehicle aims: turret, gun mantlet and barrel.</summary>
public class AimJoints(VehicleController vehicle)
{
    public Node? Turret { get; protected set; }
    public Node? Mantlet { get; protected set; }
    public Node? Barrel { get; protected set; }
    public Node? TurretColliders { get; set; }
    public Vector3 TurretPosition => Turret?.Position ?? vehicle.Node.Position;

    /// <summary>The turret's rotation, as sent to other players.</summary>
    public Quaternion TurretRotation => Turret?.LocalRotation ?? Quaternion.Identity;

    /// <summary>The gun's rotation, as sent to other players.</summary>
    public Quaternion GunRotation => Mantlet?.LocalRotation ?? Quaternion.Identity;

    protected VehicleController Vehicle => vehicle;

    /// <summary>Cosine of the angle between the barrel and a point: 1 if the barrel points at it. -1 without a barrel.</summary>
    public float GetAimCosine(Vector3 point) =>
        Barrel is { } barrel ? Vector3.Dot(barrel.Forward, Vector3.Normalize(point - barrel.Position)) : -1;

    /// <summary>Finds the joints in a model of the vehicle: first the intact one, and later its wreck.</summary>
    public virtual void Find(Node? model)
    {
        Turret = FindJoint(model, VehicleNodeNames.Turret, $"not find joint turret:{VehicleNodeNames.Turret} {model?.Name}");
        Mantlet = FindJoint(model, VehicleNodeNames.Mantlet, "Failed to find jointGunMantlet");
        Barrel = FindJoint(model, VehicleNodeNames.Barrel, "Failed to find jointGunBarrel");
        if (Turret != null) TurretColliders?.SetParent(Turret, keepWorldTransform: true);
    }

    /// <summary>Collects the joints that turn with each weapon. Only robots have them.</summary>
    public virtual void FindWeaponJoints() { }

    public virtual void RotateTurret(Quaternion rotation) => Turret?.LocalRotation = rotation;
    public virtual void RotateGun(Quaternion rotation) => Mantlet?.LocalRotation = rotation;

    /// <summary>Turns the turret towards angles in degrees, but by no more than the given angle.</summary>
    public virtual void RotateTurretTowards(Vector3 angles, float maxDegrees)
    {
        if (Turret is not { } turret) return;
        turret.LocalRotation = Rotations.RotateTowards(turret.LocalRotation, Rotations.FromAngles(angles), maxDegrees);
    }

    private static Node? FindJoint(Node? model, string name, string errorMessage)
    {
        var joint = model?.Find(name);
        if (joint == null) Log.Error(errorMessage);
        return joint;
    }
}
