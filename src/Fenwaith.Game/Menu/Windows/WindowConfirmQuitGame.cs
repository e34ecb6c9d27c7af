namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the player leaves a battle, or the lobby in which a clan waits for its war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Called whenever the window is shown.</summary>
    public void ShowReason() => Reason.Text = FindReason();

    /// <summary>
    /// Says why it is better to stay. Players whose vehicle is destroyed can't help any more, but are paid if their team wins.
    /// </summary>
    private static Phrase FindReason()
    {
        if (LobbyManageruUI.Instance != null) return Words.CantReturnToWar;
        if (GameManager.Instance?.GetMyTankController() is { IsDestroyed: true }) return Words.StayToBePaid;
        var bonus = GameStats.Instance.GetMyPlayerStats().TierBonusAtStake;
        return bonus == 0 ? Words.LeaveReason : Words.LeaveCostsBonus.With(NumberFormatter.FormatGrouped(bonus));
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
