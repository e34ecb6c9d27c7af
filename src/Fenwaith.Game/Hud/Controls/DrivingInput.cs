namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1. Forward and right are positive.</summary>
public class DrivingInput
{
    private static DrivingInput? _instance;

    private readonly ControllerButtons _buttons;
    private readonly Func<GameHudController?> _findHud;
    private InputType _device;

    static DrivingInput() => GameHost.GameStarting += static () => _instance = null;

    /// <param name="findHud">Finds the HUD of the current battle, because each battle has its own.</param>
    protected DrivingInput(ControllerButtons buttons, Func<GameHudController?> findHud)
    {
        _buttons = buttons;
        _findHud = findHud;
        SelectDevice();
    }

    /// <summary>Input devices. "Joy" is a joystick on the touch screen, and "Blaster" the motion controller.</summary>
    public enum InputType { AnalogJoy, DigitalJoy, Keys, Blaster }

    /// <summary>The input of the player on this computer. A JoyManager also has the older names of members.</summary>
    public static DrivingInput Instance =>
        _instance ??= new JoyManager(
            UserSettings.Instance.ControllerButtons, static () => GameGuiManager.Instance?.ControlPanel);

    public float Throttle => GameWindow.IsAnyOpen ? 0 : _device switch
    {
        InputType.Keys => Controls.GetAxis("Vertical"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveForward, ControllerAction.MoveBackward),
        _ => _findHud()?.Touch?.Joystick.Throttle ?? 0,
    };

    public float Steering => GameWindow.IsAnyOpen ? 0 : _device switch
    {
        InputType.Keys => Controls.GetAxis("Horizontal"),
        InputType.Blaster => ReadAxis(ControllerAction.MoveRight, ControllerAction.MoveLeft),
        _ => _findHud()?.Touch?.Joystick.Steering ?? 0,
    };

    /// <summary>Selects the input device, preferably a motion controller, and shows the joystick if it's needed.</summary>
    public void SelectDevice()
    {
        if (ExternalServices.MotionController.IsConnected) _device = InputType.Blaster;
        else _device = SystemUtils.IsMobilePlatform ? InputType.DigitalJoy : InputType.Keys;
        _findHud()?.Touch?.SetJoystickVisible(_device == InputType.DigitalJoy);
    }

    /// <summary>Hides the joystick, and stops strafing, because a finger may still be on a strafe button.</summary>
    public void HideTouchControls()
    {
        if (_findHud() is not { } hud) return;
        hud.Commands.StopStrafing();
        hud.Touch?.SetJoystickVisible(isVisible: false);
    }

    private float ReadAxis(ControllerAction positive, ControllerAction negative)
    {
        if (_buttons.IsDown(positive)) return 1;
        return _buttons.IsDown(negative) ? -1 : 0;
    }
}
