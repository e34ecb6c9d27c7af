namespace Fenwaith.Game;

/// <summary>What the page after a battle leads to.</summary>
public sealed class PlainResults : Component
{
    public override void Started() => BackEndManager.Instance?.UploadLastBattle();

    public void OnClickNext() => AppManager.LoadLobbyScene();
    public void OnClickMenu() => AppManager.LoadMenuScene();
}
