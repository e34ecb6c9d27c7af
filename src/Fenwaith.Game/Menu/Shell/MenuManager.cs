namespace Fenwaith.Game;

/// <summary>
/// The main menu: what is open over the hangar, what gives way to it, and the way back. At most one side panel is open at a time. The
/// links to the outside are in MenuManager.Links.cs.
/// </summary>
public sealed partial class MenuManager : Component, IKnown
{
    private const double SecondsToQuit = 0.5, SecondsToWelcome = 1, SecondsToFirstWelcome = 2;
    private const string NegativeSound = "Audio/DynaUI/negative", CashSound = "Audio/DynaUI/cash_reg", SignalSound = "SOUNDS/SignalNote";

    private readonly Swipe _swipe = new();

    public static MenuManager? Instance => Known<MenuManager>.One;

    /// <summary>Plays the menu's own signals.</summary>
    public required Speaker Sound { get; init; }

    /// <summary>The side panel that is open.</summary>
    public PanelState? CurrentPanel { get; private set; }

    /// <summary>Escape leads back. Windows need not switch it off: they keep the key to themselves.</summary>
    public bool EnableBackButton { get; set; } = true;
    public bool IsBanned { get; private set; }

    /// <summary>The announcer greets once a run, not after each battle.</summary>
    public bool CanPlayWelcome { get; set; } = true;

    /// <summary>The player has just chosen a voice, which still speaks.</summary>
    public bool FirstStart { get; set; }

    // ---- side panels ----

    public bool IsPanelShowNow(string panelName) => CurrentPanel?.PanelName == panelName;

    /// <summary>Opens a side panel, in place of another one that is open, or closes it.</summary>
    public void PlayAnimation(string panelName)
    {
        if (PanelState.All.FirstOrDefault(row => row.PanelName == panelName) is not { } row) return;
        if (Scenes.Find(panelName) is not { } panel) return;
        var open = CurrentPanel;
        CurrentPanel = null;
        if (open != null && Scenes.Find(open.PanelName) is { } before) open.Move(before, isIn: false);
        if (open == row) return;
        foreach (var page in Known<IOverHangar>.All) page.HidePanel();
        CurrentPanel = row;
        row.Move(panel, isIn: true);
        if (row.Kind == PanelKind.Account)
        {
            AccountPanelController.Instance?.SetLoginInfoMenu();
            AudioController.Instance?.PlayAccountManagement();
        }
        if (row.Kind == PanelKind.Options) AudioController.Instance?.PlayOptions();
    }

    /// <summary>Closes whatever else is open over the hangar.</summary>
    internal void MakeRoomFor(IOverHangar next)
    {
        foreach (var page in Known<IOverHangar>.All)
            if (page != next && page.ShowNow) page.HidePanel();
        if (CurrentPanel is { } open) PlayAnimation(open.PanelName);
    }

    internal void ShowSides(MainMenuPanelsSide sides, bool isOn)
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

    /// <summary>The four frame panels slide in, and the announcer says hello.</summary>
    public void ShowMenu()
    {
        ShowSides((MainMenuPanelsSide)~0, isOn: true);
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
        var swipe = _swipe.Take();
        if (CurrentPanel is not { } open) return;
        var leadsBack = open.TypeOfSwipe == SwipeType.Horizontal ? swipe.X > 0 : swipe.Y < 0;
        if (leadsBack) LeavePanel();
    }

    /// <summary>One step back from the side panel that is open: what is changed in the account leads to its list first.</summary>
    public void LeavePanel()
    {
        if (CurrentPanel is not { } open) return;
        if (open.Kind == PanelKind.Account && AccountPanelController.Instance is { IsChanging: true } account) account.SetLoginInfoMenu();
        else PlayAnimation(open.PanelName);
    }

    /// <summary>Closes the topmost thing that is open; with nothing open it asks whether to quit.</summary>
    public void HidePanels()
    {
        if (IsBanned) App.Quit();
        if (!EnableBackButton) return;
        for (var i = Known<IOverHangar>.All.Length - 1; i >= 0; i--)
        {
            if (Known<IOverHangar>.All[i] is not { ShowNow: true } page) continue;
            page.GoBack();
            return;
        }
        if (CurrentPanel != null) LeavePanel();
        else if (AppConstant.UserEraSelector) EraSelectorController.Instance?.ShowEraPanel(); // the last question is behind it
        else ShowQuit();
    }

    public void HideSelectedEraPanel()
    {
        EraSelectorController.Instance?.HidePanel();
        ShowMenu();
    }

    /// <summary>Nothing lies over the hangar.</summary>
    public bool IsHangarFree
    {
        get
        {
            foreach (var page in Known<IOverHangar>.All)
                if (page.ShowNow) return false;
            return CurrentPanel == null;
        }
    }

    public void ShowQuit() => WindowManager.ShowWindowSystemMessage()?.ShowQuitPanel();

    /// <summary>Leaves the game, with everything saved and the others told.</summary>
    public void QuitGame()
    {
        if (BackEndManager.IsReady) BackEndManager.Instance?.BackupAccount();
        ChatManager.Instance?.Call(LobbyCalls.SendILeftFromApp, UserSettings.Instance.PlayerName);
        QuitApp();
    }

    public void QuitApp() => After(SecondsToQuit, App.Quit);

    /// <summary>The server has banned this account: the next step back leads out.</summary>
    public void SetAsBan() => IsBanned = true;

    // ---- what the player has to look at ----

    public void PlayGoldIndicator() => GoldIndicatorController.LightAll(isLit: true);
    public void StopGoldIndicator() => GoldIndicatorController.LightAll(isLit: false);

    // ---- sounds ----

    public void PlayAudioNegative() => Play(NegativeSound);
    public void PlayAudioCashRegen() => Play(CashSound);
    public void PlayAudioSignal() => Play(SignalSound);

    private void Play(string path)
    {
        if (Library.Find<Sound>(path) is { } sound) Sound.PlayOnce(sound);
    }
}
