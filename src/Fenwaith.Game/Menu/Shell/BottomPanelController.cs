namespace Fenwaith.Game;

/// <summary>The selected vehicle's upgrades at the bottom of the menu.</summary>
public sealed class BottomPanelController : Component, IKnown
{
    public static BottomPanelController? Instance => Known<BottomPanelController>.One;

    public void RefreshMenu() => StillToCome.Tell(nameof(BottomPanelController));
}
