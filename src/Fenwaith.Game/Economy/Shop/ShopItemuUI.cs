namespace Fenwaith.Game;

public enum ShopItemState { normal, discount, purchased }

/// <summary>Tile that shows a product in the shop.</summary>
public sealed class ShopItemuUI
{
    public required Product Product { get; init; }

    /// <summary>The discounted version of the product. Null if the product is never discounted.</summary>
    public Product? skuDiscount { get; init; }

    /// <summary>Label for the store's price. Null for products that cost gold.</summary>
    public required Label? Price { get; init; }

    /// <summary>Labels for the price in gold, one for each state of the button.</summary>
    public IReadOnlyList<Label> GoldPriceLabels { get; init; } = [];

    /// <summary>The regular price, crossed out above the reduced one.</summary>
    public Node? normalPrice { get; init; }
    public required Node NotPurchasedPanel { get; init; }

    /// <summary>Shown instead of the price if the player already owns the vehicle.</summary>
    public required Node PurchasedPanel { get; init; }

    public ShopItemState state { get; private set; }

    private Product CurrentProduct => state == ShopItemState.discount ? skuDiscount! : Product;

    /// <param name="requestedState">Normal or discount. Products that are never discounted ignore it.</param>
    public void Setup(ShopItemState requestedState, OwnedVehicles vehicles, IStore store)
    {
        var isPurchased = Product.IsOwned(vehicles);
        state = skuDiscount == null ? ShopItemState.normal : requestedState;
        if (isPurchased) state = ShopItemState.purchased;
        NotPurchasedPanel.IsOn = !isPurchased;
        PurchasedPanel.IsOn = isPurchased;
        normalPrice?.IsOn = state == ShopItemState.discount;
        foreach (var goldLabel in GoldPriceLabels) goldLabel.Text = NumberFormatter.FormatPrice(CurrentProduct.Golds);
        if (Price != null) Price.Text = store.GetPriceText(Product.Id) is { Length: > 0 } price ? price : "\u2013";
    }

    public void OnClickButton()
    {
        if (state != ShopItemState.purchased) IAPManager.BuyProductByProductId(CurrentProduct);
    }
}
