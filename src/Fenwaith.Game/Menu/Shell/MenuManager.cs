namespace Fenwaith.Game;

/// <summary>The main menu: opens it, goes back in it, and quits the game from it.</summary>
public sealed partial class MenuManager : Component, IRegistered
{
    private const double QuitDelaySeconds = 0.5;

    /// <summary>Plays the menu's own sounds, such as the error sound.</summary>
    public required Speaker Sound { get; init; }

    public SidePanels SidePanels { get; } = new();
    public WelcomeAnnouncement Welcome { get; } = new();

    /// <summary>
    /// Whether the Escape key closes the current page. Windows handle the key themselves, so they don't have to turn this off.
    /// </summary>
    public bool EnableBackButton { get; set; } = true;
    public bool IsBanned { get; private set; }

    /// <summary>Whether no page or panel covers the hangar.</summary>
    public bool IsHangarUncovered => FindTopPage() == null && SidePanels.OpenPanel == null;

    public override void OnFrame() => SidePanels.CheckSwipe();

    /// <summary>Shows the four panels around the hangar, and lets the announcer welcome the player.</summary>
    public void ShowMenu()
    {
        HangarFrame.SetVisible(HangarFrame.AllSides, isVisible: true);
        TapPointerController.Instance?.ShowTapPointer();
        RunAfter(Welcome.DelaySeconds, Welcome.Play);
    }

    // ---- back navigation ----

    /// <summary>Closes all other pages and side panels before a page opens.</summary>
    internal void OnPageOpening(HangarPage openingPage)
    {
        ClickDelay.Start(isFromHangar: IsHangarUncovered);
        foreach (var page in Registry<IHangarOverlay>.All)
            if (page != openingPage && page.ShowNow) page.HidePanel();
        SidePanels.Close();
    }

    /// <summary>Makes space for a page that has opened, or shows the panels around the hangar again after it has closed.</summary>
    internal static void OnPageToggled(HangarPage page, MainMenuPanelsSide hiddenPanels)
    {
        HangarFrame.SetVisible(hiddenPanels, isVisible: !page.ShowNow);
        if (!page.ShowNow) TapPointerController.Instance?.CheckBackPointer(page.Node.Name);
    }

    /// <summary>Closes the topmost page or panel. If none is open, asks whether to quit the game.</summary>
    public void HidePanels()
    {
        if (IsBanned) App.Quit();
        if (!EnableBackButton) return;
        if (FindTopPage() is { } page) page.GoBack();
        else if (SidePanels.OpenPanel != null) SidePanels.GoBack();
        else if (AppConstant.UserEraSelector) EraSelectorController.Instance?.ShowEraPanel(); // Escape on that page asks whether to quit
        else ShowQuit();
    }

    private static IHangarOverlay? FindTopPage()
    {
        var pages = Registry<IHangarOverlay>.All;
        for (var i = pages.Length - 1; i >= 0; i--)
            if (pages[i].ShowNow) return pages[i];
        return null;
    }

    // ---- quitting ----

    public void ShowQuit() => WindowManager.ShowWindowSystemMessage()?.ShowQuitPanel();

    /// <summary>Backs up the account, notifies the other players, and quits the game.</summary>
    public void QuitGame()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.Profiles.Backup();
        ChatManager.Instance?.Call(LobbyCalls.SendILeftFromApp, UserSettings.Instance.PlayerName);
        QuitApp();
    }

    public void QuitApp() => RunAfter(QuitDelaySeconds, App.Quit);

    /// <summary>Called when the server has banned this account. The next press of the Escape key then quits the game.</summary>
    public void SetAsBan() => IsBanned = true;
}
