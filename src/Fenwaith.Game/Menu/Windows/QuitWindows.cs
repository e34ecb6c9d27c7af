namespace Fenwaith.Game;

/// <summary>Asks for confirmation before the player leaves a battle, or the lobby in which their clan waits for a war.</summary>
public sealed class WindowConfirmQuitGame : Component
{
    public required Label Reason { get; init; }

    /// <summary>Updates the text. Called whenever the window is shown.</summary>
    public void ShowReason() => Reason.Text = GetReason();

    /// <summary>A reason to stay. Players whose vehicle is destroyed can't help any more, but are paid if their team wins.</summary>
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

/// <summary>Asks for confirmation before the game is closed.</summary>
public sealed class WindowConfirmExitApp : Component
{
    public void OnClickExitButton()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        GameScenes.Pause();
        App.Quit();
    }

    public void OnClickResumeButton() => GameWindow.ExitConfirmation.Hide();
}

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
