namespace Fenwaith.Game;

/// <summary>Asks before a battle is left.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Called whenever it is shown. Whoever is destroyed is no help any more, but may still win.</summary>
    public void SayWhy()
    {
        var isDestroyed = GameManager.Instance?.GetMyTankController() is { IsDestroyed: true };
        Reason.Text = isDestroyed ? Words.StayToBePaid : Words.LeaveReason;
    }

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
