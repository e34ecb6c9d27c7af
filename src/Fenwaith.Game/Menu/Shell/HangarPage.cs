namespace Fenwaith.Game;

/// <summary>A page that covers the hangar. When it opens, the frame panels slide out and any other page closes.</summary>
public abstract class HangarPage : ProfilePanel, IHangarOverlay
{
    /// <summary>
    /// Seconds for which a new page doesn't accept all clicks, because they may be meant for what was there before. In the hangar that is
    /// often the Play button, which players find without looking. Measured in game time, which hardly includes the long frame that creates
    /// the page.
    /// </summary>
    private const double ClickDelayFromHangar = 1, ClickDelayFromPage = 0.6;

    private static double _clicksAcceptedAt;

    static HangarPage() => GameHost.Starting += static () => _clicksAcceptedAt = 0;

    public required Animator Slide { get; init; }

    public bool ShowNow { get; private set; }

    /// <summary>
    /// Whether the player has had time to see the newest page. Until then, buttons that immediately spend or change something are disabled.
    /// </summary>
    public static bool AcceptsClicks => Clock.Now >= _clicksAcceptedAt;

    /// <summary>
    /// The swipe that leads back. Null on pages that can't be closed by a swipe, such as the showroom, where dragging turns the item.
    /// </summary>
    protected virtual Swipe? BackSwipe { get; } = new();
    protected virtual SwipeType TypeOfSwipe => SwipeType.Vertical;

    /// <summary>The frame panels that slide out for this page.</summary>
    protected virtual MainMenuPanelsSide Sides => (MainMenuPanelsSide)~0;

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel()
    {
        if (ShowNow) return;
        _clicksAcceptedAt = Clock.Now + (MenuManager.Instance is { IsHangarUncovered: true } ? ClickDelayFromHangar : ClickDelayFromPage);
        MenuManager.Instance?.CloseOtherPages(this);
        Move(isIn: true);
        OnOpened();
        Refresh();
    }

    public void HidePanel()
    {
        if (!ShowNow) return;
        Move(isIn: false);
        OnClosed();
    }

    public virtual void GoBack() => HidePanel();

    /// <summary>Called when the page opens, to adjust the hangar behind it.</summary>
    protected virtual void OnOpened() { }

    /// <summary>Called when the page closes. By default, shows the selected vehicle in the hangar again.</summary>
    protected virtual void OnClosed() => GarageManager.Instance?.SelectTankInMainMenu();

    private void Move(bool isIn)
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
