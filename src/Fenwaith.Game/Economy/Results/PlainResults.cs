namespace Fenwaith.Game;

/// <summary>The plain page after a battle: Enter goes on to the next one.</summary>
public sealed class PlainResults : Component
{
    public override void Frame()
    {
        if (Controls.WentDown(Key.Enter) || Controls.WentDown(Key.PadEnter)) OnClickNext();
    }

    public void OnClickNext() => AppManager.LoadLobbyScene();
    public void OnClickQuit() => AppManager.OnAppQuit();
}
