namespace Fenwaith.Game;

/// <summary>Which drag of a finger closes a panel: to the right, or downwards.</summary>
public enum SwipeType { Horizontal, Vertical }

public enum PanelKind { Booster, Upgrade, Account, Options, VehicleInfo }

/// <summary>A panel that slides in over the hangar: the node with its name, and the motion that brings it.</summary>
/// <param name="Animation">Brings it in; the same name with " 0" takes it out.</param>
/// <param name="Sides">What gives way to it.</param>
/// <param name="Light">The node that shows in the menu which panel is open.</param>
public sealed record PanelState(string PanelName, PanelKind Kind, MainMenuPanelsSide Sides, SwipeType TypeOfSwipe, string Animation, string Light = "")
{
    private const MainMenuPanelsSide Right = MainMenuPanelsSide.Right, Sideways = MainMenuPanelsSide.Left | Right, AllButTop = Sideways | MainMenuPanelsSide.Bottom, Whole = AllButTop | MainMenuPanelsSide.Top;

    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel", VehicleInfoPanelName = "VehicleSelectorInfouUI";

    public static readonly ImmutableArray<PanelState> All =
    [
        //  panel                      kind                    gives way  closed by             motion                     lit meanwhile
        new("BoosterPanel1",           PanelKind.Booster,      Right,     SwipeType.Horizontal, "BoosterAnim",             "btnBooster1"),
        new("BoosterPanel2",           PanelKind.Booster,      Right,     SwipeType.Horizontal, "BoosterAnim",             "btnBooster2"),
        new("BoosterPanel3",           PanelKind.Booster,      Right,     SwipeType.Horizontal, "BoosterAnim",             "btnBooster3"),
        new("BoosterPanel4",           PanelKind.Booster,      Right,     SwipeType.Horizontal, "BoosterAnim",             "btnBooster4"),
        new("UpgradePanel_Cannon",     PanelKind.Upgrade,      Sideways,  SwipeType.Vertical,   "UpgradeLoad1Anim",        "btnUpgrade1Animation"),
        new("UpgradePanel_Missile",    PanelKind.Upgrade,      Sideways,  SwipeType.Vertical,   "UpgradeLoad1Anim",        "btnUpgrade2Animation"),
        new("UpgradePanel_Armor",      PanelKind.Upgrade,      Sideways,  SwipeType.Vertical,   "UpgradeLoad1Anim",        "btnUpgrade3Animation"),
        new("UpgradePanel_Engine",     PanelKind.Upgrade,      Sideways,  SwipeType.Vertical,   "UpgradeLoad1Anim",        "btnUpgrade4Animation"),
        new("UpgradePanel_ViewRange",  PanelKind.Upgrade,      Sideways,  SwipeType.Vertical,   "UpgradeLoad1Anim",        "btnUpgrade5Animation"),
        new(AccountPanelName,          PanelKind.Account,      Whole,     SwipeType.Vertical,   "AccountAnim"),
        new(OptionsPanelName,          PanelKind.Options,      Whole,     SwipeType.Vertical,   "OptionsPanelAnim"),
        new(VehicleInfoPanelName,      PanelKind.VehicleInfo,  AllButTop, SwipeType.Vertical,   "VehicleSelectroInfoAnim"),
    ];

    /// <summary>Plays the panel's motion. The frame panels follow in the same moment, so all move together.</summary>
    internal void Move(Node panel, bool isIn)
    {
        if (Kind == PanelKind.Upgrade && !isIn) BackEndManager.Instance?.UploadTankUpgrades(UserSettings.Instance.SelectedTankId);
        panel.Get<Motions>()?.Play(isIn ? Animation : Animation + " 0");
        if (Light != "") Scenes.Find(Light)?.Get<Motions>()?.Set(FramePanel.STATE_NAME, isIn ? 1 : 0);
        MenuManager.Instance?.ShowSides(Sides, isOn: !isIn);
        if (!isIn) TapPointerController.Instance?.CheckBackPointer(PanelName);
    }
}
