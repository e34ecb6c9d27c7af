namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the game is closed.</summary>
public sealed class WindowConfirmExitApp : Component
{
    public void OnClickExitButton()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        AppManager.ForbidUpdates();
        AppManager.OnAppQuit();
    }

    public void OnClickResumeButton() => GameWindow.ExitConfirmation.Hide();
}
