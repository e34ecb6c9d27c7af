namespace Fenwaith.Game;

// What the next loading scene needs to know
public sealed partial class SceneLoadingManager
{
    static SceneLoadingManager() => GameHost.GameStarting += static () => SceneToLoad = "";

    /// <summary>Name of the scene that follows the next loading scene. The default is the menu.</summary>
    public static string SceneToLoad
    {
        get => field is { Length: > 0 } sceneName ? sceneName : AppConstant.SceneMainMenu;
        set;
    } = "";

    /// <summary>Reconnects to the shared room, instead of continuing without it.</summary>
    public static void OnDisconnected()
    {
        Log.Error("Disconnected");
        ChatManager.ConnectToChatRoom();
    }
}
