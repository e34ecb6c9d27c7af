namespace Fenwaith.Game;

/// <summary>A short menu during a battle: resume, options or leave.</summary>
public sealed class WindowGameMenu : Component
{
    public void OnClickResumeButton()
    {
        DeactivateWindow();
        GameManager.Instance?.DeActivateWindowGameMenu();
    }

    public void OnClickOptionsButton()
    {
        DeactivateWindow();
        WindowManager.ShowWindowOptions();
    }

    public void OnClickQuitButton()
    {
        DeactivateWindow();
        GameManager.Instance?.UserQuitTheGame();
    }

    public static void DeactivateWindow() => WindowManager.HideWindowGameMenu();
}
