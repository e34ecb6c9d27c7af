namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the game is closed.</summary>
public sealed class WindowConfirmExitApp : Component
{
    public void OnClickExitButton()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        GameScenes.Pause();
        App.Quit();
    }

    public void OnClickResumeButton() => GameWindow.ExitConfirmation.Hide();
}
