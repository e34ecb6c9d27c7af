namespace Fenwaith.Game;

public sealed class MenuDynaLoader : Component
{
    public override void OnStarted()
    {
        Scenes.Load(AppConstant.SceneMainMenu);
        Node.IsOn = false;
    }
}

public sealed class LoadingTutorialScreen : Component
{
    public override void OnStarted()
    {
        if (GameConfig.IsGameSceneLoading) return;
        GameConfig.IsGameSceneLoading = true;
        GameScenes.LoadBattle(GameConfig.GameSceneName);
        if (!Scenes.IsChanging) Log.Error("Failed to load scene");
    }
}
