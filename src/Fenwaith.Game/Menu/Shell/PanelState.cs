namespace Fenwaith.Game;

/// <summary>Direction of the swipe that closes a panel: to the right, or downwards.</summary>
public enum SwipeType { Horizontal, Vertical }

public enum PanelKind { Account, Options }

/// <summary>A side panel that slides in over the hangar.</summary>
/// <param name="Animation">Name of the animation that opens the panel. With " 0" appended, it closes it.</param>
/// <param name="Sides">The frame panels that make room for it.</param>
public sealed record PanelState(string PanelName, PanelKind Kind, MainMenuPanelsSide Sides, SwipeType TypeOfSwipe, string Animation)
{
    private const MainMenuPanelsSide AllSides = (MainMenuPanelsSide)~0;

    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        //  panel                      kind                    gives way  closed by             motion
        new(AccountPanelName,          PanelKind.Account,      AllSides,     SwipeType.Vertical,   "AccountAnim"),
        new(OptionsPanelName,          PanelKind.Options,      AllSides,     SwipeType.Vertical,   "OptionsPanelAnim"),
    ];

    /// <summary>
    /// Opens or closes the panel. The frame panels and the camera start at the same moment, so that everything moves together.
    /// </summary>
    internal void Move(Node panel, bool isIn)
    {
        panel.Get<Animator>()?.Play(isIn ? Animation : Animation + " 0");
        MenuManager.Instance?.ShowFramePanels(Sides, isOn: !isIn);
        if (isIn) GarageManager.Instance?.ShowBesidePanel();
        else
        {
            GarageManager.Instance?.SelectTankInMainMenu();
            TapPointerController.Instance?.CheckBackPointer(PanelName);
        }
    }
}
