namespace Fenwaith.Game;

/// <summary>A vehicle with a hull and a turret. Its wreck keeps the turret's direction.</summary>
public sealed class TankController : VehicleController
{
    private Node? _exhaust;

    public override void OnCreated()
    {
        base.OnCreated();
        _exhaust = FindPart(Lod0, ExhaustEmitorsSceneNodeName, "Failed to find exhaust emitors");
    }

    public override void ApplyGraphicsQuality(bool isGfxLowQuality)
    {
        base.ApplyGraphicsQuality(isGfxLowQuality);
        if (isGfxLowQuality) TankExitedWater();
        if (_exhaust != null) _exhaust.IsOn = !isGfxLowQuality;
    }

    public override void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterNode)
    {
        base.DestroyTank(vehicleNode, enemyTankController, shooterNode);
        Destroy();
        DisableWaterEmitters();
        LeaveWreck();
        SmokeEffect();
        PlayExplosion();
    }

    private void LeaveWreck()
    {
        if (lod0_wreck == null) return;
        var (turretRotation, gunRotation) = (GetTurretLocalRotation(), GetGunLocalRotation());
        lod0_wreck.IsOn = true;
        MoveGunsToWreck(lod0_wreck);
        SetupJointTurretWithCollidersByParent(lod0_wreck);
        SetTurretLocalRotation(turretRotation);
        SetGunLocalRotation(gunRotation);
        if (lod0_tank != null) lod0_tank.IsOn = false;
    }
}
