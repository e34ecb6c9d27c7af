namespace Fenwaith.Game;

/// <summary>Changes from one scene of the game to the next.</summary>
public static class GameScenes
{
    static GameScenes() => GameHost.GameStarting += static () => IsInBattle = false;

    public static bool IsInBattle { get; internal set; } // already true while the map is loading

    /// <summary>Returns to the menu. A bot host has no menu between its battles, so it returns to its lobby.</summary>
    public static void LoadMenu()
    {
        if (BotHostSettings.Current.IsActive) LoadBotHostLobby();
        else LoadAfterLoadingScene(AppConstant.SceneMainMenu);
    }

    public static void LoadTutorial() => LoadAfterLoadingScene(AppConstant.SceneTutorial);

    private static void LoadAfterLoadingScene(string sceneName)
    {
        SceneLoadingManager.SceneToLoad = sceneName;
        Load(AppConstant.SceneLoading);
        FreeMemory();
    }

    /// <summary>Opens the page on which the operator of a bot host chooses its settings.</summary>
    public static void LoadBotHostMenu()
    {
        Load(AppConstant.SceneMenuAI);
        FreeMemory();
    }

    public static void LoadBotHostLobby() => Load(AppConstant.SceneLobbyAI);
    public static void LoadLobby() => Load(AppConstant.SceneLobby);
    public static void LoadResults() => Load(AppConstant.SceneGameResults);

    private static void Load(string sceneName)
    {
        Resume(); // otherwise, a paused battle would also pause the next scene
        SystemUtils.UnlockCursor();
        IsInBattle = false;
        Scenes.Load(sceneName);
    }

    /// <summary>Removes objects that only battles need, because players may stay in the next scene for long.</summary>
    private static void FreeMemory() => PoolManager.Instance.CleanUp();

    public static void LoadBattle(string sceneName)
    {
        PrepareBattle();
        SystemUtils.LockCursor();
        Scenes.Load(sceneName);
    }

    /// <summary>Marks the beginning of a battle. Call this just before loading its scene.</summary>
    internal static void PrepareBattle()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        Resume();
        IsInBattle = true;
    }

    public static void Pause() => Clock.Scale = 0;
    public static void Resume() => Clock.Scale = 1;
}

/// <summary>Measures how long a battle takes to load.</summary>
public sealed class GameLoader
{
    private static GameLoader? _instance;

    static GameLoader() => GameHost.GameStarting += static () => _instance = null;

    public static GameLoader Instance => _instance ??= new();

    public Timer LoadingTimer { get; } = new();

    public void OnSceneLoadingStarted() => LoadingTimer.Start();
    public void OnSceneLoaded() => LoadingTimer.Stop();

    /// <summary>Loading time of the last battle in seconds, or 0 before the first one.</summary>
    public float GetLoadingDuration() => LoadingTimer.Elapsed;
}
