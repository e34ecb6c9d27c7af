namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the player leaves a battle, or the lobby in which their clan waits for a war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Updates the text. Called whenever the window is shown.</summary>
    public void ShowReason() => Reason.Text = GetReason();

    /// <summary>
    /// Returns a reason to stay. Players whose vehicle has been destroyed can't help their team any more, but are paid if it wins.
    /// </summary>
    private static Phrase GetReason()
    {
        if (LobbyManageruUI.Instance != null) return UiText.CantReturnToWar;
        if (GameManager.Instance?.Vehicles.Own is { IsDestroyed: true }) return UiText.StayForVictoryReward;
        var bonus = GameStats.Instance.GetMyPlayerStats().Reward.PotentialTierBonus;
        return bonus == 0 ? UiText.LeaveBattleWarning : UiText.LostBonusWarning.Format(NumberFormatter.FormatGrouped(bonus));
    }

    public void OnClickExitButton()
    {
        GameWindow.QuitConfirmation.Hide();
        if (LobbyManageruUI.Instance is { } lobby)
        {
            lobby.Leave();
            return;
        }
        GameManager.Instance?.End.CountForAds();
        GameManager.Instance?.End.Leave();
    }

    public void OnClickResumeButton()
    {
        GameWindow.QuitConfirmation.Hide();
        if (LobbyManageruUI.Instance == null) GameManager.Instance?.PlayerControls.OnMenuClosed();
    }
}
