namespace Fenwaith.Game;

/// <summary>A robot that rides on wheels, tracks or a ball.</summary>
public sealed class RidingVehicleController : RobotVehicleController
{
    public override void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterNode)
    {
        (ParametersController as PlayerWheelsController)?.DisableWheelColliders();
        base.DestroyTank(vehicleNode, enemyTankController, shooterNode);
    }
}
