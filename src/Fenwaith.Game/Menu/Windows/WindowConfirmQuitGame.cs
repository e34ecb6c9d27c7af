namespace Fenwaith.Game;

/// <summary>Asks before a vehicle that still fights is given up.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public void OnClickExitButton()
    {
        WindowManager.HideWindowConfirmQuitGame();
        GameManager.Instance?.UserQuitTheGame();
    }

    public void OnClickResumeButton()
    {
        WindowManager.HideWindowConfirmQuitGame();
        GameManager.Instance?.DeActivateWindowGameMenu();
    }
}
