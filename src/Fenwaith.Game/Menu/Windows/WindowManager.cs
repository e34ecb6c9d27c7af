namespace Fenwaith.Game;

/// <summary>Shows and hides the game's windows. Each is created when a scene first needs it.</summary>
public static class WindowManager
{
    private const string Folder = "DynaUI/Windows/";

    private static readonly Dictionary<string, Node> _windows = [];

    static WindowManager() => GameHost.Starting += _windows.Clear;

    /// <summary>Whether any window is open, not just the game menu or the options.</summary>
    public static bool IsActiveWindowGameMenuOrOptions
    {
        get
        {
            foreach (var window in _windows.Values)
                if (!window.IsGone && Fade.IsShown(window)) return true;
            return false;
        }
    }

    public static void ShowWindowOptions() => Show("Options");
    public static void HideWindowOptions() => Hide("Options");

    public static void ShowWindowCredits() => Show("WindowCredits");
    public static void HideWindowCredits() => Hide("WindowCredits");

    public static void ShowWindowLicenses() => Show("WindowLicenses");
    public static void HideWindowLicenses() => Hide("WindowLicenses");

    public static InGameControlsEditor? ShowWindowArrangeControls() => Show("ArrangeControls")?.Get<InGameControlsEditor>();
    public static void HideWindowArrangeControls() => Hide("ArrangeControls");

    public static void ShowWindowBlasterSetControls() => Show("BlasterSetControls")?.Get<BlasterSetControls>()?.Show();
    public static void HideWindowBlasterSetControls() => Hide("BlasterSetControls");

    /// <summary>Opens the menu during a battle, and turns off the vehicle's controls while it is open.</summary>
    public static void ShowWindowGameMenu()
    {
        GameManager.Instance?.DeactivateMyTankControll();
        Show("WindowGameMenu");
    }

    public static void HideWindowGameMenu() => Hide("WindowGameMenu");

    public static void ShowWindowConfirmExitApp() => Show("WindowConfirmExitApp");
    public static void HideWindowConfirmExitApp() => Hide("WindowConfirmExitApp");

    public static void ShowWindowConnecting() => Show("WindowConnecting");
    public static void HideWindowConnecting() => Hide("WindowConnecting");

    public static void ShowWindowTurnOnNet() => Show("WindowTurnOnNet");
    public static void HideWindowTurnOnNet() => Hide("WindowTurnOnNet");

    public static void ShowWindowConfirmQuitGame() => Show("WindowConfirmQuitGame")?.Get<WindowConfirmQuitGame>()?.ShowReason();
    public static void HideWindowConfirmQuitGame() => Hide("WindowConfirmQuitGame");

    public static void ShowWindowGameReconnect() => Show("WindowGameReconnect")?.Get<WindowGameReconnect>()?.Reset();
    public static void HideWindowGameReconnect() => Hide("WindowGameReconnect");

    public static void ShowWindowOnDiconnect() => Show("WindowOnDisconnect");
    public static void HideWindowOnDiconnect() => Hide("WindowOnDisconnect");

    /// <summary>Shows that the connection is lost. The window's button leads to the results instead of the menu.</summary>
    public static void ShowWindowOnDiconnectGoToGameResults() =>
        Show("WindowOnDisconnect")?.Get<WindowOnDisconnect>()?.ActivateGoToGameResults();

    /// <summary>
    /// Opens the menu's message window. The caller then chooses the message. Null outside the menu and the results: in a battle the window
    /// would keep the player from driving, and while a battle is loading nobody could read it.
    /// </summary>
    public static WindowsSystemMessagesuUI? ShowWindowSystemMessage() =>
        ShopPanelController.Instance == null ? null : Show("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    /// <summary>Opens the window that shows a purchase or a reward; the caller then sets its content.</summary>
    public static PanelCoinsPurchasedDynauUI? ShowPanelItemsPurchased() => Show("PanelItemsPurchased")?.Get<PanelCoinsPurchasedDynauUI>();

    public static ReallyBanWindow? ShowReallyBanWindow() => Show("ReallyBanWindow")?.Get<ReallyBanWindow>();
    public static void HideReallyBanWindow() => Hide("ReallyBanWindow");

    public static void ShowPanelLogin() => Show("PanelLogin");
    public static void ShowWindowTutorialEnd() => Show("WindowTutorialEnd");
    public static void ShowWindowVoice() => Show("WindowVoiceOverLngSel");
    public static void ShowWindowNewsBonus() => Show("WindowNews");
    public static void ShowWindowBackendMessage(BackendMessageDto message) =>
        Show("WindowBackendMessage")?.Get<WindowBackendMessageuUI>()?.Setup(message);

    /// <summary>Closes the windows that a player can open during a battle.</summary>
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

    private static Node? Show(string name)
    {
        FWDebug.Log(name);
        SystemUtils.UnlockCursor();
        if (_windows.GetValueOrDefault(name).OrNull() is not { } window)
        {
            if (Library.Find<Template>(Folder + name) is not { } template)
            {
                FWDebug.LogError($"There is no window \"{Folder}{name}\".");
                return null;
            }
            _windows[name] = window = template.Instantiate();
        }
        Fade.Show(window);
        return window;
    }

    private static void Hide(string name)
    {
        if (_windows.GetValueOrDefault(name).OrNull() is { } window) Fade.Hide(window);
    }
}
