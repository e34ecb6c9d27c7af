namespace Fenwaith.Game;

/// <summary>The selected vehicle's upgrades at the bottom of the menu.</summary>
public sealed class BottomPanelController : ProfilePanel, IKnown
{
    public static BottomPanelController? Instance => Known<BottomPanelController>.One;

    public void RefreshMenu() => Refresh();
    protected override void Show() => StillToCome.Tell(nameof(BottomPanelController));
}
