namespace Fenwaith.Game;

/// <summary>Direction of the swipe that closes a panel: horizontal means to the right, vertical means down.</summary>
public enum SwipeType { Horizontal, Vertical }

public enum PanelKind { Account, Options }

/// <summary>A side panel that slides in over the hangar.</summary>
/// <param name="AnimationName">Name of the animation that opens the panel.</param>
/// <param name="HiddenPanels">The panels around the hangar that are hidden while this panel is open.</param>
public sealed record PanelState(
    string PanelName, PanelKind Kind, MainMenuPanelsSide HiddenPanels, SwipeType TypeOfSwipe, string AnimationName)
{
    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        new(AccountPanelName, PanelKind.Account, HangarFrame.AllSides, SwipeType.Vertical, "AccountAnim"),
        new(OptionsPanelName, PanelKind.Options, HangarFrame.AllSides, SwipeType.Vertical, "OptionsPanelAnim"),
    ];

    public string ClosingAnimationName { get; } = AnimationName + " 0";
}
