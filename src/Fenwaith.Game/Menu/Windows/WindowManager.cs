namespace Fenwaith.Game;

/// <summary>Shows the game's windows, each made when a scene first needs it.</summary>
public static class WindowManager
{
    private const string Folder = "DynaUI/Windows/";

    private static readonly Dictionary<string, Node> _windows = [];

    static WindowManager() => GameHost.Fresh += _windows.Clear;

    /// <summary>Whether a window lies over the battle.</summary>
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

    /// <summary>Over a battle, whose controls rest meanwhile.</summary>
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

    public static void ShowWindowConfirmQuitGame() => Show("WindowConfirmQuitGame")?.Get<WindowConfirmQuitGame>()?.SayWhy();
    public static void HideWindowConfirmQuitGame() => Hide("WindowConfirmQuitGame");

    public static void ShowWindowGameReconnect() => Show("WindowGameReconnect")?.Get<WindowGameReconnect>()?.Reset();
    public static void HideWindowGameReconnect() => Hide("WindowGameReconnect");

    public static void ShowWindowOnDiconnect() => Show("WindowOnDisconnect");
    public static void HideWindowOnDiconnect() => Hide("WindowOnDisconnect");

    /// <summary>The window's button then leads to the results.</summary>
    public static void ShowWindowOnDiconnectGoToGameResults() =>
        Show("WindowOnDisconnect")?.Get<WindowOnDisconnect>()?.ActivateGoToGameResults();

    /// <summary>
    /// The menu's message window; the caller then says what it is about.
    /// Only where the shop is, in the menu and after a battle. Answers from the server also come elsewhere, but in a battle the vehicle
    /// would stand still below it, and on the way there nobody could read it.
    /// </summary>
    public static WindowsSystemMessagesuUI? ShowWindowSystemMessage() =>
        ShopPanelController.Instance == null ? null : Show("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    /// <summary>What the player has just bought or earned; the caller says what it is.</summary>
    public static PanelCoinsPurchasedDynauUI? ShowPanelItemsPurchased() => Show("PanelItemsPurchased")?.Get<PanelCoinsPurchasedDynauUI>();

    public static ReallyBanWindow? ShowReallyBanWindow() => Show("ReallyBanWindow")?.Get<ReallyBanWindow>();
    public static void HideReallyBanWindow() => Hide("ReallyBanWindow");

    public static void ShowPanelLogin() => Show("PanelLogin");
    public static void ShowWindowTutorialEnd() => Show("WindowTutorialEnd");
    public static void ShowWindowVoice() => Show("WindowVoiceOverLngSel");
    public static void ShowWindowNewsBonus() => Show("WindowNews");
    public static void ShowWindowBackendMessage(BackendMessageDto message) =>
        Show("WindowBackendMessage")?.Get<WindowBackendMessageuUI>()?.Setup(message);

    /// <summary>Those that a player may have opened over a battle.</summary>
    public static void HideWindowsOfPlayer()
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
        if (_windows.GetValueOrDefault(name).OrNone() is not { } window)
        {
            if (Library.Find<Template>(Folder + name) is not { } template)
            {
                FWDebug.LogError($"There is no window \"{Folder}{name}\".");
                return null;
            }
            _windows[name] = window = template.Make();
        }
        Fade.Show(window);
        return window;
    }

    private static void Hide(string name)
    {
        if (_windows.GetValueOrDefault(name).OrNone() is { } window) Fade.Hide(window);
    }
}
