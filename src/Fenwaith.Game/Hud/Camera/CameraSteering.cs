namespace Fenwaith.Game;

/// <summary>Turns the player's camera with the mouse, a finger, a motion controller or aim assist.</summary>
internal sealed class CameraSteering(CameraOrbit orbit, CameraLens lens)
{
    private const float TakeoverSpeed = 150; // in degrees per second. Turning the mouse faster ends aim assist

    private readonly MotionControllerAim _motionControllerAim = new();
    private float _horizontalSpeed, _verticalSpeed; // degrees per unit of movement. Negative if inverted

    /// <summary>The area in which the player turns the camera with a finger. Null without touch controls.</summary>
    public CameraTouchPad? TouchPad { get; set; }

    /// <summary>Whether the player takes over from aim assist, by a quick turn or by touching the screen.</summary>
    public bool IsPlayerTakingOver => Controls.IsPointerCaptured
        ? MathF.Abs(Controls.GetAxis("Mouse X")) * _horizontalSpeed > TakeoverSpeed * Clock.Delta
        : TouchPad is { WasJustTouched: true };

    public void ApplySettings(UserSettings settings)
    {
        _horizontalSpeed = settings.Options.CameraRotationSpeed;
        _verticalSpeed = settings.Options.IsCameraInverted ? -_horizontalSpeed : _horizontalSpeed;
    }

    /// <summary>Adapts the motion controller's angles to the current view. Other input doesn't need it.</summary>
    public void AdaptMotionController(bool isSniper) =>
        _motionControllerAim.IsSniper = isSniper && ExternalServices.MotionController.IsConnected;

    public void TurnByPlayer(VehicleController? ownVehicle)
    {
        if (ExternalServices.MotionController is { IsConnected: true } controller)
        {
            var angles = _motionControllerAim.GetAngles(controller, ownVehicle);
            if (angles != null) orbit.SetLimitedAngles(angles.Value.Pitch, angles.Value.Yaw);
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

    /// <summary>Returns how far the mouse has moved in this frame, or a finger since the last call.</summary>
    private Vector2 TakeMovement()
    {
        if (Controls.IsPointerCaptured) return new(Controls.GetAxis("Mouse X"), Controls.GetAxis("Mouse Y"));
        return TouchPad?.TakeMovement() ?? default;
    }
}
