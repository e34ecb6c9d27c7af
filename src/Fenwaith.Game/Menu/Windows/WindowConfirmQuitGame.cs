namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the player leaves a battle, or the lobby in which their clan waits for a war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    // The battle or the lobby in which the window opened. The other one is null.
    private readonly GameManager? _battle = Registry<GameManager>.NewestComponent;
    private readonly LobbyManageruUI? _lobby = LobbyManageruUI.Instance;

    public required Label Reason { get; init; }

    public void ShowReason() => Reason.Text = ChooseReasonToStay();

    private Phrase ChooseReasonToStay()
    {
        if (_lobby != null) return UiText.CantReturnToWar;
        // Players whose vehicle is destroyed can't help any more, but are paid if their team wins.
        if (_battle?.Vehicles.Own is { IsDestroyed: true }) return UiText.StayForVictoryReward;
        var bonus = GameStats.Instance.GetMyPlayerStats().Reward.PotentialTierBonus;
        return bonus == 0 ? UiText.LeaveBattleWarning : UiText.LostBonusWarning.Format(NumberFormatter.FormatGrouped(bonus));
    }

    public void OnClickExitButton()
    {
        GameWindow.QuitConfirmation.Hide();
        if (_lobby != null) _lobby.Leave();
        else if (_battle != null)
        {
            _battle.Rewards.Ads.CountBattle();
            _battle.End.Leave();
        }
    }

    public void OnClickResumeButton()
    {
        GameWindow.QuitConfirmation.Hide();
        if (_lobby == null) _battle?.PlayerControls.OnMenuClosed();
    }
}
