namespace Fenwaith.Game;

/// <summary>Asks before a battle is left, or the place where a clan waits for its war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Called whenever it is shown.</summary>
    public void SayWhy() => Reason.Text = FindReason();

    /// <summary>Whoever is destroyed is no help any more, but may still win.</summary>
    private static Phrase FindReason()
    {
        if (LobbyManageruUI.Instance != null) return Words.NoWayBackToWar;
        if (GameManager.Instance?.GetMyTankController() is { IsDestroyed: true }) return Words.StayToBePaid;
        var bonus = GameStats.Instance.GetMyPlayerStats().TierBonusAtStake;
        return bonus == 0 ? Words.LeaveReason : Words.LeaveCostsBonus.With(NumberFormatter.Grouped(bonus));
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
