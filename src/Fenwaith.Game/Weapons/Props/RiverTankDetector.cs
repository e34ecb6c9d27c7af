namespace Fenwaith.Game;

/// <summary>Notifies vehicles when they enter or leave water. The node needs a trigger volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void VolumeEntered(Collider other) => GetVehicle(other)?.TankEnteredWater();
    public override void VolumeLeft(Collider other) => GetVehicle(other)?.TankExitedWater();

    private static VehicleController? GetVehicle(Collider part) =>
        part.Node.Name == TankWaterColliderName ? GameManager.Instance?.GetTankControllerByChild(part.Node) : null;
}
