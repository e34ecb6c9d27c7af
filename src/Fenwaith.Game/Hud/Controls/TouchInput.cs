namespace Fenwaith.Game;

/// <summary>The controls that only exist on touch screens.</summary>
public sealed class TouchInput
{
    public required Node Node { get; init; }
    public required DriveJoystick Joystick { get; init; }
    public required CameraTouchPad CameraPad { get; init; }
    public required Shooting Shooting { get; init; }

    /// <param name="isDriving">Otherwise, the player is a spectator, who can turn the camera anywhere on the screen.</param>
    public void Arrange(UserSettings settings, bool isDriving)
    {
        ControlSetting.Joystick.Place(Joystick.Node, settings);
        CameraPad.Arrange(isDriving, isJoystickLeft: settings.JoystickX < 0);
    }

    public void SetJoystickVisible(bool isVisible)
    {
        if (!isVisible) Joystick.Release();
        Joystick.Node.IsOn = isVisible;
    }
}
