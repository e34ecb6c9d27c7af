namespace Fenwaith.Game;

/// <summary>The menu's shop.</summary>
public sealed class ShopPanelController : ProfilePanel, IKnown
{
    public static ShopPanelController? Instance => Known<ShopPanelController>.One;

    public bool ShowNow { get; private set; }

    /// <summary>Something was bought while the shop was open.</summary>
    public bool AfterBuy { get; set; }

    public void SetIfPurchase() => Refresh();
    protected override void Show() => StillToCome.Tell(nameof(ShopPanelController));
}
