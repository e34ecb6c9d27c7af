namespace Fenwaith.Game;

/// <summary>A small menu during a battle, with buttons to resume, open the options or leave.</summary>
public sealed class WindowGameMenu : Component
{
    public void OnClickResumeButton()
    {
        DeactivateWindow();
        GameManager.Instance?.PlayerControls.OnMenuClosed();
    }

    public void OnClickOptionsButton()
    {
        DeactivateWindow();
        WindowManager.ShowWindowOptions();
    }

    public void OnClickQuitButton()
    {
        DeactivateWindow();
        GameManager.Instance?.End.Leave();
    }

    public static void DeactivateWindow() => GameWindow.BattleMenu.Hide();
}
