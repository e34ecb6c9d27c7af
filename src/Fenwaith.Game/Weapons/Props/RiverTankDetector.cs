namespace Fenwaith.Game;

/// <summary>Notifies vehicles when they enter or leave water. The node needs a trigger volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void VolumeEntered(Collider other) => VehicleOf(other)?.TankEnteredWater();
    public override void VolumeLeft(Collider other) => VehicleOf(other)?.TankExitedWater();

    private static VehicleController? VehicleOf(Collider part) =>
        part.Node.Name == TankWaterColliderName ? GameManager.Instance?.GetTankControllerByChild(part.Node) : null;
}
