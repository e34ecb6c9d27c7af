namespace Fenwaith.Game;

/// <summary>Asks before the whole game is left, wherever the player is.</summary>
public sealed class WindowConfirmExitApp : Component
{
    public void OnClickExitButton()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.BackupAccount();
        AppManager.ForbidUpdates();
        AppManager.OnAppQuit();
    }

    public void OnClickResumeButton() => WindowManager.HideWindowConfirmExitApp();
}
