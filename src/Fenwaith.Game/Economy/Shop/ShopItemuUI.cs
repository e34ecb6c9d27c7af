namespace Fenwaith.Game;

public enum ShopItemState { normal, discount, purchased }

/// <summary>A tile of the shop.</summary>
public sealed class ShopItemuUI
{
    public required Product Product { get; init; }

    /// <summary>What it sells at a discount; null where there never is one.</summary>
    public Product? skuDiscount { get; init; }

    /// <summary>Written by the store; null for what has its price in gold.</summary>
    public required Label? Price { get; init; }

    /// <summary>The price in gold, one for each look of the button.</summary>
    public IReadOnlyList<Label> GoldPrices { get; init; } = [];

    /// <summary>The usual price, crossed out above the lower one.</summary>
    public Node? normalPrice { get; init; }
    public required Node NonPurchased { get; init; }

    /// <summary>In the place of the price, on a vehicle that the player has.</summary>
    public required Node Purchased { get; init; }

    public ShopItemState state { get; private set; }

    private Product Sold => state == ShopItemState.discount ? skuDiscount! : Product;

    /// <param name="wanted">The look of a tile that can show it.</param>
    public void Setup(ShopItemState wanted)
    {
        var isPurchased = Product.IsOwned;
        state = skuDiscount == null ? ShopItemState.normal : wanted;
        if (isPurchased) state = ShopItemState.purchased;
        (NonPurchased.IsOn, Purchased.IsOn) = (!isPurchased, isPurchased);
        normalPrice?.IsOn = state == ShopItemState.discount;
        foreach (var golds in GoldPrices) golds.Text = StringUtils.ToMoney(Sold.Golds);
        if (Price != null) Price.Text = Outside.Store.PriceText(Product.Id) is { Length: > 0 } price ? price : "\u2013";
    }

    public void OnClickButton()
    {
        if (state != ShopItemState.purchased) IAPManager.BuyProductByProductId(Sold);
    }
}
