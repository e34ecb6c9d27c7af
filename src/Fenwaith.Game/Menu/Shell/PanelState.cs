namespace Fenwaith.Game;

/// <summary>Which drag of a finger closes a panel: to the right, or downwards.</summary>
public enum SwipeType { Horizontal, Vertical }

public enum PanelKind { Account, Options }

/// <summary>A panel that slides in over the hangar: the node with its name, and the motion that brings it.</summary>
/// <param name="Animation">Brings it in; the same name with " 0" takes it out.</param>
/// <param name="Sides">What gives way to it.</param>
public sealed record PanelState(string PanelName, PanelKind Kind, MainMenuPanelsSide Sides, SwipeType TypeOfSwipe, string Animation)
{
    private const MainMenuPanelsSide Whole = (MainMenuPanelsSide)~0;

    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        //  panel                      kind                    gives way  closed by             motion
        new(AccountPanelName,          PanelKind.Account,      Whole,     SwipeType.Vertical,   "AccountAnim"),
        new(OptionsPanelName,          PanelKind.Options,      Whole,     SwipeType.Vertical,   "OptionsPanelAnim"),
    ];

    /// <summary>Plays the panel's motion. The frame panels and the camera follow in the same moment, so all move together.</summary>
    internal void Move(Node panel, bool isIn)
    {
        panel.Get<Motions>()?.Play(isIn ? Animation : Animation + " 0");
        MenuManager.Instance?.ShowSides(Sides, isOn: !isIn);
        if (isIn) GarageManager.Instance?.StandBesidePanel();
        else
        {
            GarageManager.Instance?.SelectTankInMainMenu();
            TapPointerController.Instance?.CheckBackPointer(PanelName);
        }
    }
}
