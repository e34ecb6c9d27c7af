namespace Fenwaith.Game;

public enum ShopItemState { normal, discount, purchased }

/// <summary>Tile that shows a product in the shop.</summary>
public sealed class ShopItemuUI
{
    public required Product Product { get; init; }

    /// <summary>The product that is sold instead during a discount. Null if this product is never discounted.</summary>
    public Product? skuDiscount { get; init; }

    /// <summary>Label for the store's price. Null for products that cost gold.</summary>
    public required Label? Price { get; init; }

    /// <summary>Labels for the price in gold, one for each state of the button.</summary>
    public IReadOnlyList<Label> GoldPrices { get; init; } = [];

    /// <summary>The regular price, crossed out above the reduced one.</summary>
    public Node? normalPrice { get; init; }
    public required Node NonPurchased { get; init; }

    /// <summary>Shown instead of the price if the player already owns the vehicle.</summary>
    public required Node Purchased { get; init; }

    public ShopItemState state { get; private set; }

    private Product CurrentProduct => state == ShopItemState.discount ? skuDiscount! : Product;

    /// <param name="wanted">Normal or discount. Products that are never discounted ignore it.</param>
    public void Setup(ShopItemState wanted)
    {
        var isPurchased = Product.IsOwned;
        state = skuDiscount == null ? ShopItemState.normal : wanted;
        if (isPurchased) state = ShopItemState.purchased;
        (NonPurchased.IsOn, Purchased.IsOn) = (!isPurchased, isPurchased);
        normalPrice?.IsOn = state == ShopItemState.discount;
        foreach (var golds in GoldPrices) golds.Text = StringUtils.ToMoney(CurrentProduct.Golds);
        if (Price != null) Price.Text = ExternalServices.Store.PriceText(Product.Id) is { Length: > 0 } price ? price : "\u2013";
    }

    public void OnClickButton()
    {
        if (state != ShopItemState.purchased) IAPManager.BuyProductByProductId(CurrentProduct);
    }
}
