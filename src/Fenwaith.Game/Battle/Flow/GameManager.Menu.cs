namespace Fenwaith.Game;

// The menu over the running battle.
public sealed partial class GameManager
{
    /// <summary>Seconds after which the player has the controls again: the tap that closes the menu shall not fire.</summary>
    private const float ControlsComeBackAfter = 0.5f;

    public bool IsActiveWindowGameMenu() => WindowManager.IsActiveWindowGameMenuOrOptions;

    public void ActivateWindowGameMenu()
    {
        if (IsGameStarted) DeactivateMyTankControll();
        WindowManager.ShowWindowOptions();
    }

    public void DeActivateWindowGameMenu()
    {
        After(ControlsComeBackAfter, () =>
        {
            if (IsGameStarted && !IsGameOver && !IsActiveWindowGameMenu()) ActivateMyTankControll();
        });
    }
}
