namespace Fenwaith.Game;

/// <summary>A page of its own over the hangar. Frame panels give way to it, and so does whatever else is open.</summary>
public abstract class HangarPage : ProfilePanel, IOverHangar
{
    /// <summary>
    /// So long a click may still be meant for what lay there before the page.
    /// In the hangar that is often Play, which the hand finds without the eye.
    /// Game time, in which the long frame that builds a page counts little: nobody has seen it yet.
    /// </summary>
    private const double SecondsAfterHangar = 1, SecondsAfterPage = 0.6;

    private static double _seenAt;

    static HangarPage() => GameHost.Fresh += static () => _seenAt = 0;

    public required Motions Slide { get; init; }

    public bool ShowNow { get; private set; }

    /// <summary>Whether the player can have seen the page that came last. What costs or changes something at once waits for that.</summary>
    public static bool IsSeen => Clock.Now >= _seenAt;

    /// <summary>The stroke of a finger that leads back. None where fingers turn what is shown.</summary>
    protected virtual Swipe? Stroke { get; } = new();
    protected virtual SwipeType TypeOfSwipe => SwipeType.Vertical;

    /// <summary>The frame panels that give way.</summary>
    protected virtual MainMenuPanelsSide Sides => (MainMenuPanelsSide)~0;

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel()
    {
        if (ShowNow) return;
        _seenAt = Clock.Now + (MenuManager.Instance is { IsHangarFree: true } ? SecondsAfterHangar : SecondsAfterPage);
        MenuManager.Instance?.MakeRoomFor(this);
        Move(isIn: true);
        Came();
        Refresh();
    }

    public void HidePanel()
    {
        if (!ShowNow) return;
        Move(isIn: false);
        Went();
    }

    public virtual void GoBack() => HidePanel();

    /// <summary>The page is there; the hangar behind it shows what belongs to it.</summary>
    protected virtual void Came() { }

    /// <summary>The hangar is the player's again.</summary>
    protected virtual void Went() => GarageManager.Instance?.SelectTankInMainMenu();

    private void Move(bool isIn)
    {
        ShowNow = isIn;
        Slide.Set(FramePanel.STATE_NAME, isIn ? 1 : 0);
        MenuManager.Instance?.ShowSides(Sides, isOn: !isIn);
        if (!isIn) TapPointerController.Instance?.CheckBackPointer(Node.Name);
    }

    public override void Frame()
    {
        if (!ShowNow) return;
        base.Frame();
        if (Stroke?.Take() is not { } stroke) return;
        var leadsBack = TypeOfSwipe == SwipeType.Horizontal ? stroke.X > 0 : stroke.Y < 0 || Stroke.IsSlanting && stroke.X > 0;
        if (leadsBack) GoBack();
    }
}
