namespace Fenwaith.Game;

/// <summary>Changes from one scene of the game to the next.</summary>
public static class GameScenes
{
    static GameScenes() => GameHost.GameStarting += static () => AppState = AppStateEnum.OutOfGame;

    public static AppStateEnum AppState { get; set; }

    public static void LoadMenu()
    {
        if (BotHostSettings.Current.IsActive) LoadBotHostLobby();
        else LoadAfter(AppConstant.SceneLoading, AppConstant.SceneMainMenu);
    }

    public static void LoadTutorial() => LoadAfter(AppConstant.SceneLoadingTutorial, AppConstant.SceneTutorial);

    /// <summary>Shows a loading scene first. It loads the other scene.</summary>
    private static void LoadAfter(string loadingScene, string sceneName)
    {
        SceneLoadingManager.SceneToLoad = sceneName;
        Load(loadingScene);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadBotHostMenu()
    {
        Load(AppConstant.SceneMenuAI);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadBotHostLobby() => Load(AppConstant.SceneLobbyAI);
    public static void LoadLobby() => Load(AppConstant.SceneLobby);
    public static void LoadResults() => Load(AppConstant.SceneGameResults);

    private static void Load(string sceneName)
    {
        Resume(); // otherwise, a paused battle would also pause the next scene
        SystemUtils.UnlockCursor();
        AppState = AppStateEnum.OutOfGame;
        Scenes.Load(sceneName);
    }

    /// <summary>Loads a map, which replaces the lobby.</summary>
    public static void LoadBattle(string sceneName)
    {
        PrepareBattle();
        SystemUtils.LockCursor();
        GameNetwork.LoadLevel(sceneName);
    }

    internal static void PrepareBattle()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        Resume();
        AppState = AppStateEnum.InGame;
    }

    public static void Pause() => Clock.Scale = 0;
    public static void Resume() => Clock.Scale = 1;
}
