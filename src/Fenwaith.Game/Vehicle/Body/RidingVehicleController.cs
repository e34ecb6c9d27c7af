namespace Fenwaith.Game;

/// <summary>A robot that rides on wheels, tracks or a ball.</summary>
public sealed class RidingVehicleController : RobotVehicleController
{
    public override void Explode(Node? shooter = null)
    {
        (Drive as PlayerWheelsController)?.DisableWheelColliders();
        base.Explode(shooter);
    }
}
