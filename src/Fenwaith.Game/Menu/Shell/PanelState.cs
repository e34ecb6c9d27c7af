namespace Fenwaith.Game;

/// <summary>Direction of the swipe that closes a panel: horizontal means to the right, vertical means down.</summary>
public enum SwipeType { Horizontal, Vertical }

/// <summary>A side panel that slides in over the hangar.</summary>
/// <param name="AnimationName">Name of the animation that opens the panel.</param>
/// <param name="HiddenPanels">The panels around the hangar that are hidden while this panel is open.</param>
public sealed record PanelState(string PanelName, MainMenuPanelsSide HiddenPanels, SwipeType TypeOfSwipe, string AnimationName)
{
    public const string AccountPanelName = "AccountPanel", OptionsPanelName = "OptionsPanel";

    public static readonly ImmutableArray<PanelState> All =
    [
        new(AccountPanelName, HangarFrame.AllSides, SwipeType.Vertical, "AccountAnim"),
        new(OptionsPanelName, HangarFrame.AllSides, SwipeType.Vertical, "OptionsPanelAnim"),
    ];

    public string ClosingAnimationName { get; } = AnimationName + " 0";
}
