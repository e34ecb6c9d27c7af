namespace Fenwaith.Game;

/// <summary>Tells vehicles when they drive into water and out of it. Its node carries a volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void VolumeEntered(Collider other) => VehicleOf(other)?.TankEnteredWater();
    public override void VolumeLeft(Collider other) => VehicleOf(other)?.TankExitedWater();

    private static VehicleController? VehicleOf(Collider part)
    {
        if (part.Node.Name != TankWaterColliderName || GameManager.Instance is not { } battle) return null;
        return battle.GetTankControllerkByTransform(battle.ResolveTankTransformByChild(part.Node));
    }
}
