namespace Fenwaith.Game;

/// <summary>Loads the training. Part of the loading screen that is shown meanwhile.</summary>
public sealed class LoadingTutorialScreen : Component
{
    public override void Started()
    {
        if (GameConfig.IsGameSceneLoading) return;
        GameConfig.IsGameSceneLoading = true;
        AppManager.LoadGameScene(GameConfig.GameSceneName);
        if (!Scenes.IsChanging) FWDebug.LogError("Failed to load scene");
    }
}
