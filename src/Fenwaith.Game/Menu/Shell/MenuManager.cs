namespace Fenwaith.Game;

/// <summary>
/// Manages the main menu: pages and side panels over the hangar, the frame panels that make room for them, and back navigation. At most one
/// side panel is open at a time. Links out of the game are in MenuManager.Links.cs.
/// </summary>
public sealed partial class MenuManager : Component, IRegistered
{
    private const double SecondsToQuit = 0.5, SecondsToWelcome = 1, SecondsToFirstWelcome = 2;
    private const string NegativeSound = "Audio/DynaUI/negative", CashSound = "Audio/DynaUI/cash_reg", SignalSound = "SOUNDS/SignalNote";

    private readonly Swipe _swipe = new();

    public static MenuManager? Instance => Registry<MenuManager>.Newest;

    /// <summary>Plays the menu's own sounds, such as the error sound.</summary>
    public required Speaker Sound { get; init; }

    /// <summary>The side panel that is open; null if none is.</summary>
    public PanelState? CurrentPanel { get; private set; }

    /// <summary>Whether Escape leads back. Windows needn't turn this off, because they handle the key themselves.</summary>
    public bool EnableBackButton { get; set; } = true;
    public bool IsBanned { get; private set; }

    /// <summary>Whether the announcer may still greet the player. That happens once per session, not after each battle.</summary>
    public bool CanPlayWelcome { get; set; } = true;

    /// <summary>Whether the player has just chosen a voice. The greeting is then delayed, because the voice is still speaking.</summary>
    public bool FirstStart { get; set; }

    // ---- side panels ----

    public bool IsPanelShowNow(string panelName) => CurrentPanel?.PanelName == panelName;

    /// <summary>Opens a side panel, replacing another open one, or closes it if it is open.</summary>
    public void PlayAnimation(string panelName)
    {
        if (PanelState.All.FirstOrDefault(row => row.PanelName == panelName) is not { } row) return;
        if (Scenes.Find(panelName) is not { } panel) return;
        var open = CurrentPanel;
        CurrentPanel = null;
        if (open != null && Scenes.Find(open.PanelName) is { } before) open.Move(before, isIn: false);
        if (open == row) return;
        foreach (var page in Registry<IHangarOverlay>.All) page.HidePanel();
        CurrentPanel = row;
        row.Move(panel, isIn: true);
        if (row.Kind == PanelKind.Account)
        {
            AccountPanelController.Instance?.SetLoginInfoMenu();
            AudioController.Instance?.PlayAccountManagement();
        }
        if (row.Kind == PanelKind.Options) AudioController.Instance?.PlayOptions();
    }

    /// <summary>Closes everything else that is open over the hangar.</summary>
    internal void CloseOtherPages(IHangarOverlay next)
    {
        foreach (var page in Registry<IHangarOverlay>.All)
            if (page != next && page.ShowNow) page.HidePanel();
        if (CurrentPanel is { } open) PlayAnimation(open.PanelName);
    }

    internal void ShowFramePanels(MainMenuPanelsSide sides, bool isOn)
    {
        Show(MainMenuPanelsSide.Top, TopPanelController.Instance);
        Show(MainMenuPanelsSide.Bottom, BottomPanelController.Instance);
        Show(MainMenuPanelsSide.Right, RightPanelController.Instance);
        Show(MainMenuPanelsSide.Left, LeftPanelController.Instance);

        void Show(MainMenuPanelsSide side, FramePanel? panel)
        {
            if (!sides.HasFlag(side)) return;
            if (isOn) panel?.ShowPanel();
            else panel?.HidePanel();
        }
    }

    /// <summary>Slides in the four frame panels and lets the announcer greet the player.</summary>
    public void ShowMenu()
    {
        ShowFramePanels((MainMenuPanelsSide)~0, isOn: true);
        TapPointerController.Instance?.ShowTapPointer();
        After(FirstStart ? SecondsToFirstWelcome : SecondsToWelcome, () =>
        {
            if (CanPlayWelcome) AudioController.Instance?.PlayWelcome();
            CanPlayWelcome = false;
        });
    }

    public void RefreshScreen()
    {
        TopPanelController.Instance?.Refresh();
        RightPanelController.Instance?.Refresh();
        BottomPanelController.Instance?.Refresh();
        LeftPanelController.Instance?.Refresh();
    }

    // ---- the way back ----

    public override void Frame()
    {
        var swipe = _swipe.CheckSwipe();
        if (CurrentPanel is not { } open) return;
        var leadsBack = open.TypeOfSwipe == SwipeType.Horizontal ? swipe.X > 0 : swipe.Y < 0;
        if (leadsBack) GoBackInPanel();
    }

    /// <summary>
    /// Goes back one step in the open side panel. If the player is changing something in the account, this leads to the account's list.
    /// </summary>
    public void GoBackInPanel()
    {
        if (CurrentPanel is not { } open) return;
        if (open.Kind == PanelKind.Account && AccountPanelController.Instance is { IsEditing: true } account) account.SetLoginInfoMenu();
        else PlayAnimation(open.PanelName);
    }

    /// <summary>Closes the topmost page or panel. If none is open, asks whether to quit.</summary>
    public void HidePanels()
    {
        if (IsBanned) App.Quit();
        if (!EnableBackButton) return;
        for (var i = Registry<IHangarOverlay>.All.Length - 1; i >= 0; i--)
        {
            if (Registry<IHangarOverlay>.All[i] is not { ShowNow: true } page) continue;
            page.GoBack();
            return;
        }
        if (CurrentPanel != null) GoBackInPanel();
        else if (AppConstant.UserEraSelector) EraSelectorController.Instance?.ShowEraPanel(); // going back from there asks whether to quit
        else ShowQuit();
    }

    public void HideSelectedEraPanel()
    {
        EraSelectorController.Instance?.HidePanel();
        ShowMenu();
    }

    /// <summary>Whether no page or panel covers the hangar.</summary>
    public bool IsHangarUncovered
    {
        get
        {
            foreach (var page in Registry<IHangarOverlay>.All)
                if (page.ShowNow) return false;
            return CurrentPanel == null;
        }
    }

    public void ShowQuit() => WindowManager.ShowWindowSystemMessage()?.ShowQuitPanel();

    /// <summary>Quits the game after saving the account and telling the other players.</summary>
    public void QuitGame()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.BackupAccount();
        ChatManager.Instance?.Call(LobbyCalls.SendILeftFromApp, UserSettings.Instance.PlayerName);
        QuitApp();
    }

    public void QuitApp() => After(SecondsToQuit, App.Quit);

    /// <summary>Called when the server has banned this account. The next step back then closes the game.</summary>
    public void SetAsBan() => IsBanned = true;

    // ---- highlights ----

    public void PlayGoldIndicator() => GoldIndicatorController.Highlight(isLit: true);
    public void StopGoldIndicator() => GoldIndicatorController.Highlight(isLit: false);

    // ---- sounds ----

    public void PlayAudioNegative() => Play(NegativeSound);
    public void PlayAudioCashRegen() => Play(CashSound);
    public void PlayAudioSignal() => Play(SignalSound);

    private void Play(string path)
    {
        if (Library.Find<Sound>(path) is { } sound) Sound.PlayOnce(sound);
    }
}
