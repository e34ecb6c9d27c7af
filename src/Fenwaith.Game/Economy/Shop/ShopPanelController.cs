namespace Fenwaith.Game;

/// <summary>The menu's shop.</summary>
public sealed class ShopPanelController : Component, IKnown
{
    public static ShopPanelController? Instance => Known<ShopPanelController>.One;

    public void SetIfPurchase() => StillToCome.Tell(nameof(ShopPanelController));
}
