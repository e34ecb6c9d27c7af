namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1. Forward and right are positive.</summary>
public sealed class JoyManager
{
    private static JoyManager? _instance;
    private InputType _inputType;

    static JoyManager() => GameHost.GameStarting += static () => _instance = null;

    private JoyManager() => Setup();

    public enum InputType { AnalogJoy, DigitalJoy, Keys, Blaster }

    public static JoyManager Instance => _instance ??= new();

    public float Accel => IsInMenu ? 0 : _inputType switch
    {
        InputType.Keys => Controls.GetAxis("Vertical"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveForward, ControllerAction.MoveBackward),
        _ => Hud?.Touch?.Joystick.Throttle ?? 0,
    };

    public float Steer => IsInMenu ? 0 : _inputType switch
    {
        InputType.Keys => Controls.GetAxis("Horizontal"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveRight, ControllerAction.MoveLeft),
        _ => Hud?.Touch?.Joystick.Steering ?? 0,
    };

    /// <summary>The HUD of the current battle. It isn't cached, because each battle has its own.</summary>
    private static GameHudController? Hud => GameGuiManager.Instance?.ControlPanel;

    private static bool IsInMenu => GameWindow.IsAnyOpen;

    /// <summary>Selects the input device. A connected motion controller takes precedence.</summary>
    public void Setup()
    {
        if (ExternalServices.MotionController.IsConnected) _inputType = InputType.Blaster;
        else _inputType = !SystemUtils.IsMobilePlatform ? InputType.Keys : InputType.DigitalJoy;
        Hud?.Touch?.SetJoystickVisible(_inputType == InputType.DigitalJoy);
    }

    public void ActivateJoy() => Setup();

    public void DeActivateJoy()
    {
        if (Hud is not { } hud) return;
        hud.Commands.StopStrafing(); // a finger may still be on a strafe button
        hud.Touch?.SetJoystickVisible(isVisible: false);
    }

    private static float ReadAxis(ControllerAction positive, ControllerAction negative)
    {
        var buttons = UserSettings.Instance.ControllerButtons;
        if (buttons.IsDown(positive)) return 1;
        return buttons.IsDown(negative) ? -1 : 0;
    }
}
