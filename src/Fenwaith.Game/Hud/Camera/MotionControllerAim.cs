namespace Fenwaith.Game;

/// <summary>Converts the angles of a motion controller to those of the camera.</summary>
public sealed class MotionControllerAim
{
    /// <summary>How far the camera looks down while the player holds the controller level, in degrees.</summary>
    private const float PitchOffset = 12;

    /// <summary>How much higher the camera looks in the sniper view, in degrees.</summary>
    private const float SniperPitchOffset = 15;

    /// <summary>The controller's yaw at which the camera looks along the vehicle. Null until the first input.</summary>
    private float? _yawOffset;

    /// <summary>Whether the sniper view was opened with the motion controller.</summary>
    public bool IsSniper { get; set; }

    /// <param name="ownVehicle">The player's vehicle. At the first input, the camera looks in the vehicle's direction.</param>
    /// <returns>The camera's angles in degrees, or null if the player has no vehicle yet.</returns>
    public (float Pitch, float Yaw)? GetAngles(IMotionController controller, VehicleController? ownVehicle)
    {
        if (_yawOffset == null && ownVehicle == null) return null;
        var yawOffset = _yawOffset ??= controller.Yaw - ownVehicle!.Node.Angles.Y;
        var sniperOffset = IsSniper ? SniperPitchOffset : 0;
        return (controller.Pitch + PitchOffset - sniperOffset, controller.Yaw - yawOffset);
    }
}
