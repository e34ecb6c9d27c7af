namespace Fenwaith.Game;

/// <summary>Changes from one scene to the next.</summary>
public static partial class AppManager
{
    public static void LoadMenuScene()
    {
        if (BotHostSettings.Current.IsActive)
        {
            LoadLobbyAiScene();
            return;
        }
        SceneLoadingManager.SceneToLoad = AppConstant.SceneMainMenu;
        SwitchToScene(AppConstant.SceneLoading);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLoadingSceneTutorial()
    {
        SceneLoadingManager.SceneToLoad = AppConstant.SceneTutorial;
        SwitchToScene(AppConstant.SceneLoadingTutorial);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadMenuAiScene()
    {
        SwitchToScene(AppConstant.SceneMenuAI);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLobbyAiScene() => SwitchToScene(AppConstant.SceneLobbyAI);
    public static void LoadLobbyScene() => SwitchToScene(AppConstant.SceneLobby);
    public static void LoadGameResultsScene() => SwitchToScene(AppConstant.SceneGameResults);

    private static void SwitchToScene(string sceneName)
    {
        PermitUpdates(); // otherwise, a paused battle would also pause the next scene
        SystemUtils.UnlockCursor();
        AppState = AppStateEnum.OutOfGame;
        Scenes.Load(sceneName);
    }

    public static void LoadGameScene(string sceneName)
    {
        PrepareLoadGameSceneAdditiveAsync();
        SystemUtils.LockCursor();
        GameNetwork.LoadLevel(sceneName);
    }

    /// <summary>
    /// Prepares the change to a map. Despite the name, it loads nothing: the caller loads the map, which replaces the lobby.
    /// </summary>
    public static void PrepareLoadGameSceneAdditiveAsync()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        PermitUpdates();
        AppState = AppStateEnum.InGame;
    }

    public static void ForbidUpdates() => Clock.Scale = 0;
    public static void PermitUpdates() => Clock.Scale = 1;

    public static void OnAppQuit() => App.Quit();
}
