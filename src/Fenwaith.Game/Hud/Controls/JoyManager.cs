namespace Fenwaith.Game;

/// <summary>The player's throttle and steering in a battle, from -1 to 1, forward and to the right positive.</summary>
public sealed class JoyManager
{
    private static JoyManager? _instance;

    static JoyManager() => GameHost.Fresh += static () => _instance = null;

    public static JoyManager Instance => _instance ??= new();

    public float Steer { get; set; }
    public float Accel { get; set; }

    public void ActivateJoy() => StillToCome.Tell(nameof(JoyManager));
    public void DeActivateJoy() => StillToCome.Tell(nameof(JoyManager));
}
