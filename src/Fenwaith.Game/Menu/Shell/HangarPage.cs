namespace Fenwaith.Game;

/// <summary>Base class for pages that cover the hangar. Opening one closes any other page and hides the panels around the hangar.</summary>
public abstract class HangarPage : ProfilePanel, IHangarOverlay
{
    /// <summary>
    /// When a page opens over the hangar, its buttons that spend something are disabled for this many seconds. The player may have been
    /// about to click the Play button.
    /// </summary>
    private const double ClickDelayFromHangar = 1;

    /// <summary>When a page replaces another one, its buttons that spend something are disabled for this many seconds.</summary>
    private const double ClickDelayFromPage = 0.6;

    private static double _clicksAcceptedAt;

    static HangarPage() => GameHost.Starting += static () => _clicksAcceptedAt = 0;

    public required Animator Slide { get; init; }

    public bool ShowNow { get; private set; }

    /// <summary>
    /// Whether buttons that immediately spend or change something may be used. They are disabled for a moment after a page opens, because a
    /// click may have been meant for something on the previous page.
    /// </summary>
    public static bool AcceptsClicks => Clock.Now >= _clicksAcceptedAt;

    /// <summary>
    /// Detects the swipe that closes the page. Null for pages that can't be closed by a swipe, such as the showroom, where dragging rotates
    /// the item on display.
    /// </summary>
    protected virtual Swipe? BackSwipe { get; } = new();
    protected virtual SwipeType TypeOfSwipe => SwipeType.Vertical;

    /// <summary>The panels around the hangar that are hidden while this page is open.</summary>
    protected virtual MainMenuPanelsSide Sides => (MainMenuPanelsSide)~0;

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel()
    {
        if (ShowNow) return;
        // The delay is in game time, because that hardly advances during the long frame in which the page is created.
        var isFromHangar = MenuManager.Instance is { IsHangarUncovered: true };
        _clicksAcceptedAt = Clock.Now + (isFromHangar ? ClickDelayFromHangar : ClickDelayFromPage);
        MenuManager.Instance?.CloseOtherPages(this);
        SetOpen(isIn: true);
        OnOpened();
        Refresh();
    }

    public void HidePanel()
    {
        if (!ShowNow) return;
        SetOpen(isIn: false);
        OnClosed();
    }

    public virtual void GoBack() => HidePanel();

    /// <summary>Called when the page opens, to adjust the hangar behind it.</summary>
    protected virtual void OnOpened() { }

    /// <summary>Called when the page closes. By default, shows the selected vehicle in the hangar again.</summary>
    protected virtual void OnClosed() => GarageManager.Instance?.SelectTankInMainMenu();

    private void SetOpen(bool isIn)
    {
        ShowNow = isIn;
        Slide.Set(FramePanel.STATE_NAME, isIn ? 1 : 0);
        MenuManager.Instance?.ShowFramePanels(Sides, isOn: !isIn);
        if (!isIn) TapPointerController.Instance?.CheckBackPointer(Node.Name);
    }

    public override void Frame()
    {
        if (!ShowNow) return;
        base.Frame();
        if (BackSwipe?.CheckSwipe() is not { } stroke) return;
        var leadsBack = TypeOfSwipe == SwipeType.Horizontal ? stroke.X > 0 : stroke.Y < 0 || BackSwipe.IsSlanting && stroke.X > 0;
        if (leadsBack) GoBack();
    }
}
