namespace Fenwaith.Game;

/// <summary>Tells vehicles when they drive into water and out of it. Its node carries a volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void VolumeEntered(Collider other) => VehicleOf(other)?.TankEnteredWater();
    public override void VolumeLeft(Collider other) => VehicleOf(other)?.TankExitedWater();

    private static VehicleController? VehicleOf(Collider part) =>
        part.Node.Name == TankWaterColliderName ? GameManager.Instance?.GetTankControllerByChild(part.Node) : null;
}
