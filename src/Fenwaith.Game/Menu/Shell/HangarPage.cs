namespace Fenwaith.Game;

/// <summary>Base class for pages that cover the hangar. Opening one closes any other page and hides the panels around the hangar.</summary>
public abstract class HangarPage : ProfilePanel, IHangarOverlay
{
    /// <summary>
    /// Seconds until buttons that spend something are enabled on a page opened from the hangar. The player may have been about to click the
    /// Play button.
    /// </summary>
    private const double HangarClickDelaySeconds = 1;

    /// <summary>Seconds until buttons that spend something are enabled on a page opened from another page.</summary>
    private const double PageClickDelaySeconds = 0.6;

    private static double _clickDelayEndTime;

    static HangarPage() => GameHost.GameStarting += static () => _clickDelayEndTime = 0;

    public required Animator Slide { get; init; }

    public bool ShowNow { get; private set; }

    /// <summary>
    /// Whether buttons that immediately spend or change something may be used. They are disabled for a moment after a page opens, because a
    /// click may have been meant for something on the previous page.
    /// </summary>
    public static bool AcceptsClicks => Clock.Now >= _clickDelayEndTime;

    /// <summary>
    /// Detects the swipe that closes the page. Null for pages that can't be closed by a swipe, such as the showroom, where dragging rotates
    /// the item on display.
    /// </summary>
    protected virtual Swipe? BackSwipe { get; } = new();
    protected virtual SwipeType TypeOfSwipe => SwipeType.Vertical;

    /// <summary>The panels around the hangar that are hidden while this page is open.</summary>
    protected virtual MainMenuPanelsSide HiddenPanels => HangarFrame.AllSides;

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel()
    {
        if (ShowNow) return;
        // Uses game time, so that a long frame while the page is created doesn't use up the delay.
        var isFromHangar = MenuManager.Instance is { IsHangarUncovered: true };
        _clickDelayEndTime = Clock.Now + (isFromHangar ? HangarClickDelaySeconds : PageClickDelaySeconds);
        MenuManager.Instance?.CloseOtherPages(this);
        SetOpen(isOpen: true);
        OnOpened();
        Refresh();
    }

    public void HidePanel()
    {
        if (!ShowNow) return;
        SetOpen(isOpen: false);
        OnClosed();
    }

    public virtual void GoBack() => HidePanel();

    /// <summary>Called when the page opens, to adjust the hangar behind it.</summary>
    protected virtual void OnOpened() { }

    /// <summary>Called when the page closes. By default, shows the selected vehicle in the hangar again.</summary>
    protected virtual void OnClosed() => GarageManager.Instance?.SelectTankInMainMenu();

    private void SetOpen(bool isOpen)
    {
        ShowNow = isOpen;
        Slide.Set(FramePanel.STATE_NAME, isOpen ? 1 : 0);
        HangarFrame.SetVisible(HiddenPanels, isVisible: !isOpen);
        if (!isOpen) TapPointerController.Instance?.CheckBackPointer(Node.Name);
    }

    public override void OnFrame()
    {
        if (!ShowNow) return;
        base.OnFrame();
        if (BackSwipe?.CheckSwipe() is not { } swipe) return;
        var isBackSwipe = TypeOfSwipe == SwipeType.Horizontal ? swipe.X > 0 : swipe.Y < 0 || BackSwipe.IsDiagonal && swipe.X > 0;
        if (isBackSwipe) GoBack();
    }
}
