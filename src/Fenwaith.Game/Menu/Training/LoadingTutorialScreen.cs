namespace Fenwaith.Game;

/// <summary>Leads on to the training. It stands on the screen that is seen until then.</summary>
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
