namespace Fenwaith.Game;

/// <summary>Direction of the swipe that closes a panel: horizontal means to the right, vertical means down.</summary>
public enum SwipeType { Horizontal, Vertical }

public enum PanelKind { Account, Options }

/// <summary>A side panel that slides in over the hangar.</summary>
/// <param name="AnimationName">Name of the animation that opens the panel. The one that closes it has " 0" appended to its name.</param>
/// <param name="HiddenPanels">The panels around the hangar that are hidden while this panel is open.</param>
public sealed record PanelState(
    string PanelName, PanelKind Kind, MainMenuPanelsSide HiddenPanels, SwipeType TypeOfSwipe, string AnimationName)
{
    private const MainMenuPanelsSide AllSides = (MainMenuPanelsSide)~0;

    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        new(AccountPanelName,          PanelKind.Account,      AllSides,     SwipeType.Vertical,   "AccountAnim"),
        new(OptionsPanelName,          PanelKind.Options,      AllSides,     SwipeType.Vertical,   "OptionsPanelAnim"),
    ];

    /// <summary>Opens or closes the panel. At the same time, moves the panels around the hangar and the camera.</summary>
    internal void Move(Node panelNode, bool isOpen)
    {
        panelNode.Get<Animator>()?.Play(isOpen ? AnimationName : AnimationName + " 0");
        MenuManager.Instance?.ShowFramePanels(HiddenPanels, isVisible: !isOpen);
        if (isOpen) GarageManager.Instance?.ShowBesidePanel();
        else
        {
            GarageManager.Instance?.SelectTankInMainMenu();
            TapPointerController.Instance?.CheckBackPointer(PanelName);
        }
    }
}
