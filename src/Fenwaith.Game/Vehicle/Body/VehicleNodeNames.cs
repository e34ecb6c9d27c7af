namespace Fenwaith.Game;

/// <summary>Names of the nodes that the template of a vehicle has to contain.</summary>
/// <param name="HullCollider">The collider with which the hull touches other objects.</param>
/// <param name="SimpleCollider">The collider of a vehicle that is too far away to be shown.</param>
public sealed record VehicleNodeNames(string Colliders, string HullCollider, string SimpleCollider)
{
    public const string CameraTarget = "CameraTarget", ExhaustEmitters = "exhaust_emitors";
    public const string Turret = "joint_turret", Mantlet = "joint_gunmantlet", Barrel = "joint_gunbarrel";

    public static readonly VehicleNodeNames Tank = new("colliders", "TankClashCollider", "TankCulledCollider");
    public static readonly VehicleNodeNames Robot = new("Hitcollider", "ClashCollider", "CulledCollider");
    public static readonly VehicleNodeNames Flyer = new("Hitcollider", "FlyClashCollider", "FlyCulledCollider");

    /// <summary>Whether mines, magma and teleports react to this collider of a vehicle.</summary>
    public static bool IsAffectedByHazards(Collider collider) =>
        collider.Node.Name is "ClashCollider" or "FlyClashCollider";
}
