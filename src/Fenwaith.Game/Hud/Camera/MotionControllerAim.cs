namespace Fenwaith.Game;

/// <summary>Converts the angles of a motion controller to those of the camera.</summary>
public sealed class MotionControllerAim
{
    // How far the camera looks down while the controller is level, and how much higher in the sniper view
    private const float DegreesDown = 12, SniperDegreesUp = 15;

    private float? _yawOffset; // the controller's yaw while the camera's is 0. Null until the first input

    public bool IsSniper { get; set; }

    /// <param name="ownVehicle">The player's vehicle. The camera looks in its direction at first.</param>
    /// <returns>The camera's angles in degrees, or null if the player has no vehicle yet.</returns>
    public (float Pitch, float Yaw)? GetAngles(IMotionController controller, VehicleController? ownVehicle)
    {
        if (_yawOffset == null)
        {
            if (ownVehicle == null) return null;
            _yawOffset = controller.Yaw - ownVehicle.Node.Angles.Y;
        }
        var degreesUp = IsSniper ? SniperDegreesUp : 0;
        return (controller.Pitch + DegreesDown - degreesUp, controller.Yaw - _yawOffset.Value);
    }
}
