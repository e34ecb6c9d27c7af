namespace Fenwaith.Game;

/// <summary>The menu's shop.</summary>
public sealed class ShopPanelController : ProfilePanel, IKnown
{
    public static ShopPanelController? Instance => Known<ShopPanelController>.One;

    public void SetIfPurchase() => Refresh();
    protected override void Show() => StillToCome.Tell(nameof(ShopPanelController));
}
