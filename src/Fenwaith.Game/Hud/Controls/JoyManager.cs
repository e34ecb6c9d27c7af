namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1, forward and to the right positive.</summary>
public sealed class JoyManager
{
    private static JoyManager? _instance;

    private InputType usedType;

    static JoyManager() => GameHost.Fresh += static () => _instance = null;

    private JoyManager() => Setup();

    public enum InputType { AnalogJoy, DigitalJoy, Keys, Blaster }

    public static JoyManager Instance => _instance ??= new();

    public float Accel => IsInMenu ? 0 : usedType switch
    {
        InputType.Keys => Controls.Axis("Vertical"),
        InputType.Blaster => Pair(UserSettings.Instance.MoveForwardButton, UserSettings.Instance.MoveBackwardButton),
        _ => 0,
    };

    public float Steer => IsInMenu ? 0 : usedType switch
    {
        InputType.Keys => Controls.Axis("Horizontal"),
        InputType.Blaster => Pair(UserSettings.Instance.MoveRightButton, UserSettings.Instance.MoveLeftButton),
        _ => 0,
    };

    private static bool IsInMenu => WindowManager.IsActiveWindowGameMenuOrOptions;

    /// <summary>A controller that is aimed by hand goes before the keyboard.</summary>
    public void Setup()
    {
        usedType = Outside.MotionController.IsConnected ? InputType.Blaster : AppManager.UseKeyboardAndMouse ? InputType.Keys : InputType.DigitalJoy;
        if (usedType == InputType.DigitalJoy) StillToCome.Tell(nameof(JoyManager), "the pad on the screen");
    }

    public void ActivateJoy() => Setup();

    /// <summary>Hides the pads on the screen; there are none yet.</summary>
    public void DeActivateJoy() { }

    private static float Pair(BlasterKeyEnum high, BlasterKeyEnum low) =>
        UserSettings.Instance.GetBlasterKey(high) ? 1 : UserSettings.Instance.GetBlasterKey(low) ? -1 : 0;
}
