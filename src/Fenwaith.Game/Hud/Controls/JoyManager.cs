namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1. Forward and right are positive.</summary>
public sealed class JoyManager
{
    private static JoyManager? _instance;

    private readonly ControllerButtons _buttons;
    private readonly Func<GameHudController?> _findHud;
    private InputType _inputType;

    static JoyManager() => GameHost.GameStarting += static () => _instance = null;

    /// <param name="findHud">Finds the HUD of the current battle, because each battle has its own.</param>
    private JoyManager(ControllerButtons buttons, Func<GameHudController?> findHud)
    {
        _buttons = buttons;
        _findHud = findHud;
        Setup();
    }

    public enum InputType { AnalogJoy, DigitalJoy, Keys, Blaster }

    public static JoyManager Instance =>
        _instance ??= new(UserSettings.Instance.ControllerButtons, static () => GameGuiManager.Instance?.ControlPanel);

    public float Accel => IsInMenu ? 0 : _inputType switch
    {
        InputType.Keys => Controls.GetAxis("Vertical"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveForward, ControllerAction.MoveBackward),
        _ => _findHud()?.Touch?.Joystick.Throttle ?? 0,
    };

    public float Steer => IsInMenu ? 0 : _inputType switch
    {
        InputType.Keys => Controls.GetAxis("Horizontal"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveRight, ControllerAction.MoveLeft),
        _ => _findHud()?.Touch?.Joystick.Steering ?? 0,
    };

    private static bool IsInMenu => GameWindow.IsAnyOpen;

    /// <summary>Selects the input device. A connected motion controller takes precedence.</summary>
    public void Setup()
    {
        if (ExternalServices.MotionController.IsConnected) _inputType = InputType.Blaster;
        else _inputType = !SystemUtils.IsMobilePlatform ? InputType.Keys : InputType.DigitalJoy;
        _findHud()?.Touch?.SetJoystickVisible(_inputType == InputType.DigitalJoy);
    }

    public void ActivateJoy() => Setup();

    public void DeActivateJoy()
    {
        if (_findHud() is not { } hud) return;
        hud.Commands.StopStrafing(); // a finger may still be on a strafe button
        hud.Touch?.SetJoystickVisible(isVisible: false);
    }

    private float ReadAxis(ControllerAction positive, ControllerAction negative)
    {
        if (_buttons.IsDown(positive)) return 1;
        return _buttons.IsDown(negative) ? -1 : 0;
    }
}
