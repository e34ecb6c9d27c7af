namespace Fenwaith.Game;

/// <summary>Tells vehicles when they drive into water and out of it. Its node carries a volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void VolumeEntered(Collider other)
    {
        if (VehicleOf(other) is not { } vehicle) return;
        FWDebug.Log($"Tank entered the river {vehicle.Node.Name}");
        vehicle.TankEnteredWater();
    }

    public override void VolumeLeft(Collider other)
    {
        if (VehicleOf(other) is not { } vehicle) return;
        FWDebug.Log($"Tank left the river {vehicle.Node.Name}");
        vehicle.TankExitedWater();
    }

    private static VehicleController? VehicleOf(Collider part) =>
        part.Node.Name == TankWaterColliderName ? GameManager.Instance?.GetTankControllerByChild(part.Node) : null;
}
