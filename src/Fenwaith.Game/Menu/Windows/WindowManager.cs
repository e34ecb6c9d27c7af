namespace Fenwaith.Game;

/// <summary>Short names for the game's windows. See <see cref="GameWindow"/>.</summary>
public static class WindowManager
{
    /// <summary>Whether any window is open, not only the game menu or the options.</summary>
    public static bool IsActiveWindowGameMenuOrOptions => GameWindow.IsAnyOpen;

    public static void ShowWindowOptions() => GameWindow.Options.Show();
    public static void ShowWindowConfirmExitApp() => GameWindow.ExitConfirmation.Show();
    public static void ShowWindowConfirmQuitGame() => GameWindow.QuitConfirmation.Show<WindowConfirmQuitGame>()?.ShowReason();
    public static void ShowWindowConnecting() => GameWindow.Connecting.Show();
    public static void HideWindowConnecting() => GameWindow.Connecting.Hide();
    public static void ShowWindowTurnOnNet() => GameWindow.NoNetwork.Show();
    public static void ShowWindowGameReconnect() => GameWindow.Reconnecting.Show<WindowGameReconnect>()?.Reset();
    public static void HideWindowGameReconnect() => GameWindow.Reconnecting.Hide();
    public static void ShowWindowOnDiconnect() => GameWindow.ConnectionLost.Show();
    public static void HideWindowOnDiconnect() => GameWindow.ConnectionLost.Hide();
    public static void ShowPanelLogin() => GameWindow.SignIn.Show();
    public static void ShowWindowNewsBonus() => GameWindow.News.Show();

    public static void ShowWindowBackendMessage(BackendMessageDto message) =>
        GameWindow.DeveloperMessage.Show<DeveloperMessageWindow>()?.Setup(message);

    /// <summary>Opens the menu during a battle. The player can't control their vehicle while it is open.</summary>
    public static void ShowWindowGameMenu()
    {
        GameManager.Instance?.PlayerControls.Disable();
        GameWindow.BattleMenu.Show();
    }

    /// <summary>Tells the player that the connection has been lost. The window's button then opens the battle results.</summary>
    public static void ShowWindowOnDiconnectGoToGameResults() =>
        GameWindow.ConnectionLost.Show<WindowOnDisconnect>()?.OpensResults = true;

    public static WindowsSystemMessagesuUI? ShowWindowSystemMessage() => (WindowsSystemMessagesuUI?)MenuMessageWindow.Open();
}
