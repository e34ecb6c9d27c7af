namespace Fenwaith.Game;

/// <summary>Base class for pages that cover the hangar. Opening one closes any other page and hides the panels around the hangar.</summary>
public abstract partial class HangarPage : ProfilePanel, IHangarOverlay
{
    public Animator Slide { get; } = new();
    public bool IsOpen { get; private set; }

    private MainMenu? Menu => field ??= Node.GetAbove<MainMenu>();

    /// <summary>Detects the swipe that closes the page. Null where dragging does something else, such as rotating a vehicle.</summary>
    protected virtual Swipe? BackSwipe { get; } = new();
    protected virtual SwipeType TypeOfSwipe => SwipeType.Vertical;
    protected virtual MainMenuPanelsSide HiddenPanels => HangarFrame.AllSides;

    public void Toggle()
    {
        if (IsOpen) Close();
        else Open();
    }

    public void Open()
    {
        if (IsOpen) return;
        Menu?.OnPageOpening(this);
        SetOpen(isOpen: true);
        OnOpened();
        Refresh();
    }

    public void Close()
    {
        if (!IsOpen) return;
        SetOpen(isOpen: false);
        OnClosed();
    }

    public virtual void GoBack() => Close();

    protected virtual void OnOpened() { }

    /// <summary>Called when the page closes. By default, shows the selected vehicle in the hangar again.</summary>
    protected virtual void OnClosed() => GarageManager.Instance?.Show(HangarView.MainMenu);

    private void SetOpen(bool isOpen)
    {
        IsOpen = isOpen;
        Slide.Set(FramePanel.StateParameter, isOpen ? 1 : 0);
        Menu?.OnPageOpenedOrClosed(Node.Name, HiddenPanels, isOpen);
    }

    public override void OnFrame()
    {
        if (!IsOpen) return;
        base.OnFrame();
        if (BackSwipe?.CheckBackSwipe(TypeOfSwipe) == true) GoBack();
    }
}
