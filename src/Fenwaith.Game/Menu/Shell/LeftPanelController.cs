namespace Fenwaith.Game;

/// <summary>The place of the boosters, at the left of the menu.</summary>
public sealed class LeftPanelController : FramePanel, IKnown
{
    public static LeftPanelController? Instance => Known<LeftPanelController>.One;

    protected override void Show() { }
}
