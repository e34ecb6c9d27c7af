namespace Fenwaith.Game;

/// <summary>Asks before a battle is left, or the place where a clan waits for its war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Called whenever it is shown. Whoever is destroyed is no help any more, but may still win.</summary>
    public void SayWhy()
    {
        var isWaiting = LobbyManageruUI.Instance != null;
        var isDestroyed = !isWaiting && GameManager.Instance?.GetMyTankController() is { IsDestroyed: true };
        Reason.Text = isWaiting ? Words.NoWayBackToWar : isDestroyed ? Words.StayToBePaid : Words.LeaveReason;
    }

    public void OnClickExitButton()
    {
        WindowManager.HideWindowConfirmQuitGame();
        if (LobbyManageruUI.Instance is { } lobby)
        {
            lobby.GoBackToMenu();
            return;
        }
        GameManager.Instance?.SetCommercialInfo();
        GameManager.Instance?.UserQuitTheGame();
    }

    public void OnClickResumeButton()
    {
        WindowManager.HideWindowConfirmQuitGame();
        if (LobbyManageruUI.Instance == null) GameManager.Instance?.DeActivateWindowGameMenu();
    }
}
