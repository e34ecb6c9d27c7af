namespace Fenwaith.Game;

/// <summary>Shows and hides the game's windows. Each window is created the first time it is shown.</summary>
public static class WindowManager
{
    private const string WindowFolder = "DynaUI/Windows/";

    private static readonly Dictionary<string, Node> _windows = [];

    static WindowManager() => GameHost.GameStarting += _windows.Clear;

    /// <summary>Whether any window is open, not only the game menu or the options.</summary>
    public static bool IsActiveWindowGameMenuOrOptions
    {
        get
        {
            foreach (var window in _windows.Values)
                if (!window.IsGone && Fade.IsShown(window)) return true;
            return false;
        }
    }

    public static void ShowWindowOptions() => ShowWindow("Options");
    public static void HideWindowOptions() => HideWindow("Options");

    public static void ShowWindowCredits() => ShowWindow("WindowCredits");
    public static void HideWindowCredits() => HideWindow("WindowCredits");

    public static void ShowWindowLicenses() => ShowWindow("WindowLicenses");
    public static void HideWindowLicenses() => HideWindow("WindowLicenses");

    public static InGameControlsEditor? ShowWindowArrangeControls() => ShowWindow("ArrangeControls")?.Get<InGameControlsEditor>();
    public static void HideWindowArrangeControls() => HideWindow("ArrangeControls");

    public static void ShowWindowBlasterSetControls() => ShowWindow("BlasterSetControls")?.Get<BlasterSetControls>()?.Show();
    public static void HideWindowBlasterSetControls() => HideWindow("BlasterSetControls");

    /// <summary>Opens the menu during a battle. The player can't control their vehicle while it is open.</summary>
    public static void ShowWindowGameMenu()
    {
        GameManager.Instance?.PlayerControls.Disable();
        ShowWindow("WindowGameMenu");
    }

    public static void HideWindowGameMenu() => HideWindow("WindowGameMenu");

    public static void ShowWindowConfirmExitApp() => ShowWindow("WindowConfirmExitApp");
    public static void HideWindowConfirmExitApp() => HideWindow("WindowConfirmExitApp");

    public static void ShowWindowConnecting() => ShowWindow("WindowConnecting");
    public static void HideWindowConnecting() => HideWindow("WindowConnecting");

    public static void ShowWindowTurnOnNet() => ShowWindow("WindowTurnOnNet");
    public static void HideWindowTurnOnNet() => HideWindow("WindowTurnOnNet");

    public static void ShowWindowConfirmQuitGame() => ShowWindow("WindowConfirmQuitGame")?.Get<WindowConfirmQuitGame>()?.ShowReason();
    public static void HideWindowConfirmQuitGame() => HideWindow("WindowConfirmQuitGame");

    public static void ShowWindowGameReconnect() => ShowWindow("WindowGameReconnect")?.Get<WindowGameReconnect>()?.Reset();
    public static void HideWindowGameReconnect() => HideWindow("WindowGameReconnect");

    public static void ShowWindowOnDiconnect() => ShowWindow("WindowOnDisconnect");
    public static void HideWindowOnDiconnect() => HideWindow("WindowOnDisconnect");

    /// <summary>
    /// Tells the player that the connection has been lost. The window's button then opens the battle results instead of the menu.
    /// </summary>
    public static void ShowWindowOnDiconnectGoToGameResults() =>
        ShowWindow("WindowOnDisconnect")?.Get<WindowOnDisconnect>()?.ActivateGoToGameResults();

    /// <summary>
    /// Opens the main menu's message window, so that the caller can show a message in it. Returns null while a battle is loading or
    /// running.
    /// </summary>
    public static WindowsSystemMessagesuUI? ShowWindowSystemMessage() =>
        ShopPanelController.Instance == null ? null : ShowWindow("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    /// <summary>Opens the window that shows a purchase or a reward, so that the caller can set its content.</summary>
    public static PanelCoinsPurchasedDynauUI? ShowPanelItemsPurchased() =>
        ShowWindow("PanelItemsPurchased")?.Get<PanelCoinsPurchasedDynauUI>();

    public static ReallyBanWindow? ShowReallyBanWindow() => ShowWindow("ReallyBanWindow")?.Get<ReallyBanWindow>();
    public static void HideReallyBanWindow() => HideWindow("ReallyBanWindow");

    public static void ShowPanelLogin() => ShowWindow("PanelLogin");
    public static void ShowWindowTutorialEnd() => ShowWindow("WindowTutorialEnd");
    public static void ShowWindowVoice() => ShowWindow("WindowVoiceOverLngSel");
    public static void ShowWindowNewsBonus() => ShowWindow("WindowNews");
    public static void ShowWindowBackendMessage(BackendMessageDto message) =>
        ShowWindow("WindowBackendMessage")?.Get<WindowBackendMessageuUI>()?.Setup(message);

    /// <summary>Closes all windows that players can open during a battle.</summary>
    public static void HidePlayerWindows()
    {
        HideWindowGameMenu();
        HideWindowOptions();
        HideWindowCredits();
        HideWindowLicenses();
        HideWindowArrangeControls();
        HideWindowBlasterSetControls();
        HideWindowConfirmQuitGame();
    }

    private static Node? ShowWindow(string name)
    {
        Log.Info(name);
        SystemUtils.UnlockCursor();
        if (_windows.GetValueOrDefault(name).OrNull() is not { } window)
        {
            if (Library.Find<Template>(WindowFolder + name) is not { } template)
            {
                Log.Error($"There is no window \"{WindowFolder}{name}\".");
                return null;
            }
            _windows[name] = window = template.Instantiate();
        }
        Fade.Show(window);
        return window;
    }

    private static void HideWindow(string name)
    {
        if (_windows.GetValueOrDefault(name).OrNull() is { } window) Fade.Hide(window);
    }
}
