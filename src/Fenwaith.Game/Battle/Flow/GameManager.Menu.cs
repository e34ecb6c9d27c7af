namespace Fenwaith.Game;

// The menu that players can open during a battle.
public sealed partial class GameManager
{
    /// <summary>
    /// Seconds until the controls are enabled again after the menu has been closed. Otherwise, the tap that closes the menu would also fire
    /// a shot.
    /// </summary>
    private const float ControlsDelay = 0.5f;

    public bool IsActiveWindowGameMenu() => WindowManager.IsActiveWindowGameMenuOrOptions;

    public void ActivateWindowGameMenu()
    {
        if (IsGameStarted) DeactivateMyTankControll();
        WindowManager.ShowWindowOptions();
    }

    public void DeActivateWindowGameMenu()
    {
        RunAfter(ControlsDelay, () =>
        {
            if (IsGameStarted && !IsGameOver && !IsActiveWindowGameMenu()) ActivateMyTankControll();
        });
    }
}
