namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1, forward and to the right positive.</summary>
public sealed class JoyManager
{
    private static JoyManager? _instance;

    private InputType usedType;
    private GameHudController? _hud;
    private JoyOnTouch? analogJoyOnTouch;

    static JoyManager() => GameHost.Fresh += static () => _instance = null;

    private JoyManager() => Setup();

    public enum InputType { AnalogJoy, DigitalJoy, Keys, Blaster }

    public static JoyManager Instance => _instance ??= new();

    public float Accel => IsInMenu ? 0 : usedType switch
    {
        InputType.AnalogJoy => analogJoyOnTouch?.axisVertical ?? 0,
        InputType.DigitalJoy => _hud?.digitalJoy?.axisVertical ?? 0,
        InputType.Keys => Controls.Axis("Vertical"),
        InputType.Blaster => Pair(UserSettings.Instance.MoveForwardButton, UserSettings.Instance.MoveBackwardButton),
        _ => 0,
    };

    public float Steer => IsInMenu ? 0 : usedType switch
    {
        InputType.AnalogJoy => analogJoyOnTouch?.axisHorizontal ?? 0,
        InputType.DigitalJoy => _hud?.digitalJoy?.axisHorizontal ?? 0,
        InputType.Keys => Controls.Axis("Horizontal"),
        InputType.Blaster => Pair(UserSettings.Instance.MoveRightButton, UserSettings.Instance.MoveLeftButton),
        _ => 0,
    };

    private static bool IsInMenu => WindowManager.IsActiveWindowGameMenuOrOptions;

    /// <summary>A controller that is aimed by hand goes before all else.</summary>
    public void Setup()
    {
        if (Outside.MotionController.IsConnected) usedType = InputType.Blaster;
        else usedType = AppManager.UseKeyboardAndMouse ? InputType.Keys : InputType.DigitalJoy;
        _hud = GameGuiManager.Instance?.gameHudController; // each battle has its own screen
        analogJoyOnTouch = GameGuiManager.Instance?.tankJoy;
        GameGuiManager.Instance?.DeActivateAnalogJoy();
        if (usedType == InputType.DigitalJoy) _hud?.ActivateDigitalJoy();
        else _hud?.DeActivateDigitalJoy();
    }

    public void ActivateJoy() => Setup();

    public void DeActivateJoy()
    {
        GameGuiManager.Instance?.DeActivateAnalogJoy();
        GameGuiManager.Instance?.StopStrafing(); // a finger may still be on its button
        GameGuiManager.Instance?.gameHudController.DeActivateDigitalJoy(); // before the start, the known one is the last battle's
    }

    private static float Pair(BlasterKeyEnum high, BlasterKeyEnum low)
    {
        if (UserSettings.Instance.GetBlasterKey(high)) return 1;
        return UserSettings.Instance.GetBlasterKey(low) ? -1 : 0;
    }
}
