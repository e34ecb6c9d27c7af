namespace Fenwaith.Game;

/// <summary>Turns the player's camera with the mouse, a finger, a motion controller or aim assist.</summary>
internal sealed class CameraSteering(CameraOrbit orbit, CameraLens lens)
{
    private const float TakeoverSpeed = 150; // turning the mouse faster, in degrees per second, ends aim assist

    private readonly MotionControllerAim _motionControllerAim = new();
    private float _horizontalSpeed, _verticalSpeed; // degrees for each unit of movement. Negative if the vertical axis is inverted

    /// <summary>The area in which the player turns the camera with a finger. Null without touch controls.</summary>
    public JoyController? TouchPad { get; set; }

    /// <summary>Whether the player wants to turn the camera while aim assist is doing it.</summary>
    public bool HasPlayerTakenOver => Controls.IsPointerCaptured
        ? MathF.Abs(Controls.GetAxis("Mouse X")) * _horizontalSpeed > TakeoverSpeed * Clock.Delta
        : TouchPad is { WasJustTouched: true };

    public void ApplySettings(UserSettings settings)
    {
        _horizontalSpeed = settings.CameraRotationSpeed;
        _verticalSpeed = settings.IsCameraInverted ? -_horizontalSpeed : _horizontalSpeed;
    }

    /// <summary>Adapts the motion controller's angles to the sniper view, if the player opened it with the controller.</summary>
    public void SetSniper(bool isSniper) =>
        _motionControllerAim.IsSniper = isSniper && ExternalServices.MotionController.IsConnected;

    public void TurnByPlayer(VehicleController? ownVehicle)
    {
        if (ExternalServices.MotionController is { IsConnected: true } controller)
        {
            if (_motionControllerAim.GetAngles(controller, ownVehicle) is { } angles) orbit.SetLimitedAngles(angles.Pitch, angles.Yaw);
            return;
        }
        var movement = TakeMovement();
        if (movement != default) Turn(movement.X * _horizontalSpeed, movement.Y * _verticalSpeed);
    }

    /// <summary>Turns the camera horizontally by the player's input, and vertically by aim assist.</summary>
    public void TurnWithVerticalAssist(float degreesUp)
    {
        if (ExternalServices.MotionController is { IsConnected: true } controller)
            orbit.SetLimitedAngles(controller.Pitch, controller.Yaw);
        else Turn(TakeMovement().X * _verticalSpeed, degreesUp);
    }

    /// <summary>Turns the camera by these angles in the normal view, and by less in the sniper view.</summary>
    public void Turn(float degreesRight, float degreesUp) =>
        orbit.Turn(degreesRight * lens.RotationSpeedFactor, degreesUp * lens.RotationSpeedFactor);

    /// <summary>Returns how far the mouse or a finger has moved. Each movement of a finger is only returned once.</summary>
    private Vector2 TakeMovement()
    {
        if (Controls.IsPointerCaptured) return new(Controls.GetAxis("Mouse X"), Controls.GetAxis("Mouse Y"));
        return TouchPad?.TakeMovement() ?? default;
    }
}

/// <summary>Converts the angles of a motion controller to those of the camera.</summary>
public sealed class MotionControllerAim
{
    private const float PitchOffset = 12; // how far the camera looks down while the player holds the controller level, in degrees
    private const float SniperPitchOffset = 15; // how much higher the camera looks in the sniper view, in degrees

    private float? _yawOffset; // the controller's yaw at which the camera looks along the vehicle. Null until the first input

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
