namespace Fenwaith.Game;

/// <summary>The main menu, with the pages and side panels that cover the hangar. Escape closes them one by one.</summary>
public class MainMenu : Component, IRegistered
{
    private const double QuitDelaySeconds = 0.5; // time for the last messages to the server and to other players

    private readonly OpenPages _pages;

    public MainMenu()
    {
        _pages = new(SidePanels);
        SidePanels.Moved += OnSidePanelMoved;
    }

    public required Speaker Sound { get; init; }
    public SidePanels SidePanels { get; } = new();
    public WelcomeAnnouncement Welcome { get; } = new();

    /// <summary>Whether the Escape key closes the current page. Windows handle the key themselves.</summary>
    public bool IsBackEnabled { get; set; } = true;

    /// <summary>Whether the server has banned this account. The Escape key then quits the game.</summary>
    public bool IsBanned { get; private set; }
    public bool IsHangarUncovered => _pages.AreAllClosed;

    public override void OnFrame() => SidePanels.CheckSwipe();

    /// <summary>Shows the four panels around the hangar, and lets the announcer welcome the player.</summary>
    public void ShowMenu()
    {
        HangarFrame.SetVisible(HangarFrame.AllSides, isVisible: true);
        TapPointerController.Instance?.ShowNextStep();
        RunAfter(Welcome.DelaySeconds, Welcome.Play);
    }

    private void OnSidePanelMoved(PanelState panel, bool isOpen)
    {
        GarageManager.Instance?.Show(isOpen ? HangarView.BesidePanel : HangarView.MainMenu);
        OnPageOpenedOrClosed(panel.PanelName, panel.HiddenPanels, isOpen);
    }

    /// <summary>Makes room for a page or side panel that has opened, or shows the panels around the hangar again.</summary>
    internal void OnPageOpenedOrClosed(string pageName, MainMenuPanelsSide hiddenPanels, bool isOpen)
    {
        HangarFrame.SetVisible(hiddenPanels, isVisible: !isOpen);
        if (!isOpen) TapPointerController.Instance?.OnPageClosed(pageName);
    }

    internal void OnPageOpening(HangarPage page)
    {
        ClickDelay.Start(isFromHangar: IsHangarUncovered);
        _pages.CloseOthers(page);
    }

    /// <summary>Closes the topmost page or panel. If none is open, asks whether to quit the game.</summary>
    public void GoBack()
    {
        if (IsBanned)
        {
            App.Quit();
            return;
        }
        if (!IsBackEnabled || _pages.TryGoBack()) return;
        // If there is a page for choosing an era, it opens first. Pressing Escape there asks whether to quit.
        if (AppSettings.Current.HasEraSelector) EraSelectorController.Instance?.OpenOrSkip();
        else ShowQuit();
    }

    public void ShowQuit() => MenuMessageWindow.Open()?.Show(SystemMessages.Quit, GameExit.Quit);

    public void QuitApp() => RunAfter(QuitDelaySeconds, App.Quit);

    public void OnBanned() => IsBanned = true;
}
