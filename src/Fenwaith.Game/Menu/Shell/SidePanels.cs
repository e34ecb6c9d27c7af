namespace Fenwaith.Game;

/// <summary>The side panels that slide in over the hangar. At most one is open at a time.</summary>
public sealed class SidePanels
{
    private readonly Swipe _swipe = new();

    public PanelState? OpenPanel { get; private set; }
    public event Action<PanelState, bool>? Moved; // passes true if the panel opens, and false if it closes

    private Node? OpenNode => OpenPanel == null ? null : Scenes.Find(OpenPanel.PanelName);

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
        foreach (var page in Registry<IHangarOverlay>.All) page.Close();
        OpenPanel = panel;
        node.Get<Animator>()?.Play(panel.AnimationName);
        Moved?.Invoke(panel, true);
        node.Get<ISidePanel>()?.OnOpened();
    }

    public void Close()
    {
        if (OpenPanel is not { } panel) return;
        var node = OpenNode;
        OpenPanel = null;
        if (node == null) return;
        node.Get<Animator>()?.Play(panel.ClosingAnimationName);
        Moved?.Invoke(panel, false);
    }

    /// <summary>Returns to the first view of the open panel, or closes the panel if that view is already shown.</summary>
    public void GoBack()
    {
        if (OpenNode?.Get<ISidePanel>()?.TryGoBack() != true) Close();
    }

    /// <summary>Goes back if the player has just made the swipe that closes the panel. Call this every frame.</summary>
    public void CheckSwipe()
    {
        if (_swipe.CheckBackSwipe(OpenPanel?.TypeOfSwipe ?? SwipeType.Vertical)) GoBack();
    }
}

public interface ISidePanel
{
    void OnOpened();

    /// <summary>Returns to the panel's first view.</summary>
    /// <returns>False if that view is already shown, so that the panel closes.</returns>
    bool TryGoBack() => false;
}

/// <summary>Direction of the swipe that closes a panel: horizontal means to the right, vertical means down.</summary>
public enum SwipeType { Horizontal, Vertical }

/// <summary>Describes one of the side panels.</summary>
/// <param name="HiddenPanels">The panels around the hangar that are hidden while this one is open.</param>
/// <param name="TypeOfSwipe">The swipe that closes the panel.</param>
public sealed record PanelState(
    string PanelName, MainMenuPanelsSide HiddenPanels, SwipeType TypeOfSwipe, string AnimationName)
{
    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        new(AccountPanelName, HangarFrame.AllSides, SwipeType.Vertical, "AccountAnim"),
        new(OptionsPanelName, HangarFrame.AllSides, SwipeType.Vertical, "OptionsPanelAnim"),
    ];

    public string ClosingAnimationName { get; } = AnimationName + " 0";
}
