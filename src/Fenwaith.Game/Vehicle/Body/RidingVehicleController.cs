namespace Fenwaith.Game;

/// <summary>A robot that rides on wheels, tracks or a ball.</summary>
public sealed class RidingVehicleController : RobotVehicleController
{
    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        (ParametersController as PlayerWheelsController)?.DisableWheelColliders();
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
    }
}
