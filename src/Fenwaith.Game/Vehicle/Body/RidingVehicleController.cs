namespace Fenwaith.Game;

/// <summary>The body of robots that ride on wheels, tracks or as a ball.</summary>
public sealed class RidingVehicleController : RobotVehicleController
{
    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        (ParametersController as PlayerWheelsController)?.DisableWheelColliders();
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
    }
}
