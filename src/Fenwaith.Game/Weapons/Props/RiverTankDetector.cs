namespace Fenwaith.Game;

/// <summary>Notifies vehicles when they enter or leave water. The node needs a trigger volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void OnVolumeEntered(Collider other) => GetVehicle(other)?.Spray.EnterWater();
    public override void OnVolumeLeft(Collider other) => GetVehicle(other)?.Spray.LeaveWater();

    private static VehicleController? GetVehicle(Collider collider) =>
        collider.Node.Name == TankWaterColliderName ? GameManager.Instance?.Vehicles.FindByPart(collider.Node) : null;
}
