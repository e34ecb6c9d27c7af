namespace Fenwaith.Game;

/// <summary>The side panels that slide in over the hangar. At most one is open at a time.</summary>
public sealed class SidePanels
{
    private readonly Swipe _swipe = new();

    /// <summary>The panel that is open, or null if there is none.</summary>
    public PanelState? OpenPanel { get; private set; }

    /// <summary>Opens a panel, or closes it if it is already open. Any other panel or page is closed.</summary>
    public void Toggle(string panelName)
    {
        if (PanelState.All.FirstOrDefault(panel => panel.PanelName == panelName) is not { } panel) return;
        if (Scenes.Find(panelName) is not { } node) return;
        var previousPanel = OpenPanel;
        Close();
        if (previousPanel != panel) Open(panel, node);
    }

    private void Open(PanelState panel, Node node)
    {
        foreach (var page in Registry<IHangarOverlay>.All) page.HidePanel();
        OpenPanel = panel;
        node.Get<Animator>()?.Play(panel.AnimationName);
        HangarFrame.SetVisible(panel.HiddenPanels, isVisible: false);
        GarageManager.Instance?.ShowBesidePanel();
        switch (panel.Kind)
        {
            case PanelKind.Account:
                AccountPanelController.Instance?.ShowOverview();
                AudioController.Instance?.Play(Announcement.AccountManagement);
                break;
            case PanelKind.Options:
                AudioController.Instance?.Play(Announcement.Options);
                break;
        }
    }

    public void Close()
    {
        if (OpenPanel is not { } panel) return;
        OpenPanel = null;
        if (Scenes.Find(panel.PanelName) is not { } node) return;
        node.Get<Animator>()?.Play(panel.ClosingAnimationName);
        HangarFrame.SetVisible(panel.HiddenPanels, isVisible: true);
        GarageManager.Instance?.SelectTankInMainMenu();
        TapPointerController.Instance?.CheckBackPointer(panel.PanelName);
    }

    /// <summary>
    /// Goes back one step. If a form of the account page is open, returns to the list of settings; otherwise closes the panel.
    /// </summary>
    public void GoBack()
    {
        if (OpenPanel?.Kind == PanelKind.Account && AccountPanelController.Instance is { IsFormOpen: true } accountPage)
            accountPage.SetLoginInfoMenu();
        else Close();
    }

    /// <summary>Goes back if the player has just made the swipe that closes the open panel. Call this in every frame.</summary>
    public void CheckSwipe()
    {
        if (_swipe.CheckBackSwipe(OpenPanel?.TypeOfSwipe ?? SwipeType.Vertical)) GoBack();
    }
}
