namespace Fenwaith.Game;

/// <summary>Shows the game's windows, each made when it is first needed.</summary>
public static class WindowManager
{
    /// <summary>Whether a menu lies over the battle.</summary>
    public static bool IsActiveWindowGameMenuOrOptions => false;

    public static void ShowWindowOptions() => StillToCome.Tell(nameof(WindowManager));
    public static void ShowWindowConfirmQuitGame() => StillToCome.Tell(nameof(WindowManager));
    public static void ShowWindowGameReconnect() => StillToCome.Tell(nameof(WindowManager));
    public static void HideWindowGameReconnect() => StillToCome.Tell(nameof(WindowManager));
    public static void ShowWindowOnDiconnect() => StillToCome.Tell(nameof(WindowManager));
    public static void ShowWindowOnDiconnectGoToGameResults() => StillToCome.Tell(nameof(WindowManager));
    public static void HideWindowOnDiconnect() => StillToCome.Tell(nameof(WindowManager));
}
